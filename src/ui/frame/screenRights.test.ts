import { expect, test } from 'vitest';
import { mayDo } from '../session/auth/rights.ts';
import { canOpenScreen, itemLookupRights } from './screenRights.ts';

const CASHIER = 2;
const userWith = (codes: readonly string[]) => (code: string) => mayDo(codes, CASHIER, code);

test.each([
  [['ACCESS_SETTING_EDIT'], ['settingsGeneral'], ['employeeList']],
  [['ACCESS_REPORT_VIEW'], ['reports', 'reportHourlySales', 'reportOrderCount'], ['billing', 'reportCollectionsDue']],
  [['ACCESS_REPORT_VIEW', 'ACCESS_CUSTOMER_VIEW'], ['reportCollectionsDue'], ['billing']],
  [['ACCESS_REPORT_SALESBYITEM_BACK_OFFICE'], ['reports', 'reportSalesByItem'], ['reportHourlySales']],
  [['ACCESS_POS'], ['shift', 'shiftList', 'receiptTemplate'], ['refund', 'orderHistory', 'settingsOtherDevices']],
  [['ACCESS_CUSTOMER_VIEW'], ['whatsappOffers', 'customerLedger'], ['creditDue']],
  [[], ['dashboard', 'itemLookup', 'settingsPosDisplay', 'no such screen', 'toString'], ['billing']],
])('the rights %j open their own screens and no others', (codes, opened, refused) => {
  const may = (screen: string) => canOpenScreen(screen, userWith(codes));
  expect(opened.filter((screen) => !may(screen))).toEqual([]);
  expect(refused.filter(may)).toEqual([]);
});

test.each([
  [['ACCESS_POS'], { canOpen: true, canSeeCost: false }],
  [['access_item_lookup_cost '], { canOpen: false, canSeeCost: true }],
  [['ACCESS_ITEM_LOOKUP'], { canOpen: true, canSeeCost: false }],
])('the item lookup allows a user with %j: %j', (codes, rights) => {
  expect(itemLookupRights(codes, userWith(codes))).toEqual(rights);
});
