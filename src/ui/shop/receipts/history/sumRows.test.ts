import { expect, test } from 'vitest';
import { cartBody, included, onTop } from '../../../../../test/support/cart.ts';
import { cleanSum } from '../../../../rules/rounding.ts';
import { linesOf } from '../../../../rules/shop/billing/billParts.ts';
import { sumOf, totalOf } from '../../../../rules/shop/billing/linePricing.ts';
import { readBill } from '../../../../rules/shop/receipts/billRecord.ts';
import { sumRowsOf } from './sumRows.ts';

const goods = { sellingPrice: 210, quantity: 1, taxes: [included('GST', 5)] };
const soap = { sellingPrice: 99.9, quantity: 3, discountPercent: 10, taxes: [onTop('GST', 18)] };
const delivery = { uuid: 'c', name: 'Delivery', type: 1, value: 40 };

test.each([
  ['a discount on goods with their tax in the price', { lines: [goods], discount: { type: 'percentage', value: 10 } }, -1],
  [
    'everything at once',
    { lines: [goods, soap], discount: { type: 'percentage', value: 7 }, charges: [delivery], roundOffMode: 1 },
    -0.7,
  ],
  ['an amount that comes off the price', { lines: [goods], discount: { type: 'fixed', value: 20 } }, 0],
] as const)('the lines above the total add up to it: %s', (_, cart, adjustment) => {
  const sold = cartBody(cart);
  const totaltaxExcludedInPrice = totalOf(linesOf(sold), 'totaltaxExcludedInPriceValue');
  const rows = sumRowsOf(readBill({ ...sold, totaltaxExcludedInPrice }), 2);
  expect(rows.find(({ key }) => key === 'billing.inclTaxAdjust')?.amount).toBe(adjustment);
  expect(cleanSum(sumOf(rows.filter(({ isInPrices }) => !isInPrices).map(({ amount }) => amount)), 2)).toBe(sold.netPrice);
});
