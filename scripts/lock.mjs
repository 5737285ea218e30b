// One at a time, across processes: two starts in one checkout must not install or build over each other. A lock file that
// named its owner's process id would go stale with every kill, and ids are used again; so the owner touches the file while
// it works, and a file that nobody touches belongs to nobody.

import { mkdirSync, readFileSync, rmSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';

const BEAT_MS = 1_000;
const DEAD_AFTER_MS = 6_000; // some beats may be late on a busy computer
const SETTLE_MS = 100; // two that clear away the same dead lock at once see here who was last
const RETRY_MS = 200;

/**
 * Runs `work` while no other process holds `file`; `onWait` is told once when there is another.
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
    // there is none
  }
  try {
    writeFileSync(file, mine, { flag: 'wx' });
    await sleep(SETTLE_MS);
    return readFileSync(file, 'utf8') === mine;
  } catch {
    return false; // another one was faster
  }
}
