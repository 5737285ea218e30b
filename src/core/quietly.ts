// For steps that are worth trying and never worth failing over: a listener, a log line, a label.

import type { Log } from '../contracts/log.ts';

export function quietly<T>(step: () => T): T | undefined {
  try {
    return step();
  } catch {
    return undefined;
  }
}

/** A log that fails must not change what is logged about. */
export function quietLog(log: Log | undefined): Log {
  return (event, data) => void quietly(() => log?.(event, data));
}
