// A lock between processes: two starts in one checkout must not install or build at the same time. A lock file with its owner's
// process id would be left behind whenever the owner is killed, and ids are used again. So the owner touches the file while it
// works, and a file that is no longer touched is free.

import { mkdirSync, readFileSync, rmSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';

const BEAT_MS = 1_000;
const DEAD_AFTER_MS = 6_000; // some beats may be late on a busy computer
const SETTLE_MS = 100; // when two processes remove the same dead lock at once, they see after this time which one was last
const RETRY_MS = 200;

// On Windows, another program that has the file open, such as a virus scanner, keeps it from being deleted (EBUSY), or from being
// written again after it was deleted (EPERM).
const TAKEN = process.platform === 'win32' ? ['EEXIST', 'EPERM', 'EBUSY'] : ['EEXIST'];

/**
 * Runs `work` while no other process holds `file`; `onWait` is called once when another one does. The program ends when the
 * folder can't be written, because it would wait for ever.
 * @template T
 * @param {string} file
 * @param {() => void} onWait
 * @param {() => Promise<T>} work
 * @returns {Promise<T>}
 */
export async function alone(file, onWait, work) {
  try {
    mkdirSync(dirname(file), { recursive: true });
    for (let told = false; !(await take(file)); await sleep(RETRY_MS)) {
      if (!told) onWait();
      told = true;
    }
  } catch (error) {
    const { code } = /** @type {NodeJS.ErrnoException} */ (error);
    const advice = 'If it belongs to another user, such as root, delete it as that user, then type the same again.';
    console.error(`The folder ${dirname(file)} can't be written (${code}). ${advice}`);
    process.exit(1);
  }
  const beat = setInterval(() => {
    const now = new Date();
    utimesSync(file, now, now);
  }, BEAT_MS);
  try {
    return await work();
  } finally {
    clearInterval(beat);
    rmSync(file, { force: true });
  }
}

/** @param {string} file */
async function take(file) {
  const mine = `${process.pid} ${performance.timeOrigin}`;
  try {
    const { mtimeMs = Date.now() } = statSync(file, { throwIfNoEntry: false }) ?? {};
    if (Date.now() - mtimeMs > DEAD_AFTER_MS) rmSync(file, { force: true });
    writeFileSync(file, mine, { flag: 'wx' });
  } catch (error) {
    if (TAKEN.includes(/** @type {NodeJS.ErrnoException} */ (error).code ?? '')) return false;
    throw error;
  }
  await sleep(SETTLE_MS);
  try {
    return readFileSync(file, 'utf8') === mine;
  } catch {
    return false; // another process has removed it together with the dead lock
  }
}
