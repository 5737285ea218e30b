import { createPageStore, type PageStore } from '../../src/ui/base/pageStore.ts';

/** What a page remembers, for tests without one. */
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
  return { ...store }; // a test may close it
}
