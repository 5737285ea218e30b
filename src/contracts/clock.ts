// No module reads the system clock by itself: each is given a clock, and waits run on the time that never jumps.

export interface Clock {
  /** Wall-clock time in epoch milliseconds UTC, for stored stamps; jumps when the computer's clock is set. */
  now(): number;
  /** Monotonic milliseconds since an arbitrary start, for waits and back-offs. */
  elapsed(): number;
}

export type TimerHandle = unknown;

/** Timers as they are handed in; a test's timers run with its own clock. */
export interface Timers {
  setTimeout(fn: () => void, ms: number): TimerHandle;
  clearTimeout(handle: TimerHandle): void;
}

export const systemClock: Clock = Object.freeze({
  now: () => Date.now(),
  elapsed: () => performance.now(),
});
