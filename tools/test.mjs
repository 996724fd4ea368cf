// npm test: installs what is missing, then types, format, lint, unit tests, the production build and the browser tests against it.
// The last line counts them all; it is missing when a step could not run.
// npm test -- src/people: the unit tests of one room, once; whatever else Vitest understands works as well.
import { spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium, noChromium } from './chromium.mjs';
import { installPackages, root, stop } from './setup.mjs';

installPackages();
const wanted = process.argv.slice(2);
if (wanted.length > 0) {
  const { status } = spawnSync(process.execPath, [join(root, 'node_modules/vitest/vitest.mjs'), 'run', ...wanted], {
    cwd: root,
    stdio: 'inherit',
  });
  process.exit(status ?? 1);
}

const chromium = await findChromium();
/** A folder for this run alone, so that runs at the same time and a build for shipping don't overwrite each other's files. */
const results = mkdtempSync(join(tmpdir(), 'tests-'));
const build = join(results, 'build');
process.on('exit', () => rmSync(results, { recursive: true, force: true }));
const total = { passed: 0, failed: 0 };

const run = (program, args) =>
  spawnSync(process.execPath, [join(root, 'node_modules', program), ...args], {
    cwd: root,
    stdio: 'inherit',
    env: { ...process.env, CHROMIUM_PATH: chromium ?? '', BUILD_FOLDER: build },
  }).status === 0;

function check(title, program, ...args) {
  console.log(`\n— ${title}`);
  const passed = run(program, args);
  total[passed ? 'passed' : 'failed'] += 1;
  return passed;
}

function tests(title, ...args) {
  console.log(`\n— ${title}`);
  const file = join(results, `${title}.json`);
  const passed = run('vitest/vitest.mjs', ['run', ...args, '--reporter=default', '--reporter=json', `--outputFile.json=${file}`]);
  const counted = readCounts(file);
  if (!counted) stop(`The ${title} could not run.`);
  total.passed += counted.numPassedTests;
  // a file that breaks while it loads has no tests to count, and a run can fail by an error outside them
  total.failed += Math.max(counted.numFailedTests, passed ? 0 : 1);
}

function readCounts(file) {
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    return undefined;
  }
}

check('types', 'typescript/bin/tsc', '--noEmit');
check('types of the workshop', 'typescript/bin/tsc', '-p', 'workshop', '--noEmit');
check('format', 'oxfmt/bin/oxfmt', '--check');
check('lint', 'oxlint/bin/oxlint', '-c', 'oxlint.config.mjs');
tests('unit tests');
const isBuilt = check('production build', 'vite/bin/vite.js', 'build', '--outDir', build, '--emptyOutDir', '--logLevel', 'warn');
if (!isBuilt) stop('\nThe browser tests did not run: there is no build to test.');
if (!chromium) stop(`\n${noChromium}`);
tests('browser tests', '--config', 'e2e/vitest.config.ts');

console.log(`\n${total.passed} passed, ${total.failed} failed`);
process.exitCode = total.failed > 0 ? 1 : 0;
