// Reports that the system wants the program to end: a shutdown, a sign-out, Ctrl+C. Linux sends signals, which can't be refused;
// Windows asks first, and can be delayed while something is being saved.
//
// Takes: the process's signals, and the Windows calls, where there are any. A listener to 'ending' must also end the program,
// because a signal that has a listener no longer does.

import type { NativeCalls } from './native/calls.ts';
import type { Off, SystemEnd } from './types.ts';

export interface Signals {
  on(signal: NodeJS.Signals, fn: () => void): unknown;
  off(signal: NodeJS.Signals, fn: () => void): unknown;
}

export interface SystemEndDeps {
  readonly signals: Signals;
  readonly native: Pick<NativeCalls, 'watchSessionEnd'> | null;
}

const SIGNALS: NodeJS.Signals[] = ['SIGINT', 'SIGTERM', 'SIGHUP'];

export function createSystemEnd({ signals, native }: SystemEndDeps): SystemEnd & { stop(): void } {
  const listeners = { asked: new Set<() => void>(), ending: new Set<() => void>() };
  const tell = (e: 'asked' | 'ending') => {
    for (const fn of [...listeners[e]]) fn();
  };
  const ending = () => tell('ending');
  const windows = native?.watchSessionEnd({ asked: () => tell('asked'), ending });

  const unlisten = (e: 'asked' | 'ending', fn: () => void) => {
    if (!listeners[e].delete(fn) || e === 'asked' || listeners.ending.size > 0) return;
    for (const signal of SIGNALS) signals.off(signal, ending);
  };

  return Object.freeze({
    hold: (reason: string | null) => windows?.hold(reason),
    on: (e: 'asked' | 'ending', fn: () => void): Off => {
      if (e === 'ending' && listeners.ending.size === 0) for (const signal of SIGNALS) signals.on(signal, ending);
      listeners[e].add(fn);
      return () => unlisten(e, fn);
    },
    stop: () => {
      for (const fn of listeners.ending) unlisten('ending', fn);
      windows?.stop();
    },
  });
}
