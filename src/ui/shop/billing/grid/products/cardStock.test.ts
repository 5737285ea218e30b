import { expect, test } from 'vitest';
import { numberOf } from '../../../../../rules/values.ts';
import { cardStockOf } from './cardStock.ts';

test.each([
  ['counted and sold out', { trackStock: true, stockInHand: 0 }, 0],
  ['made to order', { trackStock: false, stockInHand: 0 }, null],
  ['counted, but nobody knows how many', { trackStock: true, stockInHand: null }, null],
])('the card of goods that are %s', (_, product, left) => {
  expect(cardStockOf(product, ({ stockInHand }) => numberOf(stockInHand))).toBe(left);
});
