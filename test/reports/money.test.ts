// Compares the reports about profit, taxes and points of a month with the demo shop's bills, line by line and in whole paise.

import { readSheet } from 'read-excel-file/node';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { createTestTill, type TestTill } from '../../sandbox/testTill.ts';
import { moneyInMinor } from '../../src/rules/rounding.ts';
import { readProfitSummary } from '../../src/rules/shop/reports/profitView.ts';
import { type JsonRecord, parseRecord, recordsOf } from '../../src/rules/values.ts';
import { readOrigin } from '../../src/ui/shop/reports/frame/reportAnswer.ts';
import { profitFigures } from '../../src/ui/shop/reports/money/profitFigures.ts';
import { CREDIT, linesOf, POINTS, type StoredBill, storedBills } from '../support/shopBooks.ts';

const NOW = Date.parse('2026-12-30T21:00:00+05:30');
const MONTH = { fromDate: '2026-12-01', toDate: '2026-12-30' };
const KIOSK = 102;

let cloud: Sandbox;
let till: TestTill;
let sales: readonly StoredBill[];
let refunds: readonly StoredBill[];

beforeAll(async () => {
  cloud = await startSandbox({ now: () => NOW, seed: 1 });
  till = createTestTill(cloud, 'till-1');
  await till.signIn();
  const bills = (await storedBills(cloud)).filter(({ day }) => day >= MONTH.fromDate && day <= MONTH.toDate);
  [sales, refunds] = [bills.filter(({ isSale }) => isSale), bills.filter(({ isSale }) => !isSale)];
});
afterAll(() => cloud.stop());

const report = async (name: string, more: object = {}) =>
  (await till.send('POST', `/v1/Report/${name}`, { ...MONTH, page: 1, pageSize: 10_000, ...more })).body;

const paise = (amount: unknown) => moneyInMinor(amount, 2);
const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);
const inLines = (bills: readonly StoredBill[], field: string) => sum(bills.flatMap(linesOf).map((line) => paise(line[field])));
const paid = (bills: readonly StoredBill[], typeId?: number) =>
  sum(
    bills
      .flatMap(({ body }) => recordsOf(body.listOrderPayments))
      .filter(({ paymentTypeId }) => typeId === undefined || paymentTypeId === typeId)
      .map(({ paymentTotal }) => paise(paymentTotal)),
  );
const taxesOf = (bills: readonly StoredBill[]) =>
  bills.flatMap(linesOf).flatMap((line) =>
    recordsOf(line.listOrderItemTax).map((tax) => ({
      name: `${tax.taxName} at ${tax.taxPercentage}`,
      isOnTop: tax.approachType === 1,
      base: paise(line.taxableAmount),
      tax: paise(tax.lineTaxValue),
    })),
  );
const inPaise = (row: JsonRecord, fields: readonly string[]) =>
  Object.fromEntries(fields.map((name) => [name, paise(row[name])]));

test('the month’s profit and each step of its calculation match the bills', async () => {
  const { overview } = await report('ProfitAndLoss', { groupBy: 1 });
  const told = parseRecord(overview);
  const points = paid(sales, POINTS) - paid(refunds, POINTS);
  const cost = inLines(sales, 'totalBuyingPrice') - inLines(refunds, 'totalBuyingPrice');
  const [sold, back] = [inLines(sales, 'taxableAmount'), inLines(refunds, 'taxableAmount')];
  const tax = (bills: readonly StoredBill[]) => sum(taxesOf(bills).map((one) => one.tax));
  const expected = {
    totalSalesExGst: sold,
    totalRefundExGst: back,
    netCost: cost,
    profitBeforeLoyalty: sold - back - cost,
    loyaltyRedeemed: points,
    netProfit: sold - back - cost - points,
    totalCredit: paid(sales, CREDIT),
    totalSalesNet: paid(sales),
    totalRefundNet: paid(refunds),
    totalDiscount: inLines(sales, 'totalDiscount') + inLines(sales, 'billDiscountShare'),
    totalTax: sum(taxesOf(sales).map((one) => (one.isOnTop ? one.tax : 0))),
    totalCharges: sum(sales.flatMap(({ body }) => recordsOf(body.listOrderOtherCharges)).map(({ amount }) => paise(amount))),
    totalTaxCollected: tax(sales) - tax(refunds),
  };
  expect(Math.min(...Object.values(expected)), 'the month has some of everything').toBeGreaterThan(0);
  expect(inPaise(told, Object.keys(expected))).toEqual(expected);
  expect(told.totalOrders).toBe(sales.length);

  let left = 0;
  for (const { sign, amount } of profitFigures(readProfitSummary(told), 2).walk) {
    if (sign === '=') expect(paise(amount)).toBe(left);
    else left += sign === '−' ? -paise(amount) : paise(amount);
  }
  expect(left).toBe(expected.netProfit);
});

test('the profit is the same on the dashboard and by day; by product and category it is the one before points', async () => {
  const { overview } = await report('ProfitAndLoss', { groupBy: 1 });
  const { netProfit, profitBeforeLoyalty } = parseRecord(overview);
  const total = async (name: string, more: object, amountOf: (row: JsonRecord) => number) =>
    sum(recordsOf((await report(name, more)).data).map(amountOf));
  const summary = parseRecord((await till.send('GET', '/v1/Dashboard/Summary')).body.data);
  const { currentMonth } = parseRecord(summary.monthlyPerformance);
  expect(parseRecord(currentMonth).profit).toBe(netProfit);
  expect(await total('DayWiseSales', {}, ({ profit, loss }) => paise(profit) - paise(loss))).toBe(paise(netProfit));
  for (const groupBy of [2, 3]) {
    expect(await total('ProfitAndLoss', { groupBy }, (row) => paise(row.netProfit))).toBe(paise(profitBeforeLoyalty));
  }
});

test('the profit of all shops is the sum of each shop’s, with a margin of its own', async () => {
  const together = await report('ProfitAndLoss', { groupBy: 1, businessIds: 'all' });
  const { byBusiness, byBusinessTotal, overview } = together;
  expect(readOrigin(together).businesses?.hasSeveralCurrencies, 'rupees and dinars have no sum').toBe(true);
  const shops = recordsOf(byBusiness);
  const all = parseRecord(byBusinessTotal);
  expect(shops).toHaveLength(2);
  for (const field of ['netProfit', 'totalSalesNet', 'netCost']) {
    expect(paise(all[field])).toBe(sum(shops.map((shop) => paise(shop[field]))));
  }
  expect(parseRecord(overview)).toMatchObject({ netProfit: all.netProfit, totalOrders: all.totalOrders });
  expect(profitFigures(readProfitSummary(parseRecord(overview)), 2).margin).toBe(all.profitMargin);
  const alone = await report('ProfitAndLoss', { groupBy: 1, businessIds: [KIOSK] });
  expect(parseRecord(alone.overview).netProfit).toBe(shops.find(({ businessId }) => businessId === KIOSK)?.netProfit);
});

test('each tax matches the lines of the bills, and all taxes add up to that of the profit report', async () => {
  const taxes = Map.groupBy(
    [...taxesOf(sales).map((tax) => ({ ...tax, sold: 1 })), ...taxesOf(refunds).map((tax) => ({ ...tax, sold: 0 }))],
    ({ name }) => name,
  );
  const expected = new Map(
    [...taxes].map(([name, of]) => {
      const [collected, back] = [1, 0].map((kind) => sum(of.map(({ sold, tax }) => (sold === kind ? tax : 0))));
      return [name, [sum(of.map(({ sold, base }) => sold * base)), collected, back, collected! - back!]];
    }),
  );
  const rows = recordsOf((await report('TaxSummary')).data);
  const told = rows.map(({ taxName, taxRate, taxableAmount, taxCollected, refundTax, netTax }) => [
    `${taxName} at ${taxRate}`,
    [taxableAmount, taxCollected, refundTax, netTax].map((amount) => paise(amount)),
  ]);
  expect(new Map(told as [string, number[]][])).toEqual(expected);
  expect(expected.size).toBeGreaterThan(4);
  const { overview } = await report('ProfitAndLoss', { groupBy: 1 });
  expect(sum(rows.map(({ netTax }) => paise(netTax)))).toBe(paise(parseRecord(overview).totalTaxCollected));
});

test('the outstanding points are those that were given and not spent', async () => {
  const loyalty = async (days = '') => parseRecord((await till.send('GET', `/v3/Report/Loyalty${days}`)).body.data);
  const month = await loyalty(`?fromDate=${MONTH.fromDate}&toDate=${MONTH.toDate}`);
  expect([month.redeemed, month.returnedByRefund].map((amount) => paise(amount))).toEqual([
    paid(sales, POINTS),
    paid(refunds, POINTS),
  ]);

  const customers = recordsOf(await cloud.steer('GET', '/state?kind=customer&businessId=101')).map(({ fields }) =>
    parseRecord(fields),
  );
  const ever = await loyalty();
  const opening = sum(customers.map(({ openingPoints }) => paise(openingPoints)));
  expect(paise(ever.outstanding)).toBe(opening + paise(ever.issued) - paise(ever.redeemed) + paise(ever.returnedByRefund));
  expect(month.outstanding).toBe(ever.outstanding);
});

test('the profit overview can be exported as a file', async () => {
  const { overview } = await report('ProfitAndLoss', { groupBy: 1 });
  const { content } = await report('ProfitAndLoss/Download', { groupBy: 1, exportType: 2 });
  const [heads, figures] = await readSheet(Buffer.from(String(content), 'base64'));
  expect(heads).toContain('Net Profit');
  expect(figures).toEqual(Object.values(parseRecord(overview)));
});
