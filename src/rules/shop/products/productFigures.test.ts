import { expect, test } from 'vitest';
import { marginPercent, quantityText, stockBarFill, stockStatusOf, stockValueOf } from './productFigures.ts';
import { cartQuantityByProduct, nextGridCount } from './productGrid.ts';

const counted = (stockInHand: number, lowStockReminder = 5) => ({ trackStock: true, stockInHand, lowStockReminder });

test.each([
  [counted(5.001), 'inStock', 5.001 / 15],
  [counted(5), 'low', 1 / 3],
  [counted(99), 'inStock', 1],
  [counted(0), 'out', 0],
  [counted(-2), 'out', 0],
  [counted(0.5, 0), 'inStock', 0.5],
  [{ ...counted(5, 0), trackStock: false }, 'notTracked', 1],
])('the stock of %j is %s', (product, status, fill) =>
  expect([stockStatusOf(product), stockBarFill(product)]).toEqual([status, fill]),
);

test.each([
  ['to whoever may see costs', { purchasePrice: 8, sellingPrice: 10 }, true, { value: 24, atCost: true }],
  ['to anybody else', { purchasePrice: 8, sellingPrice: 10 }, false, { value: 30, atCost: false }],
  ['without a known cost', { purchasePrice: 0, sellingPrice: 10 }, true, { value: 30, atCost: false }],
  ['when it is not counted', { trackStock: false, purchasePrice: 0, sellingPrice: 10 }, true, null],
])('the value of the stock is told %s', (_, product, canSeeCost, value) => {
  expect(stockValueOf({ ...counted(3), ...product }, canSeeCost)).toEqual(value);
});

test('a margin needs a price and a cost', () => {
  expect([marginPercent(30, 20), marginPercent(10, 12), marginPercent(0, 5), marginPercent(5, 0)]).toEqual([
    33.3,
    -20,
    null,
    null,
  ]);
});

test('a weighed quantity shows its grams, a counted one does not', () => {
  expect([quantityText(2, true), quantityText(1.25, false), quantityText(0.1 + 0.2, false)]).toEqual(['2.000', '1.25', '0.3']);
});

test('the product grid grows by pages up to its end, and the quantities in the cart are added up by product', () => {
  expect([nextGridCount(0, 300), nextGridCount(240, 300), nextGridCount(-5, 50)]).toEqual([120, 300, 50]);
  const lines = [
    { productId: 1, quantity: 2 },
    { productId: 0, quantity: 3 },
    { productId: 1, quantity: 0.5 },
  ];
  expect([...cartQuantityByProduct(lines)]).toEqual([[1, 2.5]]);
});
