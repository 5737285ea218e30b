import { expect, test } from 'vitest';
import { readProduct } from '../../../../../rules/shop/products/productRecord.ts';
import { cardStockOf } from './cardStock.ts';

test.each([
  ['counted and sold out', { trackStock: true, stockInHand: 0 }, 0],
  ['made to order', { trackStock: false, stockInHand: 0 }, null],
  ['counted, but nobody knows how many', { trackStock: true, stockInHand: null }, null],
])('a product card shows the stock only when it is known: %s', (_, product, left) => {
  expect(cardStockOf(readProduct(product), ({ stockInHand }) => stockInHand ?? 0)).toBe(left);
});
