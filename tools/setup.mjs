// What `npm start` and `npm test` need before they can begin: the packages of package-lock.json.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

/**
 * Ends with a slash, because `..` resolves to the URL of a folder; `packagesIn` appends file names
 * without adding one.
 */
export const root = fileURLToPath(new URL('..', import.meta.url));

const packagesIn = (lockfile) => JSON.parse(readFileSync(`${root}${lockfile}`, 'utf8')).packages;

function isInstalled() {
  if (!existsSync(`${root}node_modules/.package-lock.json`)) return false;
  const present = packagesIn('node_modules/.package-lock.json');
  // The key '' is the project itself. Optional and peer packages may rightly be absent, such as
  // those for another platform, so they never cause an installation.
  return Object.entries(packagesIn('package-lock.json')).every(
    ([path, wanted]) => path === '' || wanted.optional || wanted.peer || present[path]?.version === wanted.version,
  );
}

export function installPackages() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  // 20.18 stops here; 20.19 and 22.0 go on.
  if (major < 20 || (major === 20 && minor < 19)) stop(`Node 20.19 or newer is needed; this is ${process.versions.node}.`);
  if (isInstalled()) return;
  console.log('Installing packages …');
  const { status } = spawnSync('npm', ['install', '--no-audit', '--no-fund'], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  // Also true when npm couldn't be started at all: the status is then null.
  if (status !== 0) stop('The packages could not be installed: see the message of npm above.');
}

export function stop(message) {
  console.error(message);
  process.exit(1);
}
