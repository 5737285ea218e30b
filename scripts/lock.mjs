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

/**
 * Runs `work` while no other process holds `file`; `onWait` is called once when another one does.
 * @template T
 * @param {string} file
 * @param {() => void} onWait
 * @param {() => Promise<T>} work
 * @returns {Promise<T>}
 */
export async function alone(file, onWait, work) {
  mkdirSync(dirname(file), { recursive: true });
  for (let told = false; !(await take(file)); await sleep(RETRY_MS)) {
    if (!told) onWait();
    told = true;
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
    if (Date.now() - statSync(file).mtimeMs > DEAD_AFTER_MS) rmSync(file, { force: true });
  } catch {
    // there is no lock file
  }
  try {
    writeFileSync(file, mine, { flag: 'wx' });
    await sleep(SETTLE_MS);
    return readFileSync(file, 'utf8') === mine;
  } catch {
    return false; // another process was faster
  }
}
