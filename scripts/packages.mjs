// Checks whether the packages are installed as the lock file wants them, and installs them. Plain JavaScript, from Node.js 18 on.

import { spawn } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { delimiter, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

/**
 * What a lock file says of a package.
 * @typedef {object} Package
 * @property {string} [version]
 * @property {string} [integrity]
 * @property {boolean} [optional]
 * @property {string | string[]} [os]
 * @property {string | string[]} [cpu]
 * @property {string[]} [libc]
 * @property {Record<string, string>} [bin]
 */

export const root = dirname(dirname(fileURLToPath(import.meta.url)));
const LOCK_FILE = join(root, 'package-lock.json');
const PINNED_NODE = 24;

/** npm itself records at the end what it has installed, so no marker of our own is needed. */
export function packagesStand() {
  const wanted = packagesIn(LOCK_FILE);
  const installed = packagesIn(join(root, 'node_modules/.package-lock.json'));
  const same = Object.keys(installed).every((path) => installed[path]?.integrity === wanted[path]?.integrity);
  return same && Object.entries(wanted).every(([path, entry]) => path === '' || path in installed || !isForHere(entry));
}

/** Returns npm's error message, or null. */
export async function installPackages() {
  const isInTheWay = process.platform === 'win32' && process.execPath.startsWith(join(root, 'node_modules'));
  const node = isInTheWay ? moveAside(process.execPath) : process.execPath;
  try {
    return await installUnder(node);
  } finally {
    if (isInTheWay && !existsSync(process.execPath)) putBack(node, process.execPath);
  }
}

/** @param {string} node */
async function installUnder(node) {
  const all = ['ci', '--include=dev', '--include=optional'];
  const brought = nodePackage();
  if (isPinned() || !brought) return npm(node, root, all);

  // Under an older Node.js, npm silently leaves out the programs that need a newer one, so the newer one is installed first.
  const early = join(root, 'build/node');
  try {
    const error = await npm(node, early, ['install', '--no-save', `${brought.name}@${brought.version}`]);
    return error ?? (await npm(nodeBelow(early) ?? node, root, all));
  } finally {
    rmSync(early, { recursive: true, force: true, maxRetries: 5 });
  }
}

/**
 * Windows can't delete a running program, but it can move it. Programs that were moved earlier are deleted now.
 * @param {string} program
 */
function moveAside(program) {
  const folder = join(root, 'build');
  mkdirSync(folder, { recursive: true });
  for (const name of readdirSync(folder).filter((name) => /^node-\d+\.exe$/.test(name))) {
    try {
      rmSync(join(folder, name));
    } catch {
      // it is still running
    }
  }
  const aside = join(folder, `node-${process.pid}.exe`);
  renameSync(program, aside);
  return aside;
}

/**
 * Moves the program back when nothing was installed, because the next start needs it.
 * @param {string} program
 * @param {string} place
 */
function putBack(program, place) {
  mkdirSync(dirname(place), { recursive: true });
  renameSync(program, place);
}

/** The Node.js among the packages. When they have none for this system: the running one, if it is new enough. */
export function pinnedNode() {
  return nodeBelow(root) ?? (isPinned() ? process.execPath : null);
}

const isPinned = () => Number.parseInt(process.versions.node, 10) >= PINNED_NODE;

/** @param {string} folder */
function nodeBelow(folder) {
  const brought = nodePackage();
  const file = brought && join(folder, 'node_modules', brought.name, brought.program);
  return file && existsSync(file) ? file : null;
}

function nodePackage() {
  for (const [path, entry] of Object.entries(packagesIn(LOCK_FILE))) {
    const program = entry.bin?.node;
    if (program && isForHere(entry)) return { name: path.replace('node_modules/', ''), version: entry.version, program };
  }
  return null;
}

/**
 * @param {string} lockFile
 * @returns {Record<string, Package>}
 */
function packagesIn(lockFile) {
  return existsSync(lockFile) ? JSON.parse(readFileSync(lockFile, 'utf8')).packages : {};
}

/**
 * Programs come as optional packages, one for each system.
 * @param {Package} entry
 */
function isForHere({ optional, os, cpu, libc }) {
  /** @type {(list: string | string[] | undefined, own: string) => boolean} */
  const names = (list, own) => list === undefined || [list].flat().includes(own);
  return !optional || (names(os, process.platform) && names(cpu, process.arch) && names(libc, 'glibc'));
}

/** npm's own script: on Windows, npm is a command file that needs a shell, and the shell would split a path at its blanks. */
function npmScript() {
  const { npm_execpath: own = '', PATH = '' } = process.env;
  if (own.endsWith('npm-cli.js')) return own;
  if (process.platform !== 'win32') return undefined;
  return PATH.split(delimiter)
    .map((folder) => join(folder, 'node_modules/npm/bin/npm-cli.js'))
    .find((file) => existsSync(file));
}

/**
 * Runs npm under the given Node.js in the given folder; returns its error message, or null.
 * @param {string} node
 * @param {string} folder
 * @param {string[]} args
 * @returns {Promise<string | null>}
 */
export async function npm(node, folder, args) {
  const { PATH = '' } = process.env;
  const script = npmScript();
  const quiet = ['--prefix', folder, '--ignore-scripts', '--no-progress', '--loglevel=error'];
  const child = spawn(script ? node : 'npm', [...(script ? [script] : []), ...args, ...quiet], {
    cwd: root,
    env: { ...process.env, PATH: dirname(node) + delimiter + PATH },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) {
    stream.on('data', (text) => {
      output += text;
    });
  }
  const end = await new Promise((done) => child.on('error', done).on('close', done));
  return end === 0 ? null : `${output}${end}`;
}
