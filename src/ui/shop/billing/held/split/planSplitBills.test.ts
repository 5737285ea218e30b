import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../../test/support/toSell.ts';
import type { TaxEntry } from '../../../../../rules/shop/billing/linePricing.ts';
import { createCart } from '../../cart/cart.ts';
import { recalculateItem } from '../../cart/cartItem.ts';
import { heldBillTotal, planSplitBills } from './planSplitBills.ts';

const GST = (taxPercentage: number, approachType: number) => [{ name: 'GST', taxPercentage, approachType }];

/** Each product on a bill of its own. */
function share(
  prices: readonly number[],
  discount: { type: string; value: number },
  taxesOf: (at: number) => readonly TaxEntry[] = () => [],
) {
  const cart = createCart({ shop: openPageShop().shop, draftTag: 'a', backupTag: '' });
  for (const [at, sellingPrice] of prices.entries())
    cart.addProduct(toSell({ serverId: at + 1, title: `${at}`, sellingPrice, taxes: taxesOf(at) }));
  cart.setOrderDiscount(discount);
  const { items, totals } = cart.view();
  const moves = new Map(items.slice(1).map(({ id }, at) => [id, new Map([[at + 1, 1]])]));
  const plan = planSplitBills(cart.view(), moves, (line) => recalculateItem(line, 2), 2);
  const bills = [plan.kept, ...plan.newBills];
  return {
    discounts: bills.map((bill) => bill.orderDiscount?.value),
    totals: bills.map((bill) => heldBillTotal(bill, 0, 2)),
    whole: totals.netPrice,
  };
}

test.each([
  ['two equal bills', [100, 100], { type: 'amount', value: 10 }, [5, 5]],
  ['three of them: the one that stays takes the odd cent', [100, 100, 100], { type: 'amount', value: 10 }, [3.34, 3.33, 3.33]],
  ['a bill too small for a share', [1000, 0.01], { type: 'amount', value: 1 }, [1, undefined]],
  ['a percentage', [100, 50], { type: 'percentage', value: 10 }, [10, 10]],
])('splitting a bill shares out its discount: %s', (_, prices, discount, expected) => {
  expect(share(prices, discount).discounts).toEqual(expected);
});

test.each([
  ['included', 0],
  ['on top', 1],
])('split bills add up to the total of the whole bill, with taxes %s', (_, approachType) => {
  const { totals, whole } = share([99.99, 45.5, 12.25], { type: 'amount', value: 7.77 }, () => GST(5, approachType));
  const sum = totals.reduce((all, total) => all + total, 0);
  expect(Math.abs(sum - whole)).toBeLessThan(0.015 * totals.length); // each bill rounds its own tax
});

test('a split bill gets no discount when its share would be more than it costs', () => {
  const { discounts, totals } = share([100, 100], { type: 'amount', value: 190 }, (at) => (at === 1 ? GST(28, 0) : []));
  expect([discounts, totals]).toEqual([
    [undefined, 83.34],
    [100, 16.66],
  ]);
});
