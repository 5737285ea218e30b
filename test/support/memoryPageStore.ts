import { createPageStore, type PageStore } from '../../src/ui/base/pageStore.ts';

/** The storage of a page, kept in memory for tests without a page. */
export function memoryPageStore(stored: Readonly<Record<string, string>> = {}): PageStore {
  const values = new Map(Object.entries(stored));
  const storage = {
    get length() {
      return values.size;
    },
    key: (index: number) => [...values.keys()][index] ?? null,
    getItem: (key: string) => values.get(key) ?? null,
    setItem: (key: string, value: string) => void values.set(key, value),
    removeItem: (key: string) => void values.delete(key),
  };
  const store = createPageStore(
    () => storage,
    () => undefined,
  );
  return { ...store }; // a copy, whose functions a test may replace
}
