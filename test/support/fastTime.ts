// A clock that runs faster than the world's, with timers to match: a minute of back-off then passes in three seconds. Threads that
// are given the same `FastTime` agree on the wall clock, as threads of one computer do. HTTP time limits stay in real time.

import { setTimeout as sleepFor } from 'node:timers/promises';
import type { Clock, Timers } from '../../src/contracts/clock.ts';

/** Plain values, so that it can be handed to a thread. */
export interface FastTime {
  readonly speed: number;
  /** The real time at which the fast clock stood at `startsAt`. */
  readonly begunAt: number;
  readonly startsAt: number;
}

export interface RunningTime {
  readonly clock: Clock;
  readonly timers: Timers;
  readonly sleep: (ms: number) => Promise<unknown>;
}

export function fastTime(speed = 20, startsAt = Date.now()): FastTime {
  return { speed, begunAt: Date.now(), startsAt };
}

export function runTime({ speed, begunAt, startsAt }: FastTime): RunningTime {
  return {
    clock: {
      now: () => Math.round(startsAt + (Date.now() - begunAt) * speed),
      elapsed: () => performance.now() * speed,
    },
    timers: {
      setTimeout: (fn, ms) => setTimeout(fn, ms / speed).unref(),
      clearTimeout: (handle) => clearTimeout(handle as NodeJS.Timeout),
    },
    sleep: (ms) => sleepFor(ms / speed),
  };
}
