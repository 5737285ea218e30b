import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { roundMoney } from '../../../src/rules/rounding.ts';
import { type JsonRecord, numberOf, recordOf, recordsOf } from '../../../src/rules/values.ts';
import { type Sandbox, startSandbox } from '../../startSandbox.ts';
import { createTestTill, type TestTill } from '../../testTill.ts';
import { sum } from '../../values.ts';

const NOW = Date.parse('2026-12-30T18:20:00+05:30');
const TODAY = { fromDate: '2026-12-30', toDate: '2026-12-30' };
const MONTH = { fromDate: '2026-12-01', toDate: '2026-12-30', page: 1, pageSize: 10_000 };

let sandbox: Sandbox;
let till: TestTill;

beforeAll(async () => {
  sandbox = await startSandbox({ now: () => NOW, seed: 1 });
  till = createTestTill(sandbox, 'till-1');
  await till.signIn();
});
afterAll(() => sandbox.stop());

const card = async (path: string) => recordOf((await till.send('GET', path)).body.data);
const report = async (name: string, body: object) => (await till.send('POST', `/v1/Report/${name}`, body)).body;
const total = (rows: unknown, field: string) => roundMoney(sum(recordsOf(rows).map((row) => numberOf(row[field]))), 2);
const figures = (record: unknown) => (name: string) => numberOf(recordOf(record)[name]);

it('the lines of today’s profit-and-loss card add up to the net sales less refunds', async () => {
  const { today } = await card('/v1/Dashboard/Summary');
  const of = figures(today);
  const beforeTax = of('grossSales') - of('discount') + of('charges') - (of('refund') - of('refundTax'));
  const all = beforeTax + of('tax') - of('refundTax') + of('roundOff') + of('inclTaxAdjust');
  expect(roundMoney(all, 2)).toBe(roundMoney(of('netSales') - of('refund'), 2));
  expect(of('totalOrderCount')).toBeGreaterThan(5);
  expect(of('refund')).toBeGreaterThan(0);
  expect(of('profit')).toBeGreaterThan(0);
  expect(of('profit')).toBeLessThan(of('salesExGst'));
});

it('every card and report shows the same net sales', async () => {
  const summary = await card('/v1/Dashboard/Summary');
  const [today, month] = [figures(summary.today), figures(recordOf(summary.monthlyPerformance).currentMonth)];
  const day = figures(recordsOf((await report('DayWiseSales', TODAY)).data)[0]);
  expect(['salesNet', 'totalRefundNet', 'profit', 'totalDiscount'].map(day)).toEqual(
    ['netSales', 'refund', 'profit', 'discount'].map(today),
  );

  const days = await report('DayWiseSales', MONTH);
  const monthNet = roundMoney(month('netSales') - month('refund'), 2);
  expect(recordsOf(days.data)).toHaveLength(30);
  expect(total(days.data, 'netSale')).toBe(monthNet);
  expect(roundMoney(numberOf(days.onlineTotal) + numberOf(days.counterTotal), 2)).toBe(monthNet);
  expect(total((await report('SalesByPaymentType', MONTH)).data, 'netSale')).toBe(monthNet);

  const payments = await card('/v1/Dashboard/PaymentBreakdown');
  expect(payments).toMatchObject({ period: { label: 'Dec 2026' }, labels: expect.arrayContaining(['Cash', 'UPI', 'Credit']) });
  const series = await card('/v1/Dashboard/SalesSummary');
  expect(series.seriesLabel).toEqual(['Jul 2026', 'Aug 2026', 'Sep 2026', 'Oct 2026', 'Nov 2026', 'Dec 2026']);
  expect((series.netSalesValue as number[]).at(-1)).toBe(monthNet);

  const hours = (await till.send('GET', '/v3/Dashboard/SalesByDateHour?fromDate=2026-12-01&toDate=2026-12-30')).body.data;
  expect(total(hours, 'netSale')).toBe(monthNet);
  expect(total(hours, 'bills')).toBe(month('orderCount'));
});

it('the reports by item, category, employee and hour add up to the same sales', async () => {
  const [items, categories, employees, hours] = await Promise.all(
    ['SalesByItem', 'SalesByCategory', 'SalesByEmployee', 'HourlySales'].map(async (name) => (await report(name, MONTH)).data),
  );
  for (const field of ['netQty', 'totalGrossSale', 'totalDiscount', 'netSale', 'netSalesExGst', 'netCost']) {
    expect(total(categories, field)).toBe(total(items, field));
  }
  for (const field of ['transactionCount', 'itemsSold', 'netSale']) expect(total(hours, field)).toBe(total(employees, field));
  expect(total(items, 'netQty')).toBe(total(employees, 'itemsSold'));
  expect(total(hours, 'netSale')).toBe(total((await report('DayWiseSales', MONTH)).data, 'netSale'));
});

it('the dashboard shows stock alerts, recent orders, top products and a daily summary', async () => {
  const alerts = await card('/v1/Dashboard/StockAlerts');
  expect(alerts.outOfStockTotal).toBe(3);
  expect(recordsOf(alerts.items)[0]).toEqual({ productTitle: 'Farm eggs, six', quantity: -3, skuCode: null, category: 'Dairy' });
  const orders = recordsOf((await card('/v1/Dashboard/RecentOrders')).orders);
  expect(orders[0]).toMatchObject({ orderedDate: expect.stringMatching(/^\d\d:\d\d:\d\d$/), status: 'Success' });
  const best = await card('/v1/Dashboard/TopProducts');
  expect(best.seriesLabel).toHaveLength(5);
  const summary = await card('/v1/Insights/DailySummary?lang=en');
  expect(summary).toMatchObject({ state: 'ready', dateLocal: '29-Dec-2026' });
  expect(recordsOf(summary.lines).map(({ icon }) => icon)).toEqual(
    expect.arrayContaining(['sales', 'star', 'clock', 'stock', 'dues']),
  );
});

describe('access to reports', () => {
  it('lets the owner read the figures of another business, or of all of them', async () => {
    const kiosk = await report('DayWiseSales', { ...MONTH, businessIds: [102] });
    const all = await report('DayWiseSales', { ...MONTH, businessIds: 'all' });
    const [here, there, both] = [...recordsOf(all.byBusiness), recordOf(all.byBusinessTotal)].map((row) => numberOf(row.netSale));
    expect(there).toBe(roundMoney(sum(recordsOf(kiosk.data).map((row) => numberOf(row.netSale))), 3));
    expect(both).toBe(roundMoney(here! + there!, 3));
    const days = new Set(recordsOf(all.data).map((row: JsonRecord) => row.businessCount ?? row.businessName));
    expect(days).toEqual(new Set([2, 'Banyan Corner Grocery & Café']));
  });

  it('is refused to a junior cashier, and leaves out the costs for a senior one', async () => {
    await till.signIn('meena@banyan.example');
    expect((await till.send('GET', '/v1/Dashboard/Summary')).body).toMatchObject({ accessCode: 'ACCESS_DASHBOARD_BACK_OFFICE' });
    await till.signIn('ravi@banyan.example');
    expect(recordsOf((await report('DayWiseSales', TODAY)).data)[0]).not.toHaveProperty('netCost');
  });
});
