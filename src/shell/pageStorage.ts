// What a page's write makes of the main process's copy. A map carries the values meanwhile: a page may well name a key "__proto__".

import type { StorageDelta, StorageSnapshot } from '../contracts/pageStorage.ts';

/** A new copy; a key that is both removed and set ends with its new value. */
export function applyDelta(snapshot: StorageSnapshot, { clear, set, remove }: StorageDelta): StorageSnapshot {
  const values = new Map(clear ? [] : Object.entries(snapshot));
  for (const key of remove) values.delete(key);
  for (const [key, value] of Object.entries(set)) values.set(key, value);
  return Object.fromEntries(values);
}
