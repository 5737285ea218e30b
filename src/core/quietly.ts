// For steps that are worth trying but whose failure must not stop anything. Such a failure is published on a channel, and every
// thread writes what it hears there to the log. Expected errors, such as that of a file that needn't exist, are not published:
// the code that catches them names their codes.

import { channel } from 'node:diagnostics_channel';
import type { Log } from '../contracts/log.ts';
import { errorCodeOf } from './errorCode.ts';

export const LOSS_CHANNEL = 'zelmar.loss';
const losses = channel(LOSS_CHANNEL);

/** For a `catch` that goes on without the failed step; errors with the given codes are expected and not logged. */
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

/** A log whose own failures are ignored: they must not disturb the caller, and there is no log to report them to. */
export function quietLog(log: Log | undefined): Log {
  return (event, data) => {
    try {
      log?.(event, data);
    } catch {}
  };
}
