// Clock and timers that stand still until a test calls `advance`. It runs the timers that are due, in order, and lets the
// promises that each of them resolves continue before the next timer runs.

import type { Clock, Timers } from '../../src/contracts/clock.ts';

export interface ManualTime {
  readonly clock: Clock;
  readonly timers: Timers;
  advance(ms: number): Promise<void>;
  /** Changes the computer's clock, as a user can; the monotonic time stays the same. */
  setWall(ms: number): void;
  /** Number of timers that have not run yet. */
  readonly waiting: number;
}

interface Waiting {
  readonly at: number;
  readonly fn: () => void;
}

const settled = () => new Promise<void>((resolve) => setImmediate(resolve));

export function createManualTime(startMs = Date.UTC(2026, 0, 5, 9)): ManualTime {
  const waiting = new Map<number, Waiting>();
  let wall = startMs;
  let elapsed = 0;
  let handles = 0;

  function nextUntil(limit: number): [number, Waiting] | undefined {
    return [...waiting].filter(([, { at }]) => at <= limit).sort(([a, x], [b, y]) => x.at - y.at || a - b)[0];
  }

  function move(to: number): void {
    wall += to - elapsed;
    elapsed = to;
  }

  return {
    clock: { now: () => wall, elapsed: () => elapsed },
    timers: {
      setTimeout(fn, ms) {
        handles += 1;
        waiting.set(handles, { at: elapsed + Math.max(0, ms), fn });
        return handles;
      },
      clearTimeout(handle) {
        waiting.delete(Number(handle));
      },
    },
    async advance(ms) {
      const until = elapsed + ms;
      await settled();
      for (let due = nextUntil(until); due; due = nextUntil(until)) {
        const [handle, { at, fn }] = due;
        waiting.delete(handle);
        move(Math.max(elapsed, at));
        fn();
        await settled();
      }
      move(until);
    },
    setWall(ms) {
      wall = ms;
    },
    get waiting() {
      return waiting.size;
    },
  };
}
