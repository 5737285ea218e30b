// Counts down the seconds until another one-time code may be requested.

import type { Timers } from '../../contracts/clock.ts';

export interface Countdown {
  /** Calls `show` at once and after each second, down to 0. */
  start(seconds: number): void;
  stop(): void;
}

export function createCountdown(timers: Timers, show: (secondsLeft: number) => void): Countdown {
  let second: unknown = null;
  const stop = () => timers.clearTimeout(second);
  function start(seconds: number): void {
    stop();
    show(seconds);
    if (seconds > 0) second = timers.setTimeout(() => start(seconds - 1), 1000);
  }
  return Object.freeze({ start, stop });
}

/** "01:00". */
export const minutesAndSeconds = (seconds: number): string =>
  [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':');
