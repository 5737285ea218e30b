// Logs errors that the program catches and goes on from. A line contains the error's code and where in the program it arose,
// never its message, which may repeat what a customer typed. An error that comes with every bill is logged once a minute, so that
// it doesn't fill the log.

import { subscribe, unsubscribe } from 'node:diagnostics_channel';
import type { Log } from '../../contracts/log.ts';
import { isRecord } from '../../rules/values.ts';
import { errorCodeOf } from '../errorCode.ts';
import { LOSS_CHANNEL } from '../quietly.ts';

const SAME_AGAIN_MS = 60_000;
/** Number of places logged for an error: all database errors arise in the same innermost place, outer ones show the caller. */
const PLACES = 4;

/** Finds "core/db/kvStore.ts:12" in a line of the stack. */
const OWN_PLACE = /^(?!.*node_modules).*[\\/]src[\\/]([^\s:()]+:\d+)/;

/** Where in the program the error arose, innermost place first; of successive places in one file only the innermost. */
export function originOf(error: unknown): string | null {
  const stack = error instanceof Error ? (error.stack ?? '') : '';
  const frames = stack.split('\n').filter((line) => /^\s+at /.test(line));
  const places = frames.flatMap((frame) => OWN_PLACE.exec(frame)?.[1]?.replaceAll('\\', '/') ?? []);
  const fileOf = (place: string | undefined) => place?.split(':')[0];
  const innermost = places.filter((place, index) => fileOf(place) !== fileOf(places[index - 1]));
  return innermost.slice(0, PLACES).join(' < ') || null;
}

/** Logs the losses of the current thread until the returned function is called. */
export function logLosses(log: Log, now: () => number = performance.now.bind(performance)): () => void {
  const known = new Map<string, { readonly at: number; readonly more: number }>();

  function note(message: unknown): void {
    const error = isRecord(message) ? message.error : null;
    const code = errorCodeOf(error) ?? (error instanceof Error ? error.name : typeof error);
    const origin = originOf(error);
    const key = `${code} ${origin}`;
    const last = known.get(key);
    if (last && now() - last.at < SAME_AGAIN_MS) {
      known.set(key, { ...last, more: last.more + 1 });
      return;
    }
    known.set(key, { at: now(), more: 0 });
    log('error-passed-over', { code, origin, ...(last && last.more > 0 && { sinceLast: last.more }) });
  }

  function listen(message: unknown): void {
    try {
      note(message);
    } catch {
      // the log itself fails
    }
  }

  subscribe(LOSS_CHANNEL, listen);
  return () => void unsubscribe(LOSS_CHANNEL, listen);
}
