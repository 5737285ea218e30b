import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../../test/support/pageShop.ts';
import type { OrderDiscount } from '../../../../../rules/shop/billing/linePricing.ts';
import { createTranslations } from '../../../../locales/translate.ts';
import { type ShownTotals, totalsRows } from './totalsRows.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'Tax' });

const NOTHING: ShownTotals = {
  grossPrice: 100,
  discountProduct: 0,
  discountExtra: 0,
  totalOtherCharges: 0,
  totalTaxIncluded: 0,
  totalTax: 0,
  inclTaxAdjustment: 0,
  roundOff: 0,
  netPrice: 100,
  itemCount: 1,
  totalQuantity: 1,
};
const PERCENT = { type: 'percentage', value: 10 };

test.each<[string, Partial<ShownTotals>, OrderDiscount | null, number, readonly string[]]>([
  ['a plain bill', {}, null, 0, []],
  ['discounts', { discountProduct: 5, discountExtra: 9.5 }, PERCENT, 0, ['Item Discount -₹5.00', 'Discount (10%) -₹9.50']],
  ['an amount off', { discountExtra: 9.5 }, { type: 'fixed', value: 9.5 }, 0, ['Discount -₹9.50']],
  ['a discount of nothing', {}, { ...PERCENT, value: 0 }, 0, []],
  ['charges', { totalOtherCharges: 12 }, null, 1, ['Extra Charges +₹12.00']],
  ['a charge of nothing', {}, null, 1, []],
  ['included tax', { totalTaxIncluded: 4.76 }, null, 0, ['Tax (Included) ₹4.76']],
  ['crumbs', { inclTaxAdjustment: 0.004, roundOff: 0.004 }, null, 0, []],
  ['an adjustment', { inclTaxAdjustment: -0.005 }, null, 0, ['Tax included, on discount -₹0.01']],
  ['round-off', { roundOff: -0.25 }, null, 0, ['Round off −₹0.25']],
])('apart from subtotal and tax, the totals list only amounts other than 0: %s', (_, totals, discount, charges, rows) => {
  const { money } = openPageShop().shop;
  const shown = totalsRows({ ...NOTHING, ...totals }, discount, Array(charges).fill({}), {
    t: (key: string, values = {}) => translate('en', key, values, undefined),
    money,
  });
  const texts = shown.map(({ label, amount }) => `${label} ${amount}`);
  const always = ['Subtotal ₹100.00', 'Tax ₹0.00'];
  expect(texts.filter((text) => !always.includes(text))).toEqual(rows);
  expect(texts).toEqual(expect.arrayContaining(always));
});
