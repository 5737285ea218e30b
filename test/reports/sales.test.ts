// Compares every sales report of a month with the demo shop's bills.

import { readSheet } from 'read-excel-file/node';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { createTestTill, type TestTill } from '../../sandbox/testTill.ts';
import { type JsonRecord, numberOf, recordsOf } from '../../src/rules/values.ts';
import { added, costOf, figuresOf, linesOf, paidWith, type StoredBill, storedBills } from '../support/shopBooks.ts';

const NOW = Date.parse('2026-12-30T21:00:00+05:30');
const MONTH = { fromDate: '2026-12-01', toDate: '2026-12-30', page: 1, pageSize: 10_000 };

let cloud: Sandbox;
let till: TestTill;
let bills: readonly StoredBill[];

beforeAll(async () => {
  cloud = await startSandbox({ now: () => NOW, seed: 1 });
  till = createTestTill(cloud, 'till-1');
  await till.signIn();
  bills = (await storedBills(cloud)).filter(({ day }) => day >= MONTH.fromDate && day <= MONTH.toDate);
});
afterAll(() => cloud.stop());

const report = async (name: string, more: object = {}) =>
  (await till.send('POST', `/v1/Report/${name}`, { ...MONTH, ...more })).body;
const rowsOf = async (name: string, more?: object) => recordsOf((await report(name, more)).data);
const net = ({ netSales, refund }: ReturnType<typeof figuresOf>) => added([netSales, -refund]);

test('the figures of each day match its bills', async () => {
  const days = Map.groupBy(bills, ({ day }) => day);
  const expected = [...days]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([orderDate, of]) => {
      const { grossSales, netSales, refund, points, profit } = figuresOf(of);
      return { orderDate, gross: grossSales, sales: netSales, refund, net: added([netSales, -refund]), points, profit };
    });
  const told = (await rowsOf('DayWiseSales')).map((row) => ({
    orderDate: row.orderDate,
    gross: row.totalGrossSale,
    sales: row.salesNet,
    refund: row.totalRefundNet,
    net: row.netSale,
    points: row.loyaltyRedeemed,
    profit: added([numberOf(row.profit), -numberOf(row.loss)]),
  }));
  expect(told).toEqual(expected);
});

test('the figures of each item match the bills, and the categories add up to the items', async () => {
  const sold = bills.flatMap((bill) => linesOf(bill).map((line) => ({ line, sign: bill.isSale ? 1 : -1 })));
  const sum = (of: typeof sold, amountOf: (line: JsonRecord) => number) =>
    added(of.map(({ line, sign }) => sign * amountOf(line)));
  const goods = new Map(
    [...Map.groupBy(sold, ({ line }) => line.itemName)].map(([name, of]) => [
      name,
      [sum(of, ({ quantity }) => numberOf(quantity)), sum(of, ({ taxableAmount }) => numberOf(taxableAmount)), sum(of, costOf)],
    ]),
  );
  const items = await rowsOf('SalesByItem');
  expect(
    new Map(
      items.map((row) => [
        row.productName,
        [row.netQty, row.netSalesExGst, row.netCost].map((value) => added([numberOf(value)])),
      ]),
    ),
  ).toEqual(goods);
  const total = (rows: readonly JsonRecord[], field: string) => added(rows.map((row) => numberOf(row[field])));
  const categories = await rowsOf('SalesByCategory');
  for (const field of ['netQty', 'netSale', 'profit']) expect(total(categories, field)).toBe(total(items, field));
  const [best] = await rowsOf('FastSellingProducts');
  expect(best?.qtySold).toBe(Math.max(...items.map(({ netQty }) => numberOf(netQty))));
});

test('the sales by payment type, by hour and by cashier match the bills', async () => {
  const paid = (typeId: number) => added(bills.map((bill) => (bill.isSale ? 1 : -1) * paidWith(bill, typeId)));
  const types = await rowsOf('SalesByPaymentType');
  expect(types.length).toBeGreaterThan(4);
  for (const { paymentTypeId, netSale } of types) expect(netSale).toBe(paid(numberOf(paymentTypeId)));

  const hours = new Map(
    [...Map.groupBy(bills, ({ at }) => `${String(at.getUTCHours()).padStart(2, '0')}:00`)].map(([hour, of]) => [
      hour,
      net(figuresOf(of)),
    ]),
  );
  expect(new Map((await rowsOf('HourlySales')).map(({ hourLabel, netSale }) => [hourLabel, netSale]))).toEqual(hours);
  const cashiers = await rowsOf('SalesByEmployee');
  expect(added(cashiers.map(({ netSale }) => numberOf(netSale)))).toBe(net(figuresOf(bills)));
});

test('in each view, the discounts add up to those of the bills', async () => {
  const given = added(bills.filter(({ isSale }) => isSale).map(({ body }) => numberOf(body.totalDiscount)));
  for (const groupBy of [1, 2, 3]) {
    const { data, overview } = await report('DiscountSummary', { groupBy });
    expect(overview).toMatchObject({ totalDiscountAmount: given });
    // Each row is rounded separately.
    expect(added(recordsOf(data).map(({ totalDiscount }) => numberOf(totalDiscount)))).toBeCloseTo(given, 0);
  }
});

test('the Excel file has the rows of the report in every script, and runs no formula', async () => {
  const names = ['=HYPERLINK("https://elsewhere.example")', 'பால் 500 மிலி', 'حليب'];
  const listed = recordsOf((await till.send('POST', '/v3/Product/listM', { page: 1, pageSize: 100 })).body.data);
  for (const [at, { productName }] of (await rowsOf('SalesByItem')).slice(0, names.length).entries()) {
    const product = listed.find(({ title }) => title === productName);
    const renamed = { ...product, categoryId: product?.categoryUUId, title: names[at] };
    expect((await till.send('PUT', '/v3/Product/Update', renamed)).body.code).toBe('0');
  }
  const rows = await rowsOf('SalesByItem');
  expect(rows.map(({ productName }) => productName)).toEqual(expect.arrayContaining(names));
  const { content, fileName } = await report('SalesByItem/Download', { exportType: 2 });
  const [heads, ...cells] = await readSheet(Buffer.from(String(content), 'base64'));
  expect(fileName).toBe('SalesByItem-2026-12-01-2026-12-30.xlsx');
  expect(heads).toEqual(expect.arrayContaining(['Product Name', 'Net Sale']));
  expect(cells).toEqual(rows.map((row) => Object.values(row)));

  const ofAll = await report('SalesByCategory/Download', { exportType: 2, businessIds: 'all' });
  const [allHeads] = await readSheet(Buffer.from(String(ofAll.content), 'base64'));
  expect(allHeads?.slice(-2).sort()).toEqual(['Business Count', 'Business Name']);
});
