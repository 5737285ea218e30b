// No module reads the system clock itself: each is given a clock. Waits use the monotonic time, which never jumps.

export interface Clock {
  /** Wall-clock time in epoch milliseconds UTC, for stored stamps; jumps when the computer's clock is set. */
  now(): number;
  /** Monotonic milliseconds since an arbitrary start, for waits and back-offs. */
  elapsed(): number;
}

export type TimerHandle = unknown;

/** Passed in like the clock, so that a test's timers run on the test's own clock. */
export interface Timers {
  setTimeout(fn: () => void, ms: number): TimerHandle;
  clearTimeout(handle: TimerHandle): void;
}

export const systemClock: Clock = Object.freeze({
  now: () => Date.now(),
  elapsed: () => performance.now(),
});
