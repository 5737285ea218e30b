import { expect, it } from 'vitest';
import { matchRoute } from '../../routes/matchRoute.ts';
import { ROUTES } from '../../routes/routeTable.ts';
import { holdsAny } from '../../session/permissions.ts';
import { dayKeyMs, matchReportRule, REPORT_RULES } from './reportRules.ts';

it('every report rule has its route in the route table', () => {
  for (const { method, pattern, strip } of REPORT_RULES) {
    const route = matchRoute(ROUTES, method, pattern)?.entry;
    expect(route, pattern).toMatchObject({ pattern, ...(strip && { kind: 'cache' }) });
  }
});

it.each([
  ['POST', '/v1/report/daywisesales/?from=x', {}],
  ['GET', '/v1/Report/DayWiseSales', null],
  ['POST', '/v1/Report/DayWiseSales/Download/x', null],
  ['GET', '/v3/Audit/Detail/a%20b', { auditId: 'a b' }],
  ['GET', '/v3/Audit/Detail/', null],
  ['GET', '/v3/Audit/Detail/%E0%A4', null],
  ['POST', '/v3/Sales/Order/Create', null],
  [undefined, '/v3/Shift/list', null],
])('the request %s %s finds its report rule, if there is one', (method, url, params) => {
  expect(matchReportRule(method, url)?.params ?? null).toEqual(params);
});

it('each permission opens the reports that the server would open', () => {
  const opened = (...permissions: string[]) =>
    REPORT_RULES.filter((rule) => holdsAny({ permissions, roleId: 2 }, rule.permission)).map((rule) => rule.pattern);

  const isPair = (pattern: string) => /^\/v1\/Report\/\w+(\/Download)?$/.test(pattern) && !pattern.endsWith('/StockTimeline');
  const pairs = REPORT_RULES.map((rule) => rule.pattern).filter(isPair);
  expect(pairs).toHaveLength(42);
  expect(opened('ACCESS_REPORT_VIEW')).toEqual(pairs);

  const atTheCounter = ['/v1/Report/SalesByPaymentType', '/v1/Report/FastSellingProducts'];
  expect(opened('ACCESS_POS')).toEqual([...atTheCounter, '/v3/Sales/Order/Get/:id']);
  expect(opened('ACCESS_DASHBOARD')).toEqual([]);
  expect(opened('ACCESS_DASHBOARD_BACK_OFFICE').filter((pattern) => !pattern.includes('/Dashboard/'))).toEqual(atTheCounter);
  const staff = ['/v1/Report/SalesByEmployee', '/v1/Report/StaffDetailed'].flatMap((view) => [view, `${view}/Download`]);
  expect(opened('access_report_sales_by_employee')).toEqual(staff);
  expect(opened('ACCESS_REPORT_STOCK_HISTORY')).toEqual([
    '/v1/Report/StockHistory',
    '/v1/Report/StockHistory/Download',
    '/v1/Report/StockTimeline',
  ]);
});

it.each([
  [' 2024-03-05 10:00:00', Date.UTC(2024, 2, 5)],
  ['2024-13-01', Date.UTC(2025, 0, 1)],
  ['05-03-2024', null],
  ['', null],
  [undefined, null],
])('reads the day of "%s"', (key, ms) => {
  expect(dayKeyMs(key)).toBe(ms);
});
