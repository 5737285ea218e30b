import { expect, test } from 'vitest';
import { readProduct } from '../../../../../rules/shop/products/productRecord.ts';
import { createProductSearch } from '../../../../../rules/shop/products/productSearch.ts';
import { FAVOURITES_TAB } from '../../../products/favourites.ts';
import { foundProducts } from './foundProducts.ts';

const sugar = readProduct({ title: 'Sugar', categoryUUId: 'food' });
const candy = readProduct({ title: 'Sugar candy', categoryUUId: 'sweets' });
const coffee = readProduct({ title: 'Coffee', categoryUUId: 'drinks' });
const shelves = { products: [sugar, candy, coffee], favourites: [coffee] };

test.each([
  ['the favourites while nothing is typed', FAVOURITES_TAB, ' ', [coffee]],
  ['more than the favourites once something is', FAVOURITES_TAB, 'sugar', [sugar, candy]],
  ['what the category has of it', 'sweets', 'sugar', [candy]],
  ['what the shop has of it when the category has none', 'drinks', 'sugar', [sugar, candy]],
  ['an empty category as it is', 'toys', '', []],
  ['nothing that the shop has not', 'drinks', 'tea', []],
])('the grid shows %s', (_, tab, query, found) => {
  expect(foundProducts(createProductSearch(), shelves, tab, query)).toEqual(found);
});
