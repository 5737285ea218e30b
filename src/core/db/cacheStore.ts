// The last good reply of each cached route, shown while the server can't be reached. The keys are the router's: they begin
// with the business id, so that one business's replies can be dropped without the others'.

import type { CacheStore } from '../../contracts/entities.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';

export interface ReplyStore extends CacheStore {
  del(key: string): void;
  /** Deletes the replies whose keys begin with the prefix; returns their number. */
  clear(prefix?: string): number;
}

export function createCacheStore(driver: StorageDriver): ReplyStore {
  return Object.freeze({
    put(key, reply, at) {
      if (!Number.isFinite(at)) throw new TypeError('cache put: at must be epoch ms');
      driver.run(
        'INSERT INTO http_cache (key, replyJson, cachedAt) VALUES (?, ?, ?) ' +
          'ON CONFLICT (key) DO UPDATE SET replyJson = excluded.replyJson, cachedAt = excluded.cachedAt',
        [key, JSON.stringify(reply ?? null), at],
      );
    },
    get(key) {
      const row = driver.get<{ replyJson: string; cachedAt: number }>(
        'SELECT replyJson, cachedAt FROM http_cache WHERE key = ?',
        [key],
      );
      return row ? { reply: JSON.parse(row.replyJson), at: row.cachedAt } : null;
    },
    del(key) {
      driver.run('DELETE FROM http_cache WHERE key = ?', [key]);
    },
    clear: (prefix = '') =>
      driver.run('DELETE FROM http_cache WHERE substr(key, 1, length(:prefix)) = :prefix', { prefix }).changes,
  } satisfies ReplyStore);
}
