import { expect, test } from 'vitest';
import { readProfitSummary } from '../../../../rules/shop/reports/profitView.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { shopColumns } from './profitColumns.ts';
import { profitFigures } from './profitFigures.ts';

const TOLD = { totalSalesExGst: 1000, totalRefundExGst: 200, totalSales: 1180, netCost: 400, netProfit: 400 };
const walk = (overview: JsonRecord, cost?: number) =>
  profitFigures(readProfitSummary(overview), 2, cost).walk.map(({ infoKey, sign = '', amount }) => `${infoKey} ${sign}${amount}`);

test('the calculation from sales to profit has only the steps whose amounts are known', () => {
  const toCost = ['salesExGst 1000', 'refundsExGst −200', 'cost −400'];
  expect(walk(TOLD)).toEqual([...toCost, 'profit =400']);
  expect(walk(TOLD, 50)).toEqual([...toCost, 'grossProfit =400', 'loyalty −50', 'profit =350']);
  const morePointsBack = { ...TOLD, loyaltyRedeemed: -30, loyaltyReturned: 30, profitBeforeLoyalty: 370 };
  expect(walk(morePointsBack)).toEqual([...toCost, 'grossProfit =370', 'loyalty +30', 'profit =400']);
  expect(walk({ ...TOLD, netCost: null, netProfit: null })).toEqual(toCost.slice(0, 2));
});

test.each([
  ['an old server', { totalSales: 120, netProfit: 300 }, { profit: 300, margin: null, walk: [], fields: ['profit'] }],
  ['somebody who may not see costs', { totalSales: 120, netProfit: null }, { profit: null, margin: null, walk: [] }],
  ['sales that all came back', { ...TOLD, totalRefundExGst: 1000 }, { profit: 400, margin: 0 }],
])('profit, margin and calculation fit the figures of %s', (_whom, overview, expected) => {
  expect(profitFigures(readProfitSummary(overview), 2)).toMatchObject(expected);
});

test.each([
  [0.004, false],
  [0.01, true],
  [-0.01, true],
])('tax of %f that a discount took out of prices is shown: %s', (totalInclTaxAdjust, isShown) => {
  const totals = readProfitSummary({ ...TOLD, totalInclTaxAdjust });
  expect(profitFigures(totals, 2).totals.some(({ field }) => field === 'totalInclTaxAdjust')).toBe(isShown);
  expect(shopColumns(totals, true).some(({ key }) => key === 'totalInclTaxAdjust')).toBe(isShown);
});
