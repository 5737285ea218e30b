// The first code that runs on a new computer: plain JavaScript without packages, for any Node.js from 18 on. The packages contain
// Node.js 24, which runs everything else, so that nobody has to install or switch a runtime for this project.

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
 * True when the packages are installed and this process is the pinned Node.js: the caller goes on. Otherwise the pinned Node.js
 * has run the same script to its end, and the exit code is set.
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
        if (packagesStand()) return null; // the start that we waited for has installed them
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
  // The cache halves the time of a start, because the types are not stripped again every time.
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

/**
 * npm starts this process through a shell, and when npm is told to end, only the shell gets the signal. So this
 * process ends when the shell is gone.
 */
function endWithNpm() {
  const shell = process.ppid;
  if (!process.env.npm_lifecycle_event) return;
  const look = setInterval(() => {
    if (process.ppid === shell) return;
    clearInterval(look);
    if (!process.emit('SIGTERM', 'SIGTERM')) process.exit(143); // without a listener, it does what the signal itself would do
  }, PARENT_MS);
  look.unref();
}

/**
 * Runs a program in place of this one, with the same terminal, signals and exit code.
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
      // On Windows, the program has received Ctrl+C itself, and this would end it at once.
      if (process.platform !== 'win32') child.kill(signal);
    });
  }
  return new Promise((done, fail) => {
    child.on('error', fail).on('close', (code, signal) => done(code ?? 128 + (signal ? constants.signals[signal] : 0)));
  });
}
