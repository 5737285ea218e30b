// What the pages store while no account is open, that is before the first sign-in: kept in memory until an account opens.

import type { KvStore } from '../../../contracts/entities.ts';
import { applyKvDelta, checkedDelta } from './pageStorage.ts';

export interface GuestStorage {
  /** Returns the number of keys set or removed, not counting a clear. */
  write(delta: unknown): number;
  snapshot(): Record<string, string>;
  /** Writes everything into an account's store and forgets it. */
  flushInto(kv: KvStore, transaction: <T>(fn: () => T) => T): void;
}

export function createGuestStorage(): GuestStorage {
  /** Null marks a removal that is still to be done in the account's store. */
  const values = new Map<string, string | null>();

  function write(delta: unknown): number {
    const { clear, remove, set } = checkedDelta(delta);
    if (clear) for (const key of values.keys()) values.set(key, null);
    for (const key of remove) values.set(key, null);
    for (const [key, value] of set) values.set(key, value);
    return remove.length + set.length;
  }

  function held(): [string, string][] {
    return [...values].filter((entry): entry is [string, string] => entry[1] !== null);
  }

  function flushInto(kv: KvStore, transaction: <T>(fn: () => T) => T): void {
    if (values.size === 0) return;
    const remove = [...values.keys()].filter((key) => values.get(key) === null);
    const set = Object.fromEntries(held());
    values.clear();
    applyKvDelta(kv, { remove, set }, transaction);
  }

  return Object.freeze({ write, snapshot: () => Object.fromEntries(held()), flushInto });
}
