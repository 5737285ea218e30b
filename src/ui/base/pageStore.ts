// What a page remembers: texts by key. The browser's storage throws when it is full or closed, and no sale may stop over that: a failure
// reads as an absent value, and leaves a line in the log.

import type { Log } from '../../contracts/log.ts';
import { MAX_KV_VALUE_CHARS } from '../../contracts/pageStorage.ts';

export interface PageStore {
  get(key: string): string | null;
  /** False when there was no room for it; then the value before it stays. */
  set(key: string, value: string): boolean;
  remove(key: string): void;
  keys(): string[];
}

export type BrowserStorage = Pick<Storage, 'length' | 'key' | 'getItem' | 'setItem' | 'removeItem'>;

/** `open` is asked at each use: reaching for a closed storage throws as well. */
export function createPageStore(open: () => BrowserStorage, log: Log): PageStore {
  function attempt<T>(doing: string, key: string | null, otherwise: T, act: (storage: BrowserStorage) => T): T {
    try {
      return act(open());
    } catch (error) {
      log('pageStore.failed', { doing, key, error: error instanceof Error ? error.name : 'unknown' });
      return otherwise;
    }
  }
  return Object.freeze<PageStore>({
    get: (key) => attempt('get', key, null, (storage) => storage.getItem(key)),
    set: (key, value) =>
      attempt('set', key, false, (storage) => {
        // It would be gone at the next start, and with it all that was stored in the same moment.
        if (value.length > MAX_KV_VALUE_CHARS) throw new RangeError('Too long to be kept');
        storage.setItem(key, value);
        return true;
      }),
    remove: (key) => attempt('remove', key, undefined, (storage) => storage.removeItem(key)),
    keys: () =>
      attempt<string[]>('keys', null, [], (storage) =>
        Array.from({ length: storage.length }, (_, at) => storage.key(at)).filter((key) => key !== null),
      ),
  });
}

/** The value as it was before it was written as JSON; null when there is none or it can't be read. */
export function readStoredJson(store: Pick<PageStore, 'get'>, key: string): unknown {
  const stored = store.get(key);
  if (!stored) return null;
  try {
    return JSON.parse(stored);
  } catch {
    return null;
  }
}
