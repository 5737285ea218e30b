import { expect, test } from 'vitest';
import { buildProfitView, hasServerProfit, loyaltyFiguresOf, readProfitSummary, signedProfit } from './profitView.ts';

const SUMMARY = { totalSalesExGst: 1000, totalRefundExGst: 100, totalSales: 1180, netProfit: 180 };

test.each([
  ['an old server', { totalSales: 120 }, false],
  ['a server that has not worked it out', { totalSalesExGst: 0, totalRefundExGst: 0, totalSales: 120 }, false],
  ['a day without sales', { totalSalesExGst: 0, totalRefundExGst: 0, totalSales: 0 }, true],
  ['a day of refunds only', { totalSalesExGst: 0, totalRefundExGst: 40, totalSales: 120 }, true],
])('%s has profit figures: %s', (_who, summary, tells) => {
  expect([hasServerProfit(readProfitSummary(summary)), buildProfitView(readProfitSummary(summary), 2) !== null]).toEqual([
    tells,
    tells,
  ]);
});

test.each([
  ['without points', {}, 0, { grossProfit: null, loyalty: null, profit: 180, margin: 20, fromServer: false }],
  ['with points known elsewhere', {}, 30, { grossProfit: 180, loyalty: 30, profit: 150, margin: 16.7, fromServer: false }],
  ['with points of the server', { loyaltyRedeemed: 30 }, 0, { grossProfit: 210, loyalty: 30, profit: 180, fromServer: true }],
  ['as the server splits it', { loyaltyRedeemed: 30, profitBeforeLoyalty: 209 }, 5, { grossProfit: 209, profit: 180 }],
  ['in a shop without points', { loyaltyRedeemed: 0 }, 30, { grossProfit: null, loyalty: null, profit: 180, fromServer: true }],
  ['when all came back', { totalRefundExGst: 1000 }, 0, { profit: 180, margin: 0 }],
  ['when nobody may see costs', { netProfit: null }, 30, { cost: null, profit: null, margin: null, loyalty: 30 }],
])('the profit is worked out %s', (_when, more, elsewhere, expected) => {
  expect(buildProfitView(readProfitSummary({ ...SUMMARY, ...more }), 2, elsewhere)).toMatchObject(expected);
});

test('points that were spent and all given back are still shown', () => {
  expect(loyaltyFiguresOf({ loyaltyRedeemed: 0, loyaltyUsed: 20, loyaltyReturned: 20 }, 2)).toMatchObject({
    net: 0,
    shown: true,
  });
});

test('a loss is negative, whichever field of the row has it', () => {
  expect([signedProfit({ profit: 0, loss: 45 }), signedProfit({ loss: -45 }), signedProfit({ profit: 12 })]).toEqual([
    -45, -45, 12,
  ]);
});
