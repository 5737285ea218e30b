import { expect, test } from 'vitest';
import { toSell } from '../../../../../../test/support/toSell.ts';
import { computeCartTotals } from '../../../../../rules/shop/billing/cartTotals.ts';
import { type CartItem, itemOfProduct, recalculateItem } from '../../cart/cartItem.ts';
import { lineDiscountOf, pieceUnitOf, sameTaxes, shownTaxesOf } from './cartLineDetails.ts';

const tax = (name: string, taxPercentage: number, enabled = true) => ({
  uuid: name,
  name,
  taxPercentage,
  approachType: 1,
  enabled,
});

const lineAt = (sellingPrice: number, changes: Partial<CartItem> = {}): CartItem => {
  const item = itemOfProduct(toSell({ serverId: 1, title: 'Tea', sellingPrice }), [], 0);
  return recalculateItem({ ...item, id: 1, taxes: [tax('VAT', 5), tax('None', 0), tax('Off', 9, false)], ...changes }, 2);
};

const gstLinesOf = (items: readonly CartItem[], discount = 0) =>
  computeCartTotals(items, discount ? { type: 'percentage', value: discount } : null, [], 'none', 2).gstLines;

test('a line shows only taxes above 0, worked out after its share of the bill discount', () => {
  const item = lineAt(100, { quantity: 3 });
  const vat = { name: 'VAT', percentage: 5, isIncluded: false };
  expect(shownTaxesOf(item, undefined)).toEqual([{ ...vat, amount: 15 }]);
  expect(shownTaxesOf(item, gstLinesOf([item], 10)[0])).toEqual([{ ...vat, amount: 13.5 }]);
});

test('a line is drawn again only when its own taxes changed', () => {
  const items = [lineAt(100), lineAt(60)];
  const before = gstLinesOf(items);
  const after = gstLinesOf([lineAt(90), items[1]!]);
  expect([sameTaxes(before[0], after[0]), sameTaxes(before[1], after[1])]).toEqual([false, true]);
  expect(sameTaxes(before[1], gstLinesOf(items, 10)[1])).toBe(false);
  expect(sameTaxes(undefined, before[0])).toBe(false);
});

test('a line’s missing discount amount is worked out from its percentage', () => {
  expect(lineDiscountOf({ ...lineAt(200, { discountPercent: 10 }), totalDiscount: 0 })).toBe(20);
});

test.each([
  ['en', 'PCS', undefined, 'PCS'],
  ['hi', ' Pieces ', undefined, 'नग'],
  ['hi', 'Box', undefined, 'Box'],
  ['en', '', undefined, 'PCS'],
  ['en', 'PCS', false, null],
])('in %s, only the unit for pieces is translated: "%s"', (language, unitName, showCartUnit, unit) => {
  const settings = showCartUnit === undefined ? {} : { showCartUnit };
  expect(pieceUnitOf({ ...lineAt(1), unitName }, settings, language, 'नग')).toBe(unit);
});
