// Uploads and the server's snapshots take turns: a snapshot written into the tables in the middle of an upload would bring back
// what the upload has just changed. Who comes first goes first, and a job that fails lets the next one go.

import type { Timers } from '../../contracts/clock.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { noteLoss } from '../quietly.ts';

export interface SyncLock {
  /** Runs the job once all jobs before it have ended; settles as the job does. */
  withLock<T>(job: () => T | Promise<T>): Promise<T>;
  /** The same for a snapshot: no upload runs meanwhile, and that of a big shop takes its time. */
  withSnapshot<T>(job: () => T | Promise<T>): Promise<T>;
  /** While a snapshot is written. */
  hasSnapshot(): boolean;
  /** While any job runs or waits. */
  isLocked(): boolean;
}

export interface HoldOptions {
  /** How long the caller can wait for its turn. */
  readonly waitMs: number;
  /** A caller that never releases loses the lock after this. */
  readonly maxHoldMs: number;
  readonly timers?: Timers;
}

const SNAPSHOT_WAIT_MS = 250; // that of a few changes is over by then

export function createSyncLock(): SyncLock {
  let holders = 0;
  let writing = false;
  let tail: Promise<unknown> = Promise.resolve();

  function withLock<T>(job: () => T | Promise<T>): Promise<T> {
    holders += 1;
    const run = tail.then(job).finally(() => {
      holders -= 1;
    });
    tail = run.catch(() => {}); // whoever asked for the job has its error
    return run;
  }

  return Object.freeze({
    withLock,
    withSnapshot: <T>(job: () => T | Promise<T>) =>
      withLock(async () => {
        writing = true;
        try {
          return await job();
        } finally {
          writing = false;
        }
      }),
    hasSnapshot: () => writing,
    isLocked: () => holders > 0,
  });
}

/** Lends the lock to a short job from outside: its release, or null when its turn didn't come in time. */
export function holdSyncLock(
  lock: SyncLock,
  { waitMs, maxHoldMs, timers = backgroundTimers }: HoldOptions,
): Promise<(() => void) | null> {
  return new Promise((answer) => {
    let isLate = false;
    const waiting = timers.setTimeout(
      () => {
        isLate = true;
        answer(null);
      },
      Math.max(0, lock.hasSnapshot() ? Math.min(waitMs, SNAPSHOT_WAIT_MS) : waitMs),
    );

    const hold = () =>
      new Promise<void>((release) => {
        if (isLate) return release();
        timers.clearTimeout(waiting);
        const expiry = timers.setTimeout(release, Math.max(1, maxHoldMs));
        answer(() => {
          timers.clearTimeout(expiry);
          release();
        });
      });
    lock.withLock(hold).catch(noteLoss);
  });
}
