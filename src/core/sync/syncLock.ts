// Uploads and the server's snapshots take turns: a snapshot written into the tables in the middle of an upload would bring back
// what the upload has just changed. Jobs run in the order in which they were asked for; one that fails doesn't stop the next.

import type { Timers } from '../../contracts/clock.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { noteLoss } from '../quietly.ts';

export interface SyncLock {
  /** Runs the job once all jobs before it have ended; settles as the job does. */
  withLock<T>(job: () => T | Promise<T>): Promise<T>;
  /** The same for the writing of a snapshot, which takes half a minute in a big shop. */
  withSnapshot<T>(job: () => T | Promise<T>): Promise<T>;
  /** For a job that only needs the uploads to pause: while a snapshot is written they pause anyway, so the job runs at once. */
  besideSnapshot<T>(job: () => T | Promise<T>): Promise<T>;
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

export function createSyncLock(): SyncLock {
  let holders = 0;
  let tail: Promise<unknown> = Promise.resolve();
  let beside: Promise<unknown>[] | null = null; // null unless a snapshot is being written

  async function counted<T>(run: Promise<T>): Promise<T> {
    holders += 1;
    try {
      return await run;
    } finally {
      holders -= 1;
    }
  }

  /** `next`: what else has to end before the next job begins. */
  function inTurn<T>(job: () => T | Promise<T>, next?: () => Promise<unknown>): Promise<T> {
    const run = counted(tail.then(job));
    tail = run.catch(() => {}).then(next); // the caller gets the error from `run`
    return run;
  }

  return Object.freeze({
    withLock: (job) => inTurn(job),
    withSnapshot(job) {
      const guests: Promise<unknown>[] = [];
      return inTurn(
        () => {
          beside = guests;
          return job();
        },
        () => {
          beside = null;
          return Promise.allSettled(guests);
        },
      );
    },
    besideSnapshot(job) {
      if (!beside) return inTurn(job);
      const run = counted(Promise.try(job));
      beside.push(run);
      return run;
    },
    isLocked: () => holders > 0,
  } satisfies SyncLock);
}

/** Takes the lock for a short job of the caller. Returns the function that releases it, or null when its turn came too late. */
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
      Math.max(0, waitMs),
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
    lock.besideSnapshot(hold).catch(noteLoss);
  });
}
