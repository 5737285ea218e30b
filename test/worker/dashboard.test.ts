// The dashboard's figures with all real parts except the window: its desk, the page's calls, the data worker, and the cloud with half a
// year of trade. The tests compute each figure again from the lines and payments of the stored bills.

import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoUuid } from '../../sandbox/testTill.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';
import { RpcType } from '../../src/core/rpc.ts';
import { addDaysToKey } from '../../src/rules/dateKeys.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../src/rules/values.ts';
import { buildBusyGrid } from '../../src/ui/shop/reports/dashboard/busyHours/busyGrid.ts';
import { createDailySummaryDesk } from '../../src/ui/shop/reports/dashboard/dailySummary/dailySummaryDesk.ts';
import { createDashboardDesk, type DashboardView } from '../../src/ui/shop/reports/dashboard/dashboardDesk.ts';
import { workedOutAt } from '../../src/ui/shop/reports/dashboard/figures/comparison.ts';
import { todayPnl } from '../../src/ui/shop/reports/dashboard/figures/todayPnl.ts';
import { fastTime } from '../support/fastTime.ts';
import { openPageShop } from '../support/pageShop.ts';
import { added, CASH, CREDIT, figuresOf, POINTS, paidWith, type StoredBill, storedBills } from '../support/shopBooks.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const EVENING = Date.parse('2026-12-30T18:00:00+05:30');
const GROCERY = 101;

let till: WorkerTill;
let bills: readonly StoredBill[];

async function save(url: string, data: JsonRecord): Promise<JsonRecord> {
  const reply = await till.ask('POST', url, data);
  if (!reply.ok || !isRecord(reply.data) || reply.data.code !== '0') throw new Error(`${url}: ${JSON.stringify(reply)}`);
  return reply.data;
}

/** Sells with a discount, on credit and in points, and refunds a part of one bill. */
async function sellSome(): Promise<void> {
  const customerUuid = demoUuid('customer', 'manyPoints');
  await till.until(async () => {
    const reply = await till.ask('GET', '/v3/Customer/list');
    return reply.ok && isRecord(reply.data) && recordsOf(reply.data.data).some(({ uuid }) => uuid === customerUuid);
  });
  const sell = async (bill: JsonRecord) => {
    await save('/v3/Sales/Order/Create', bill);
    return bill;
  };
  await sell(till.bill([['milk', 3]], { orderDiscount: { type: 'percentage', value: 7 } }));
  await sell(
    till.bill([['sonaMasoori', 1]], { customerUuid, paid: [{ paymentTypeId: CREDIT, amount: 200 }, { paymentTypeId: CASH }] }),
  );
  const withPoints = { customerUuid, paid: [{ paymentTypeId: POINTS, amount: 60 }, { paymentTypeId: CASH }] };
  await sell(till.bill([['sonaMasoori', 1]], withPoints));
  const returned = await sell(till.bill([['sonaMasoori', 2]], withPoints));
  const items = [{ orderItemUUID: recordsOf(returned.listOrderItems)[0]?.uuid, refundQuantity: 1 }];
  await save('/v3/Sales/Order/Refund', { uuid: randomUUID(), originalOrderUUID: returned.uuid, reason: 'Torn bag', items });
  await till.uploaded();
}

const on = (isMeant: (bill: StoredBill) => boolean) => figuresOf(bills.filter(isMeant));

function openShop() {
  const page = openPageShop({
    answer: async (req) => (await till.call(RpcType.Request, { req, confirmed: false })) as RouterReply,
    settings: { 'GENERAL.TIMEZONENAME': 'Asia/Kolkata' },
  });
  page.time.setWall(till.clock.now());
  return page;
}

async function openDashboard() {
  const { shop } = openShop();
  const life = { onActivity: () => () => undefined, onReturn: () => () => undefined };
  const desk = createDashboardDesk({ ...shop, life }, { businessId: GROCERY, mayAnalyse: true });
  desk.open();
  await till.until(() => Object.values(desk.view()).every(({ state }) => state !== 'loading'));
  return desk.view();
}

function dataOf<Card extends keyof DashboardView>(view: DashboardView, card: Card) {
  const shown: DashboardView[Card] = view[card];
  if (shown.state !== 'ready') throw new Error(`${card}: ${shown.state}`);
  return shown.data as Extract<DashboardView[Card], { state: 'ready' }>['data'];
}

beforeAll(async () => {
  till = await openWorkerTill({ sandbox: { seed: 1 }, time: fastTime(20, EVENING) });
  await till.signIn();
  await sellSome();
  bills = await storedBills(till.cloud);
}, 60_000);
afterAll(() => till.close());

test('the dashboard’s figures of each period match the bills', async () => {
  const view = await openDashboard();
  const summary = dataOf(view, 'summary');
  const today = on(({ day }) => day === '2026-12-30');
  const { orderCount, points, credit, ...amounts } = today;
  expect(Math.min(...Object.values(today)), 'the day has some of everything').toBeGreaterThan(0);
  expect(summary.today).toMatchObject({ ...amounts, totalOrderCount: orderCount, loyaltyRedeemed: points, credit });

  const short = ({ grossSales, netSales, refund, profit }: typeof today) => ({ grossSales, netSales, refund, profit });
  expect(summary.yesterday).toEqual(short(on(({ day }) => day === '2026-12-29')));
  const { currentMonth, lastMonth } = summary;
  for (const [told, month] of [
    [currentMonth, '2026-12'],
    [lastMonth, '2026-11'],
  ] as const) {
    const counted = on(({ day }) => day.startsWith(month));
    expect(told).toEqual({ ...short(counted), orderCount: counted.orderCount });
  }
});

test('today’s profit and loss adds up line by line to what was paid', async () => {
  const today = dataOf(await openDashboard(), 'summary').today;
  const { rows } = todayPnl(today, 2);
  let sum = 0;
  const totals: [string, number, number][] = [];
  for (const { key, sign, amount } of rows.slice(0, rows.findIndex(({ key }) => key === 'dashboard.pnlTotal') + 1)) {
    if (sign === '=') totals.push([key, amount, added([sum])]);
    else sum += sign === '−' ? -amount : amount;
  }
  const { netSales, refund } = on(({ day }) => day === '2026-12-30');
  expect(totals).toEqual(totals.map(([key, amount]) => [key, amount, amount]));
  expect(totals.at(-1)?.[1]).toBe(added([netSales, -refund]));
  expect(rows.map(({ key }) => key)).toEqual(expect.arrayContaining(['dashboard.discounts', 'billing.roundOff']));
});

test('the dashboard’s months, payment types and busy hours match the bills, too', async () => {
  const view = await openDashboard();
  const ofMonth = (month: string) => bills.filter(({ day }) => day.startsWith(month));
  const net = (some: readonly StoredBill[]) => added([figuresOf(some).netSales, -figuresOf(some).refund]);

  const series = dataOf(view, 'months');
  const months = ['07', '08', '09', '10', '11', '12'].map((month) => net(ofMonth(`2026-${month}`)));
  expect(series?.months.map(({ sales }) => sales)).toEqual(months);
  expect(series?.totalSales).toBe(added(months));

  const { shares } = dataOf(view, 'payments');
  const inCash = ofMonth('2026-12').map((bill) => (bill.isSale ? 1 : -1) * paidWith(bill, CASH));
  expect(shares.find(({ paymentTypeName }) => paymentTypeName === 'Cash')?.amount).toBe(added(inCash));
  expect(added(shares.map(({ amount }) => amount))).toBe(months.at(-1));

  const { shop } = openShop();
  const first = addDaysToKey('2026-12-30', -27);
  const { cells, total, totalBills, peak } = buildBusyGrid(await shop.calls.dashboard.getSalesByDateHour(first, '2026-12-30'), 2);
  const window = bills.filter(({ day }) => day >= first);
  expect([total, totalBills]).toEqual([net(window), figuresOf(window).orderCount]);
  const atPeak = window.filter(({ at }) => (at.getUTCDay() || 7) === peak?.day && at.getUTCHours() === peak?.hour);
  expect([peak?.net, peak?.bills]).toEqual([net(atPeak), figuresOf(atPeak).orderCount]);
  expect(cells).toHaveLength(168);

  const due = dataOf(view, 'toCollect');
  expect(due.rows.map(({ customer, status }) => [customer.displayName, status.state, status.amount])).toEqual([
    ['Prakash Iyer', 'overdue', 1265.5],
    ['Anjali Menon', 'today', 740],
  ]);
});

test('without a network, the dashboard keeps the last figures and tells when they were read', async () => {
  const askedAt = till.clock.now();
  const before = await openDashboard();
  const { shop, time } = openShop();
  const open = async () => {
    const desk = createDailySummaryDesk({ ...shop, isOnline: () => true }, GROCERY);
    const end = desk.readFor({ lang: 'en', mayView: true });
    await time.advance(50);
    await till.until(() => !desk.view().loading);
    end();
    return desk.view();
  };
  const savedAt = shop.clock.now() + 50;
  expect(await open()).toMatchObject({ failed: null, reply: { state: 'ready', dateLocal: '29-Dec-2026' } });

  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  const after = await openDashboard();
  expect([after.months, after.bills]).toEqual([before.months, before.bills]);
  const [last, kept] = [dataOf(before, 'summary'), dataOf(after, 'summary')];
  expect({ ...kept, keptAt: 0, record: last.record }).toEqual(last);
  expect(workedOutAt({ ...kept, yesterdaySameTime: null }), 'an old server doesn’t tell').toBeGreaterThanOrEqual(askedAt);
  expect(await open()).toMatchObject({ reply: null, failed: 'offline', stored: { savedAtMs: savedAt } });
});
