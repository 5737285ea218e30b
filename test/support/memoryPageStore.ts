import type { PageStore } from '../../src/ui/base/pageStore.ts';

/** What a page remembers, for tests without one. */
export function memoryPageStore(stored: Readonly<Record<string, string>> = {}): PageStore {
  const values = new Map(Object.entries(stored));
  return {
    get: (key) => values.get(key) ?? null,
    set: (key, value) => values.set(key, value).has(key),
    remove: (key) => void values.delete(key),
    keys: () => [...values.keys()],
  };
}
