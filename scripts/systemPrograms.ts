// Programs that the packages can't contain: a browser that draws the windows and, for the tests, a virtual screen, real key
// presses and the fonts for the scripts of receipts. They are installed automatically where that needs no question; elsewhere the
// user is told the one line to type.

import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { findBrowser } from '../src/platform/findBrowser.ts';
import { alone } from './lock.mjs';
import { root } from './packages.mjs';
import { run } from './programs.ts';
import { say } from './setUp.mjs';

interface Need {
  /** The names of the packages in Debian. */
  readonly packages: readonly string[];
  readonly here: () => boolean | Promise<boolean>;
}

const CHROMIUM = 'chromium';
const SANDBOX = 'chromium-sandbox';

// A computer without a browser often has no font either, and without the sandbox's own package only root can start the browser.
const BROWSER: Need = {
  packages: [CHROMIUM, SANDBOX, 'fonts-noto-core'],
  here: () => findBrowser(process.platform, existsSync) !== null,
};

const FOR_TESTS: readonly Need[] = [
  program('Xvfb', 'xvfb'),
  program('openbox', 'openbox'),
  program('xdotool', 'xdotool'),
  program('wmctrl', 'wmctrl'),
  program('import', 'imagemagick'),
  program('strace', 'strace'),
  program('cupsd', 'cups'),
  program('lpstat', 'cups-client'),
  program('fc-list', 'fontconfig'),
  font('hi', 'fonts-noto-core'),
  font('ar', 'fonts-noto-core'),
  font('zh-cn', 'fonts-noto-cjk'),
  font('und-zsye', 'fonts-noto-color-emoji'),
];

/** Installs what is missing. True when everything is there; false when the user was told what to do. */
export async function ensureSystemPrograms(use: 'start' | 'test'): Promise<boolean> {
  const needs = use === 'test' && process.platform === 'linux' ? [BROWSER, ...FOR_TESTS] : [BROWSER];
  let missing = await missingOf(needs);
  if (missing.length === 0) return true;
  if (!existsSync('/usr/bin/apt-get')) {
    if (missing.includes(CHROMIUM)) return askForBrowser();
    console.error(`This needs ${missing.join(', ')}. Install it in your system's usual way, then type the same again.`);
    return false;
  }
  if (process.getuid?.() !== 0) {
    const packages = await installable(missing);
    if (!packages) return askForBrowser();
    console.error(
      `Something of the system is missing. Type this, then the same again:\n\n  sudo apt-get install ${packages.join(' ')}\n`,
    );
    return false;
  }
  return alone(
    join(root, 'build/system.lock'),
    () => say('Another start is installing, waiting for it …'),
    async () => {
      missing = await missingOf(needs);
      return missing.length === 0 || install(missing);
    },
  );
}

async function install(missing: readonly string[]): Promise<boolean> {
  say(`Installing ${missing.join(', ')}: a minute or two …`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  const update = await run('apt-get', ['update'], { env });
  const packages = await installable(missing);
  if (!packages) return askForBrowser();
  const done = await run('apt-get', ['install', '--yes', '--no-install-recommends', ...packages], { env });
  if (done.code === 0) return true;
  console.error(`${update.code === 0 ? '' : update.output}${done.output}\nThe system's packages could not be installed.`);
  return false;
}

function askForBrowser(): false {
  console.error(
    'The windows are drawn by an installed browser, and none was found. Install Chromium, Chrome or Edge, or set the environment\n' +
      'variable ZELMAR_BROWSER to the path of the one that you have, then type the same again.',
  );
  return false;
}

const installable = async (missing: readonly string[]) =>
  installableOf(missing, (await run('apt-cache', ['madison', ...missing])).output);

/**
 * The packages to install. The browser's sandbox is left out where it has no package of its own. Null where the browser itself
 * has none either, as on Ubuntu.
 */
export function installableOf(missing: readonly string[], madison: string): readonly string[] | null {
  const known = madison.split('\n').map((line) => line.split('|')[0]!.trim());
  const isUnknown = (name: string) => missing.includes(name) && !known.includes(name);
  if (missing.every(isUnknown)) return missing; // the package lists were never downloaded
  if (isUnknown(CHROMIUM)) return null;
  return missing.filter((name) => name !== SANDBOX || !isUnknown(name));
}

async function missingOf(needs: readonly Need[]): Promise<string[]> {
  const here = await Promise.all(needs.map((need) => need.here()));
  return [...new Set(needs.filter((_, n) => !here[n]).flatMap((need) => need.packages))];
}

function program(name: string, from: string): Need {
  // An ordinary user's path often lacks the system's own folder.
  const folders = [...(process.env.PATH ?? '').split(delimiter), '/usr/sbin'];
  return { packages: [from], here: () => folders.some((folder) => existsSync(join(folder, name))) };
}

/** Any font that covers the language will do. */
function font(language: string, from: string): Need {
  const here = async () => {
    const { code, output } = await run('fc-list', [`:lang=${language}`, 'family']);
    return code === 0 && output.trim() !== '';
  };
  return { packages: [from], here };
}
