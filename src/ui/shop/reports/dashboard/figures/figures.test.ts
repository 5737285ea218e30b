import { expect, test } from 'vitest';
import { readDashboardSummary } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { billStatusKey, billStatusTone } from './billStatus.ts';
import { changeBadge, comparisonBase, monthBarPercent } from './comparison.ts';
import { readSummaryCache, writeSummaryCache } from './summaryCache.ts';
import { todayPnl } from './todayPnl.ts';

test.each([
  [250, 0, false, 'New', 'success'],
  [0, 0, false, '—', 'muted'],
  [-5, 0, false, '—', 'muted'],
  [90, 100, false, '-10.0%', 'danger'],
  [90, 100, true, '-10.0%', 'success'],
  [110, 100, true, '+10.0%', 'danger'],
  [99.99, 100, false, '+0.0%', 'success'],
  [200, -100, false, '+300.0%', 'success'],
])('a figure of %s after %s (refunds: %s) gets the badge %s', (now, before, isInverted, text, tone) => {
  expect(changeBadge(now, before, isInverted)).toEqual({ text, tone });
});

test('today is compared with yesterday at the same time if the server knows it, else with all of yesterday', () => {
  const yesterday = { netSales: 900 };
  expect(comparisonBase(readDashboardSummary({ yesterday, yesterdaySameTime: { netSales: 400 } }))).toMatchObject({
    sameTime: true,
    values: { netSales: 400 },
  });
  expect(comparisonBase(readDashboardSummary({ yesterday, yesterdaySameTime: null }))).toMatchObject({
    sameTime: false,
    values: yesterday,
  });
  expect([monthBarPercent(50, 200), monthBarPercent(200, 50), monthBarPercent(0, 0), monthBarPercent(-3, 5)]).toEqual([
    25, 100, 0, 0,
  ]);
});

const pnlOf = (today: object) => todayPnl(readDashboardSummary({ today }).today, 2);
const DAY = { grossSales: 100, discount: 10, charges: 5, netSales: 104, refund: 20, refundTax: 0, profit: 12 };

test.each([
  [
    'whole, with the tax inside the prices taken out',
    { ...DAY, tax: 9, roundOff: 0.4, inclTaxAdjust: -0.4, salesExGst: 88, refundExGst: 18 },
    'grossSales 100|− discounts 10|+ charges 5|− refundsExTax 20|= netSalesExTax 75|+ taxGst 8.6|+ roundOff 0.4|= pnlTotal 84|netSalesExGst 70|grossProfit 12',
  ],
  [
    'from a server that knows no sales without tax',
    { ...DAY, tax: 9, roundOff: -0.4 },
    'grossSales 100|− discounts 10|+ charges 5|− refundsExTax 20|= netSalesExTax 75|+ taxGst 9|+ inclTaxAdjust 0.4|− roundOff 0.4|= pnlTotal 84|grossProfit 12',
  ],
  ['from an old server', DAY, 'sales 104|− refunds 20|= netSales 84|grossProfit 12'],
])('profit and loss is calculated %s', (_how, today, expected) => {
  const { rows } = pnlOf(today);
  const written = rows.map(({ key, sign, amount }) => `${sign ? `${sign} ` : ''}${key.split('.').at(-1)} ${amount}`);
  expect(written.join('|')).toBe(expected);
});

test('the profit and loss card explains the figures that it shows, and no others', () => {
  expect(pnlOf(DAY).fields).toEqual(['itemSales', 'refundBillTotal', 'netSale', 'profit', 'margin']);
  const today = { ...DAY, tax: 9, roundOff: 0.4, inclTaxAdjust: 0, loyaltyRedeemed: 0, loyaltyUsed: 5, credit: 40 };
  expect(pnlOf(today).fields.slice(5)).toEqual([
    ...['loyalty', 'discount', 'charges', 'refundsExTax', 'netSalesExTax', 'taxGst', 'pnlTotal', 'roundOff', 'credit'],
  ]);
});

test.each([
  ['Success', 11, 'dashboard.paid', 'success'],
  ['Success', 12, 'dashboard.statusDue', 'warning'],
  ['Refund', 10, 'dashboard.refund', 'danger'],
  ['Draft', 11, 'dashboard.statusDraft', 'muted'],
  [null, 0, 'dashboard.statusUnknown', 'muted'],
])('a bill that is %s with payment status %s gets its label and colour', (orderStatus, paymentStatus, key, tone) => {
  const bill = { orderStatus, paymentStatus };
  expect([billStatusKey(bill), billStatusTone(bill)]).toEqual([key, tone]);
});

test('a stored summary is used only for its own shop and day', () => {
  const kept = new Map<string, string>();
  const store = { get: (key: string) => kept.get(key) ?? null, set: (key: string, value: string) => !!kept.set(key, value) };
  const [today, summary] = [
    { businessId: 1, day: '2026-03-01' },
    readDashboardSummary({ today: { grossSales: 7, unheardOf: 1 } }),
  ];
  writeSummaryCache(store, today, 5_000, summary);
  expect(readSummaryCache(store, today, 5_000)).toEqual(summary);
  const asKept = '{"day":"2026-03-01","at":5000,"summary":{"today":{"grossSales":7,"unheardOf":1}}}';
  expect([...kept], 'what was kept before an update is read after it').toEqual([['dashSummary:1', asKept]]);
  for (const [key, now] of [
    [{ ...today, businessId: 2 }, 5_000],
    [{ ...today, businessId: null }, 5_000],
    [{ ...today, day: '2026-03-02' }, 5_000],
    [today, 4_999], // the computer's clock went back
  ] as const) {
    expect(readSummaryCache(store, key, now)).toBeNull();
  }
});
