// Closing waits for work that must not be cut off, but never for ever: the work goes on behind the wait, only the waiting ends.

import type { Timers } from '../contracts/clock.ts';
import { backgroundTimers } from '../core/clock/backgroundTimers.ts';

export interface WaitResult {
  /** The work has finished. */
  readonly idle: boolean;
  readonly timedOut: boolean;
  /** Why it failed, when it did. */
  readonly error?: string;
}

export const QUIT_WAIT_MS = 10_000; // the upload that is on its way gets its answer within that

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
