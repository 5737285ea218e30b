// Key-value pairs of one account in its encrypted database: the page's own storage and a few values of the worker. A whole flush
// of the page's storage is one commit, not one for each key.

import { type Clock, systemClock } from '../../contracts/clock.ts';
import type { KvEntry, KvStore } from '../../contracts/entities.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';

export interface KeyValueStore extends KvStore {
  /** Stores all pairs in one transaction and with the same time; a null value deletes the key. */
  setMany(pairs: Iterable<readonly [key: string, value: string | null]>): void;
  /** Deletes every key with the prefix; returns their number. */
  clear(prefix?: string): number;
}

const HAS_PREFIX = 'substr(key, 1, length(:prefix)) = :prefix'; // LIKE would ignore the letter case

export function createKvStore(driver: StorageDriver, { clock = systemClock }: { readonly clock?: Clock } = {}): KeyValueStore {
  function write(key: string, value: string, now: number): void {
    driver.run(
      'INSERT INTO kv (key, value, updatedAt) VALUES (?, ?, ?) ' +
        'ON CONFLICT (key) DO UPDATE SET value = excluded.value, updatedAt = excluded.updatedAt',
      [String(key), String(value), now],
    );
  }

  function del(key: string): void {
    driver.run('DELETE FROM kv WHERE key = ?', [String(key)]);
  }

  return Object.freeze({
    get: (key) => driver.get<{ value: string }>('SELECT value FROM kv WHERE key = ?', [String(key)])?.value,
    set: (key, value) => write(key, value, clock.now()),
    del,
    entries: (prefix = '') => driver.all<KvEntry>(`SELECT key, value FROM kv WHERE ${HAS_PREFIX} ORDER BY key`, { prefix }),
    setMany(pairs) {
      const now = clock.now();
      driver.transaction(() => {
        for (const [key, value] of pairs) {
          if (value === null) del(key);
          else write(key, value, now);
        }
      });
    },
    clear: (prefix = '') => driver.run(`DELETE FROM kv WHERE ${HAS_PREFIX}`, { prefix }).changes,
  } satisfies KeyValueStore);
}
