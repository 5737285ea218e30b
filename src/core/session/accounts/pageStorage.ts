// The pages' own key-value storage lives in the account's encrypted key-value table under a prefix. Everything without that
// prefix (session, token, PIN lockout) belongs to the data worker, and no page ever sees it.

import type { KvStore } from '../../../contracts/entities.ts';
import type { StorageDelta } from '../../../contracts/pageStorage.ts';
import { isDeviceKey, ofDeviceKeys } from '../../../rules/session/deviceKeys.ts';
import { isRecord } from '../../../rules/values.ts';

export const LS_PREFIX = 'ls:';

/** Every page key and its value, without the prefix. */
export function kvSnapshot(kv: KvStore): Record<string, string> {
  return Object.fromEntries(kv.entries(LS_PREFIX).map(({ key, value }) => [key.slice(LS_PREFIX.length), value]));
}

/** Applies the removals first, then the values; returns the number of keys touched. */
export function applyKvDelta(kv: KvStore, delta: unknown, transaction: <T>(fn: () => T) => T = (fn) => fn()): number {
  const { clear, remove, set } = checkedDelta(delta);
  return transaction(() => {
    const gone = [...(clear ? kv.entries(LS_PREFIX).map(({ key }) => key) : []), ...remove.map((key) => LS_PREFIX + key)];
    for (const key of gone) kv.del(key);
    for (const [key, value] of set) kv.set(LS_PREFIX + key, value);
    return gone.length + set.length;
  });
}

/** Copies screen and printer settings to another account; never replaces a value that the account already has. */
export function copyDeviceKeys(from: KvStore, to: KvStore): void {
  for (const { key, value } of from.entries(LS_PREFIX)) {
    if (isDeviceKey(key.slice(LS_PREFIX.length)) && to.get(key) === undefined) to.set(key, value);
  }
}

/** Restaurant tables belong to the room, not to an account: the next account gets them as the previous one left them. */
export function copyTables(from: KvStore, to: KvStore, businessIds: readonly number[]): void {
  for (const id of businessIds) {
    const key = `${LS_PREFIX}posTables:${id}`;
    const tables = from.get(key);
    if (tables !== undefined) to.set(key, tables);
  }
}

export function deviceKeysOf(delta: unknown): StorageDelta {
  const { remove, set } = checkedDelta(delta);
  return ofDeviceKeys({ remove, set: Object.fromEntries(set) });
}

export interface CheckedDelta {
  readonly clear: boolean;
  readonly remove: readonly string[];
  readonly set: readonly (readonly [key: string, value: string])[];
}

/** A delta comes from a page: whatever it holds becomes text. */
export function checkedDelta(delta: unknown): CheckedDelta {
  if (!isRecord(delta)) throw new TypeError('kvWrite: delta must be an object');
  const remove: unknown[] = Array.isArray(delta.remove) ? delta.remove : [];
  return {
    clear: delta.clear === true,
    remove: remove.map(String),
    set: isRecord(delta.set) ? Object.entries(delta.set).map(([key, value]) => [key, String(value)] as const) : [],
  };
}
