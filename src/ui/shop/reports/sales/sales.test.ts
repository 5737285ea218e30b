import { expect, test } from 'vitest';
import type { ReportRow } from '../frame/reportDesk.ts';
import { dayColumns } from './dayColumns.ts';
import { discountOverview } from './discountOverview.ts';

const MONEY_MADE = ['netCost', 'loyaltyRedeemed', 'profit', 'loss'];

test.each<[string, ReportRow | undefined, boolean, readonly string[]]>([
  ['no day yet', undefined, false, ['netCost', 'profit', 'loss']],
  ['all told, and points used', { netCost: 0, profit: 0, loss: 45 }, true, MONEY_MADE],
  ['without the cost', { profit: 120 }, false, ['profit', 'loss']],
  ['without the cost and what it would give away', { netSale: 900 }, false, []],
])('a day shows no 0 for what the server keeps to itself: %s', (_what, first, hasLoyalty, shown) => {
  const columns = dayColumns(first ? [first] : [], hasLoyalty, String);
  expect(columns.map(({ key }) => key).filter((key) => MONEY_MADE.includes(key))).toEqual(shown);
});

test.each<[string, number, ReportRow, ReportRow | null]>([
  ['told', 1, { overview: { ordersWithDiscount: 3 } }, { ordersWithDiscount: 3 }],
  ['of another view, which is still on the page', 1, { total: 40 }, null],
  ['not asked for', 2, { overview: { ordersWithDiscount: 3 } }, null],
])('the sums of all discounts: %s', (_what, groupBy, responseExtra, expected) => {
  expect(discountOverview({ extraParams: { groupBy }, responseExtra })).toEqual(expected);
});
