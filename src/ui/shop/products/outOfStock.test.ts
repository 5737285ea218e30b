import { expect, test } from 'vitest';
import { categoryOptions, outOfStockCount, outOfStockQuery } from './outOfStock.ts';

const EMPTY_SHELVES = [{ quantity: 0 }, { currentStock: -2 }, {}, { quantity: 3, currentStock: 0 }];

test.each([
  ['the total that the server names', { data: { outOfStockTotal: 0, items: EMPTY_SHELVES } }, 0],
  ['else those listed without any left', { data: { items: EMPTY_SHELVES } }, 3],
  ['also where the total makes no sense', { outOfStockTotal: -1, items: EMPTY_SHELVES }, 3],
  ['nothing in a bare list', { data: EMPTY_SHELVES }, 0],
])('what has run out is counted by %s', (_, reply, count) => expect(outOfStockCount(reply)).toBe(count));

test.each([
  [{ title: '  ', categoryId: 0 }, {}],
  [
    { title: ` ${'x'.repeat(70)}`, categoryId: '12' },
    { title: 'x'.repeat(64), categoryId: 12 },
  ],
  [{ categoryId: 'all' }, {}],
])('the filter %o is sent as %o', (filter, query) => expect(outOfStockQuery(filter)).toEqual(query));

test('only categories that can be asked for are offered', () => {
  const categories = [{ serverId: 3, name: 'Tea' }, { serverId: -1, name: 'New' }, { id: 2, name: 'Bread' }, { serverId: 4 }];
  expect(categoryOptions(categories)).toEqual([
    { value: 2, label: 'Bread' },
    { value: 3, label: 'Tea' },
  ]);
});
