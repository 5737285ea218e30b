// Compares every stock report with the demo shop's products, bills and stock movements.

import { readSheet } from 'read-excel-file/node';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { createTestTill, type TestTill } from '../../sandbox/testTill.ts';
import { type JsonRecord, numberOf, parseRecord, recordsOf } from '../../src/rules/values.ts';
import { added, figuresOf, linesOf, paidWith, type StoredBill, storedBills } from '../support/shopBooks.ts';

const NOW = Date.parse('2026-12-30T21:00:00+05:30');
const MONTH = { fromDate: '2026-12-01', toDate: '2026-12-30', page: 1, pageSize: 10_000 };
const IN = 1;

let cloud: Sandbox;
let till: TestTill;
let bills: readonly StoredBill[];
let products: readonly JsonRecord[];

const stored = async (kind: string) =>
  recordsOf(await cloud.steer('GET', `/state?kind=${kind}&businessId=101`)).map(({ id, uuid, fields }) => ({
    id,
    uuid,
    ...parseRecord(fields),
  }));
const report = async (name: string, more: object = {}) =>
  (await till.send('POST', `/v1/Report/${name}`, { ...MONTH, ...more })).body;
const rowsOf = async (name: string, more?: object) => recordsOf((await report(name, more)).data);
const inMonth = ({ day }: { readonly day: string }) => day >= MONTH.fromDate && day <= MONTH.toDate;
/** The date in the shop's time zone. */
const dayOf = (ms: unknown) => new Date(numberOf(ms) + 5.5 * 3_600_000).toISOString().slice(0, 10);

beforeAll(async () => {
  cloud = await startSandbox({ now: () => NOW, seed: 1 });
  till = createTestTill(cloud, 'till-1');
  await till.signIn();
  bills = await storedBills(cloud);
  products = await stored('product');
});
afterAll(() => cloud.stop());

const soldOf = (from: readonly StoredBill[]) =>
  new Set(from.filter(({ isSale }) => isSale).flatMap((bill) => linesOf(bill).map(({ productUUID }) => productUUID)));

test('the reports and the dashboard agree on which products are low or out of stock', async () => {
  const low = products.filter(({ trackStock, stockInHand, lowStockReminder }) =>
    Boolean(trackStock && numberOf(stockInHand) <= numberOf(lowStockReminder)),
  );
  const namesOf = (rows: readonly JsonRecord[], name: string) => rows.map((row) => [row[name], row.quantity]).sort();
  const expected = low.map(({ title, stockInHand }) => [title, stockInHand]).sort();
  const alerts = await rowsOf('StockAlert');
  const card = parseRecord((await till.send('GET', '/v1/Dashboard/StockAlerts')).body.data);
  expect(namesOf(alerts, 'productName')).toEqual(expected);
  expect(namesOf(recordsOf(card.items), 'productTitle')).toEqual(expected);

  const empty = await rowsOf('OutOfStock');
  expect(namesOf(empty, 'productName')).toEqual(expected.filter(([, stock]) => numberOf(stock) <= 0));
  expect(empty).toHaveLength(numberOf(card.outOfStockTotal));
  expect(alerts.filter(({ description }) => description === 'Out of Stock')).toHaveLength(empty.length);

  const [first] = empty;
  const sales = bills.filter((bill) => bill.isSale && linesOf(bill).some(({ itemName }) => itemName === first?.productName));
  const [lastDay] = sales.map(({ day }) => day).sort((a, b) => (a < b ? 1 : -1));
  expect(dayOf(Date.parse(`${first?.lastSoldDate}Z`))).toBe(lastDay);
});

test('the out-of-stock report can be searched by name, code and category', async () => {
  const all = await rowsOf('OutOfStock');
  const categories = await stored('category');
  const dairy = categories.find(({ name }: JsonRecord) => name === 'Dairy');
  expect(await rowsOf('OutOfStock', { title: 'EGGS' })).toEqual(
    all.filter(({ productName }) => /eggs/i.test(String(productName))),
  );
  expect(await rowsOf('OutOfStock', { title: 'fv-11' })).toEqual(all.filter(({ skuCode }) => skuCode === 'FV-11'));
  expect(await rowsOf('OutOfStock', { categoryId: dairy?.id })).toEqual(all.filter(({ category }) => category === 'Dairy'));
  expect(await rowsOf('OutOfStock', { title: 'nothing of that name' })).toEqual([]);
});

test('the stock history has every movement of the month, as on the product’s own page', async () => {
  const moves = (await stored('stockMove')).map((move: JsonRecord) => ({ ...move, day: dayOf(move.movedAt) })).filter(inMonth);
  const rows = await rowsOf('StockHistory');
  expect(rows).toHaveLength(moves.length);
  const total = (of: readonly JsonRecord[], isIn: (row: JsonRecord) => boolean) =>
    added(of.map((row) => (isIn(row) ? 1 : -1) * numberOf(row.quantity)));
  const inAndOut = total(rows, ({ type }) => type === 'Add Stock');
  expect(inAndOut).toBe(total(moves, ({ type }) => type === IN));
  expect(new Set(rows.map(({ type }) => type))).toEqual(new Set(['Add Stock', 'Reduce Stock']));

  const [{ productName } = {}] = rows;
  const productId = products.find(({ title }) => title === productName)?.id;
  const ownPage = (await rowsOf('StockTimeline', { productId })).filter(({ orderNumber }) => orderNumber === null);
  const short = ({ type, quantity, reason, createdBy, createdDate }: JsonRecord) => ({
    type,
    quantity,
    reason,
    createdBy,
    createdDate,
  });
  expect(ownPage.map(short)).toEqual(rows.filter((row) => row.productName === productName).map(short));
});

test('the report of unsold products lists those that are on no bill of the period', async () => {
  const [ofMonth, ever] = [soldOf(bills.filter(inMonth)), soldOf(bills)];
  const unsold = products.filter(({ uuid }) => !ofMonth.has(uuid));
  const rows = await rowsOf('ZeroSalesProducts');
  expect(rows.map(({ productName }) => productName).sort()).toEqual(unsold.map(({ title }) => title).sort());
  const sold = await rowsOf('SalesByItem');
  expect(sold.filter(({ productName }) => rows.some((row) => row.productName === productName))).toEqual([]);
  for (const { productName, lastSoldDate, daysSinceLastSale } of rows) {
    const uuid = products.find(({ title }) => title === productName)?.uuid;
    expect(lastSoldDate === null).toBe(!ever.has(uuid));
    if (lastSoldDate !== null)
      expect(dayOf(NOW - numberOf(daysSinceLastSale) * 86_400_000)).toBe(String(lastSoldDate).slice(0, 10));
  }
});

test('the reorder list suggests enough for the days that the owner chose', async () => {
  const days = { leadDays: 3, coverDays: 20, safetyDays: 4, windowDays: 56 };
  const usual = parseRecord((await till.send('GET', '/v1/Insights/Reorder')).body.data);
  const own = parseRecord((await till.send('POST', '/v1/Insights/Reorder/settings', days)).body.data);
  expect(usual.settings).toEqual({ leadDays: 2, coverDays: 7, safetyDays: 2, windowDays: 28 });
  expect(parseRecord((await till.send('GET', '/v1/Insights/Reorder')).body.data).settings).toEqual(days);
  const recent = bills.filter(({ day }) => day > '2026-11-04');
  const items = recordsOf(own.items);
  const low = items.filter(({ reason }) => reason === 'lowStock');
  expect(low.length).toBeGreaterThan(0);
  expect(items.length).toBeGreaterThan(recordsOf(usual.items).length);
  for (const { title, stock, suggestQty, avgPerDay } of low) {
    const lines = recent.flatMap((bill) => linesOf(bill).map((line) => ({ line, sign: bill.isSale ? 1 : -1 })));
    const sold = added(lines.map(({ line, sign }) => (line.itemName === title ? sign * numberOf(line.quantity) : 0)));
    expect(avgPerDay).toBeCloseTo(sold / 56, 2);
    const missing = (sold / 56) * 27 - numberOf(stock);
    expect(numberOf(suggestQty)).toBeGreaterThanOrEqual(missing - 0.001);
    expect(numberOf(suggestQty)).toBeLessThan(missing + 1);
  }
  const refused = (await till.send('POST', '/v1/Insights/Reorder/settings', { ...days, windowDays: 30 })).body;
  expect(refused).toMatchObject({ reason: 'invalidInput' });
});

test('each employee’s days add up to his totals, and these match the other reports', async () => {
  const reply = parseRecord((await report('StaffDetailed')).data);
  const month = bills.filter(inMonth);
  const all = figuresOf(month);
  const employees = recordsOf(reply.employees);
  const totals = parseRecord(reply.totals);
  expect(totals).toMatchObject({
    bills: all.orderCount,
    gross: all.grossSales,
    net: added([all.netSales, -all.refund]),
    refundAmount: all.refund,
    refundCount: month.filter(({ isSale }) => !isSale).length,
  });
  const total = (rows: readonly JsonRecord[], field: string) => added(rows.map((row) => numberOf(row[field])));
  for (const field of ['bills', 'items', 'gross', 'discount', 'tax', 'net', 'refundCount', 'refundAmount']) {
    for (const { days, totals: own } of employees)
      expect(total(recordsOf(days), field)).toBe(added([numberOf(parseRecord(own)[field])]));
    expect(
      total(
        employees.map((employee) => parseRecord(employee.totals)),
        field,
      ),
    ).toBe(added([numberOf(totals[field])]));
  }
  for (const { id } of recordsOf(reply.paymentTypes)) {
    const paid = added(month.map((bill) => (bill.isSale ? 1 : -1) * paidWith(bill, numberOf(id))));
    expect(parseRecord(totals.payments)[String(id)]).toBe(paid);
  }
  const short = (await rowsOf('SalesByEmployee')).map(({ employeeName, transactionCount, netSale }) => [
    employeeName,
    transactionCount,
    netSale,
  ]);
  expect(short).toEqual(
    employees.map(({ employeeName, totals: own }) => [employeeName, parseRecord(own).bills, parseRecord(own).net]),
  );
  expect((await report('StaffDetailed', { fromDate: '2026-09-29' })).reason).toBe('invalidInput');

  const { content } = await report('StaffDetailed/Download', { exportType: 2 });
  const [heads = [], ...lines] = await readSheet(Buffer.from(String(content), 'base64'));
  const inFile = (head: string) => added(lines.map((line) => numberOf(line[heads.indexOf(head)])));
  expect([inFile('Bills'), inFile('Net')]).toEqual([totals.bills, totals.net]);
});
