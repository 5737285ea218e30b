import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { createDaySummaryDesk } from './daySummaryDesk.ts';
import { dayColumns, readDayWiseSales } from './dayWiseReport.ts';
import { discountOverview, readDiscountSummary } from './discountReport.ts';

const MONEY_MADE = ['netCost', 'loyaltyRedeemed', 'profit', 'loss'];

test.each<[string, readonly JsonRecord[], boolean, readonly string[]]>([
  ['no day yet', [], false, ['netCost', 'profit', 'loss']],
  ['all told, and points used', [{ netCost: 0, profit: 0, loss: 45 }], true, MONEY_MADE],
  ['without the cost', [{ profit: 120 }], false, ['profit', 'loss']],
  ['without the cost and what it would give away', [{ netSale: 900 }], false, []],
])('the columns of a day leave out what the server doesn’t send: %s', (_what, data, hasLoyalty, shown) => {
  const columns = dayColumns(readDayWiseSales({ data }).rows[0], hasLoyalty);
  expect(columns.map(({ key }) => key).filter((key) => MONEY_MADE.includes(key))).toEqual(shown);
});

test.each<[string, number, JsonRecord, object | null]>([
  ['told', 1, { overview: { ordersWithDiscount: 3 } }, { ordersWithDiscount: 3 }],
  ['of another view, which is still on the page', 1, { total: 40 }, null],
  ['not asked for', 2, { overview: { ordersWithDiscount: 3 } }, null],
])('the totals of all discounts are shown only in their own view: %s', (_what, groupBy, answer, expected) => {
  const overview = discountOverview({ extraParams: { groupBy }, answer: readDiscountSummary(answer) });
  expect(overview).toEqual(expected && expect.objectContaining(expected));
});

test.each([
  ['is told in one currency', ['₹', '₹'], 1],
  ['has no sum in two', ['₹', 'BHD'], undefined],
])('the summary of payments in all shops %s', async (_, symbols, rows) => {
  const byBusiness = symbols.map((currencySymbol, businessId) => ({ businessId, currencySymbol }));
  const answer = accepted({ data: [{ netSale: 30 }], businessFilter: { multi: true }, byBusiness });
  const { shop } = openPageShop({ answer: () => answer });
  const desk = createDaySummaryDesk({ reports: shop.calls.reports, log: shop.log });
  await desk.follow({ fromDate: '2026-12-01', toDate: '2026-12-30', businessIds: 'all' });
  expect(desk.view().rows?.length).toBe(rows);
});
