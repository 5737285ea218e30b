// For what is worth trying and never worth failing over. What fails there is lost to the user, so it leaves a line in the log: whoever
// runs the thread listens on this channel. An error that is expected, as of a file that needn't exist or a text that needn't be JSON,
// is a decision of the one who catches it, and no news.

import { channel } from 'node:diagnostics_channel';
import type { Log } from '../contracts/log.ts';
import { errorCodeOf } from './errorCode.ts';

export const LOSS_CHANNEL = 'zelmar.loss';
const losses = channel(LOSS_CHANNEL);

/** For a catch that goes on without what failed; errors of the given codes are expected there. */
export function noteLoss(error: unknown, ...expected: readonly string[]): void {
  if (losses.hasSubscribers && !expected.includes(errorCodeOf(error) ?? '')) losses.publish({ error });
}

/** `work.catch(lost(null))`: goes on with null. */
export function lost<T>(instead: T, ...expected: readonly string[]): (error: unknown) => T {
  return (error) => {
    noteLoss(error, ...expected);
    return instead;
  };
}

export function quietly<T>(step: () => T, ...expected: readonly string[]): T | undefined {
  try {
    return step();
  } catch (error) {
    noteLoss(error, ...expected);
    return undefined;
  }
}

/** A log that fails must not change what is logged about; it can't be told there either. */
export function quietLog(log: Log | undefined): Log {
  return (event, data) => {
    try {
      log?.(event, data);
    } catch {}
  };
}
