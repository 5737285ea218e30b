import { expect, test } from 'vitest';
import { readProduct } from '../../../rules/shop/products/productRecord.ts';
import { categoryInUse, FAVOURITES_TAB, orderByFavourites, readFavourites } from './favourites.ts';

const tea = readProduct({ uuid: 'tea', serverId: 1 });
const old = readProduct({ uuid: 'old', serverId: 2, isActive: false });
const bun = readProduct({ serverId: 3 });

test('favourites come in the shop’s order, without what is gone or no longer sold', () => {
  expect(orderByFavourites([tea, old, bun], readFavourites(['id:3', 'old', 'gone', 'tea', 'id:3', ' ', 7]))).toEqual([bun, tea]);
  expect(readFavourites({ 0: 'tea' })).toEqual([]);
});

test.each([
  ['nothing chosen yet', undefined, 2, FAVOURITES_TAB],
  ['nothing chosen, and no favourites', undefined, 0, null],
  ['all products', null, 2, null],
  ['favourites that are gone', FAVOURITES_TAB, 0, null],
  ['a category', 'c1', 2, 'c1'],
])('with %s the grid shows %s', (_, chosen, count, shown) => expect(categoryInUse(chosen, count)).toBe(shown));
