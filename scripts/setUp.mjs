// The first lines that run on a stranger's computer: plain JavaScript without packages, for whatever Node.js 18 or later is
// there. The packages bring their own Node.js 24, and everything else goes on under that one, so that nobody has to install
// or switch a runtime for this project.

import { spawn } from 'node:child_process';
import { realpathSync } from 'node:fs';
import module from 'node:module';
import { constants } from 'node:os';
import { join } from 'node:path';
import { alone } from './lock.mjs';
import { installPackages, packagesStand, pinnedNode, root } from './packages.mjs';

const OLDEST_NODE = 18;
const PARENT_MS = 500;

/**
 * True: the packages stand and this process is the pinned Node.js, go on. Otherwise the same script ran there to its end,
 * and its exit code is set.
 */
export async function setUp() {
  endWithNpm();
  if (Number.parseInt(process.versions.node, 10) < OLDEST_NODE) {
    return refuse(
      `This needs Node.js ${OLDEST_NODE} or later, and here is ${process.versions.node}. Get a newer one, then type the same again.`,
    );
  }
  const install = !packagesStand();
  if (install) {
    const error = await alone(
      join(root, 'build/packages.lock'),
      () => say('Another start is installing, waiting for it …'),
      async () => {
        if (packagesStand()) return null; // the one that we waited for has done it
        say('Installing the packages, about half a minute …');
        return installPackages();
      },
    );
    if (error !== null)
      return refuse(`${error}\nThe packages could not be installed. Is this computer connected to the internet?`);
  }
  const node = pinnedNode();
  if (!node)
    return refuse('The packages bring no Node.js for this kind of computer. Install Node.js 24, then type the same again.');
  // Stripping the types again at every start would take half of it.
  process.env.NODE_COMPILE_CACHE = join(root, 'build/compiled');
  if (!install && realpathSync(process.execPath) === realpathSync(node)) {
    module.enableCompileCache(process.env.NODE_COMPILE_CACHE);
    return true;
  }
  process.exitCode = await passOn(node, [...process.execArgv, ...process.argv.slice(1)]);
  return false;
}

/** @param {string} text */
export function say(text) {
  console.log(text);
}

/** @param {string} text */
function refuse(text) {
  console.error(text);
  process.exitCode = 1;
  return false;
}

/** npm starts us through a shell, and when npm is told to end, only the shell hears of it. */
function endWithNpm() {
  const shell = process.ppid;
  if (!process.env.npm_lifecycle_event) return;
  const look = setInterval(() => {
    if (process.ppid === shell) return;
    clearInterval(look);
    if (!process.emit('SIGTERM', 'SIGTERM')) process.exit(143); // nobody listens: what the signal itself would do
  }, PARENT_MS);
  look.unref();
}

/**
 * Runs a program in this one's place: same terminal, same signals, same end.
 * @param {string} program
 * @param {string[]} args
 * @returns {Promise<number>}
 */
function passOn(program, args) {
  const child = spawn(program, args, { stdio: 'inherit' });
  /** @type {NodeJS.Signals[]} */
  const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'];
  for (const signal of signals) {
    process.on(signal, () => {
      if (process.platform !== 'win32') child.kill(signal); // there it has heard of it too, and this would end it at once
    });
  }
  return new Promise((done, fail) => {
    child.on('error', fail).on('close', (code, signal) => done(code ?? 128 + (signal ? constants.signals[signal] : 0)));
  });
}
