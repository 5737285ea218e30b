import { expect, test } from 'vitest';
import { MAX_KV_VALUE_CHARS } from '../../contracts/pageStorage.ts';
import { type BrowserStorage, createPageStore } from './pageStore.ts';

test('a value that the storage refuses leaves the old one in place and is logged', () => {
  const values = new Map([['table', 'two teas']]);
  const storage: BrowserStorage = {
    length: 1,
    key: () => 'table',
    getItem: (key) => values.get(key) ?? null,
    setItem: (key, value) => void values.set(key, value),
    removeItem: (key) => void values.delete(key),
  };
  let open = () => storage;
  const logged: unknown[] = [];
  const store = createPageStore(
    () => open(),
    (_, data) => void logged.push(data),
  );
  const longest = 'x'.repeat(MAX_KV_VALUE_CHARS);
  expect([store.set('table', `${longest}x`), store.get('table')]).toEqual([false, 'two teas']);
  expect([store.set('table', longest), store.get('table')]).toEqual([true, longest]);
  open = () => {
    throw new DOMException('Closed', 'SecurityError');
  };
  expect([store.set('table', ''), store.get('table'), store.keys()]).toEqual([false, null, []]);
  expect(logged).toMatchObject([{ doing: 'set', error: 'RangeError' }, ...['set', 'get', 'keys'].map((doing) => ({ doing }))]);
});
