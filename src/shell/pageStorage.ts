// Applies a page's changes to the main process's copy of its storage. The values pass through a map, because a page may use
// "__proto__" as a key.

import type { StorageDelta, StorageSnapshot } from '../contracts/pageStorage.ts';

/** A new copy; a key that is both removed and set ends with its new value. */
export function applyDelta(snapshot: StorageSnapshot, { clear, set, remove }: StorageDelta): StorageSnapshot {
  const values = new Map(clear ? [] : Object.entries(snapshot));
  for (const key of remove) values.delete(key);
  for (const [key, value] of Object.entries(set)) values.set(key, value);
  return Object.fromEntries(values);
}
