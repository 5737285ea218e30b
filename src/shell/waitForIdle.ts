// When the program closes, it waits for work that must not be cut off, but only for a limited time. After that, only the
// waiting ends; the work goes on.

import type { Timers } from '../contracts/clock.ts';
import { backgroundTimers } from '../core/clock/backgroundTimers.ts';

export interface WaitResult {
  /** The work has finished. */
  readonly idle: boolean;
  readonly timedOut: boolean;
  /** Why it failed, when it did. */
  readonly error?: string;
}

export const QUIT_WAIT_MS = 10_000; // long enough for the answer to a running upload

/** Never fails. */
export function waitForIdle(
  work: () => unknown,
  ms: number = QUIT_WAIT_MS,
  timers: Timers = backgroundTimers,
): Promise<WaitResult> {
  return new Promise((resolve) => {
    const timer = timers.setTimeout(() => resolve({ idle: false, timedOut: true }), ms);
    const settle = (result: WaitResult) => {
      timers.clearTimeout(timer);
      resolve(result);
    };
    const failed = (error: unknown) =>
      settle({ idle: false, timedOut: false, error: error instanceof Error ? error.message : String(error) });
    Promise.try(work).then(() => settle({ idle: true, timedOut: false }), failed);
  });
}
