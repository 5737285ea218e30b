import { expect, test } from 'vitest';
import { readProfitSummary } from '../../../../rules/shop/reports/profitView.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { ReportScope } from '../frame/reportDesk.ts';
import { createLoyaltyCostDesk } from './loyaltyCostDesk.ts';
import { loadLoyaltyReport, readLoyaltyReport } from './loyaltyReport.ts';

const DECEMBER: ReportScope = { fromDate: '2026-12-01', toDate: '2026-12-30', businessIds: undefined };
const { fromDate, toDate } = DECEMBER;

function open() {
  const asked: { days: object; answer: PromiseWithResolvers<JsonRecord> }[] = [];
  const logged: string[] = [];
  const fetchLoyaltyReport = (days: object) => {
    const answer = Promise.withResolvers<JsonRecord>();
    asked.push({ days, answer });
    return answer.promise;
  };
  const desk = createLoyaltyCostDesk({ reports: { fetchLoyaltyReport }, log: (line) => logged.push(line) });
  return { desk, asked, logged, reports: { fetchLoyaltyReport } };
}

test.each<[string, JsonRecord | null, ReportScope | null, number]>([
  ['of this shop', { netProfit: 300 }, DECEMBER, 1],
  ['of another shop', { netProfit: 300 }, { ...DECEMBER, businessIds: [12] }, 0],
  ['of all shops', { netProfit: 300 }, { ...DECEMBER, businessIds: 'all' }, 0],
  ['that tells its points', { netProfit: 300, loyaltyRedeemed: 0 }, DECEMBER, 0],
  ['without days', { netProfit: 300 }, { ...DECEMBER, fromDate: null }, 0],
  ['that isn’t there', null, DECEMBER, 0],
])('whether the cost of points is requested depends on the overview: one %s', (_which, overview, scope, times) => {
  const { desk, asked } = open();
  void desk.follow(overview && readProfitSummary(overview), scope);
  expect(asked.map(({ days }) => days)).toEqual(Array(times).fill({ fromDate, toDate }));
});

test('the cost of points belongs to the newest overview, and is 0 when it fails to load', async () => {
  const { desk, asked, logged } = open();
  const first = desk.follow(readProfitSummary({ netProfit: 300 }), DECEMBER);
  const second = desk.follow(readProfitSummary({ netProfit: 400 }), DECEMBER);
  asked[1]?.answer.resolve({ data: { loyaltyRedeemedCost: 50 } });
  await second;
  asked[0]?.answer.resolve({ data: { loyaltyRedeemedCost: 70 } });
  await first;
  expect(desk.view()).toEqual({ cost: 50 });
  const third = desk.follow(readProfitSummary({ netProfit: 500 }), DECEMBER);
  asked[2]?.answer.reject(new Error('offline'));
  await third;
  expect([desk.view(), logged]).toEqual([{ cost: 0 }, ['reports.noLoyaltyCost']]);
});

test('the request for the loyalty report has the chosen days and nothing else', async () => {
  const { asked, reports } = open();
  const load = loadLoyaltyReport(reports);
  const answer = load({ page: 1, pageSize: 10_000, fromDate, toDate: null });
  asked[0]?.answer.resolve({ code: '0', data: { issued: 10.456, returned: 7, isEmpty: false } });
  void load({ fromDate: null, toDate: null });
  expect(asked.map(({ days }) => days)).toEqual([{ fromDate }, {}]);
  expect(readLoyaltyReport(await answer).points).toEqual({ issued: 10.46, redeemed: 0, returned: 0, outstanding: 0, cost: 0 });
  expect([readLoyaltyReport({ data: { issued: 5, isEmpty: true } }).points, readLoyaltyReport({}).points]).toEqual([null, null]);
});
