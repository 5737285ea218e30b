// What a page stores, as texts by key. The browser's storage throws when it is full or closed, and that must not stop a sale: a failure is
// written to the log and reads as a missing value.

import type { Log } from '../../contracts/log.ts';
import { MAX_KV_VALUE_CHARS } from '../../contracts/pageStorage.ts';

export interface PageStore {
  get(key: string): string | null;
  /** False when the value could not be stored; the old value then stays. */
  set(key: string, value: string): boolean;
  remove(key: string): void;
  keys(): string[];
}

export type BrowserStorage = Pick<Storage, 'length' | 'key' | 'getItem' | 'setItem' | 'removeItem'>;

/** `open` is called at each use, because getting a closed storage throws too. */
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
        // Such a value would be lost at the next start, together with everything stored at the same moment.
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

/** The parsed JSON value; null when there is none or it can't be parsed. */
export function readStoredJson(store: Pick<PageStore, 'get'>, key: string): unknown {
  const stored = store.get(key);
  if (!stored) return null;
  try {
    return JSON.parse(stored);
  } catch {
    return null;
  }
}
