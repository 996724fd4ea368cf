// Finds a Chromium for the browser tests, or gets one.
import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, readFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { root } from './setup.mjs';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];

/**
 * An executable file can still fail to run, say for want of a shared library, so only exit code 0
 * counts; a program that can't be launched gives the status null, which is false too.
 */
const starts = (path) => spawnSync(path, ['--version'], { stdio: 'ignore' }).status === 0;

function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/**
 * Folders go in PATH order, and within a folder the order of `names` decides. The cheap file check
 * comes first, so that no process is started for a path that doesn't exist.
 */
const onPath = () =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder) => names.map((name) => join(folder, name)))
    .find((path) => isExecutable(path) && starts(path));

const run = (command, ...args) => spawnSync(command, args, { cwd: root, stdio: 'inherit' }).status === 0;

/**
 * The pattern wants the whole line, so a derivative with `ID=ubuntu` and `ID_LIKE=debian` doesn't
 * match.
 */
const isDebian = () => existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'));

function fromDebian() {
  // Where there is no getuid, as on Windows, undefined isn't 0 either.
  if (!isDebian() || process.getuid?.() !== 0) return undefined;
  console.log('Installing Chromium from the packages of Debian …');
  process.env.DEBIAN_FRONTEND = 'noninteractive';
  run('apt-get', 'update', '-qq');
  return run('apt-get', 'install', '-y', '-qq', '--no-install-recommends', 'chromium') ? onPath() : undefined;
}

async function fromPlaywright() {
  const { chromium } = await import('playwright-core');
  const path = chromium.executablePath();
  if (!existsSync(path)) {
    console.log('Installing Chromium with the installer of playwright …');
    run(process.execPath, join(root, 'node_modules/playwright-core/cli.js'), 'install', 'chromium');
  }
  return existsSync(path) && starts(path) ? path : undefined;
}

/** The path of a Chromium that starts, or undefined when none could be had. CHROMIUM_PATH names one to use. */
export async function findChromium() {
  const chosen = process.env.CHROMIUM_PATH;
  // A chosen path that doesn't start ends the search: nothing else is tried or installed.
  if (chosen) return starts(chosen) ? chosen : undefined;
  return onPath() ?? fromDebian() ?? (await fromPlaywright());
}

export const noChromium =
  'The browser tests need Chromium: install it so that `chromium` is on the PATH, or name one in CHROMIUM_PATH.';
