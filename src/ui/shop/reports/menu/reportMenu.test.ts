import { expect, test } from 'vitest';
import { openReports } from './reportMenu.ts';

test.each<[string, boolean, Record<string, readonly string[]>]>([
  ['ACCESS_REPORT_SALES_BY_EMPLOYEE', true, { sales: ['reportSalesByEmployee', 'reportStaffDetailed'] }],
  ['ACCESS_REPORT_STOCK_OUT_LOW_STOCK_ALERT', true, { stock: ['reportStockAlert', 'reorderList'] }],
  ['ACCESS_REPORT_PROFIT_AND_LOSS', true, { money: ['reportProfitLoss', 'reportLoyalty'] }],
  ['ACCESS_REPORT_PROFIT_AND_LOSS', false, { money: ['reportProfitLoss'] }],
  ['ACCESS_POS', true, {}],
])('a user with the right %s alone sees only its reports, with loyalty points in use: %s', (code, givesPoints, shown) => {
  const groups = openReports((asked) => asked === code, givesPoints);
  expect(Object.fromEntries(groups.map(({ id, reports }) => [id, reports.map(({ screen }) => screen)]))).toEqual(shown);
});
