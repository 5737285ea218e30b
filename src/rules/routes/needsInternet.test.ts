import { expect, test } from 'vitest';
import { needsInternetFor, offlineTextOf } from './needsInternet.ts';
import { RouterText, routerTextKeyOf } from './routerTexts.ts';

test.each([
  ['POST', '/v3/Product/Create', 'catalog', RouterText.NEEDS_INTERNET_WRITE],
  ['get', '/v1/OnlineOrders/settings/?a=1', 'onlineOrder', RouterText.NEEDS_INTERNET],
  ['post', '/v1/OnlineOrders/settings', 'settings', RouterText.NEEDS_INTERNET_WRITE],
  ['POST', '/v1/Business/Switch', 'auth', RouterText.NEEDS_INTERNET_SWITCH],
  ['POST', '/v1/Business/Create', 'auth', RouterText.NEEDS_INTERNET_ADD_BUSINESS],
  ['POST', '/v1/account/Register/verify', 'signUp', RouterText.NEEDS_INTERNET_SIGN_IN],
  ['POST', '/v1/Report/SalesByItem', 'reports', RouterText.NEEDS_INTERNET_REPORTS],
  ['POST', '/v1/Report/SalesByItem/Download', 'reports', RouterText.NEEDS_INTERNET],
  ['POST', '/v1/Report/StockTimeline', 'stock', RouterText.NEEDS_INTERNET_REPORTS],
  ['PUT', '/v1/Manage/ChangePassword', 'profile', RouterText.NEEDS_INTERNET],
  ['PUT', '/v3/Manage/EditReceiptSetting', 'settings', RouterText.NEEDS_INTERNET_WRITE],
  ['GET', '/V1/Role/list', 'roles', RouterText.NEEDS_INTERNET],
  ['GET', '/v3/list/DiningOption', 'lists', RouterText.NEEDS_INTERNET],
  ['POST', '/v3/list/DiningOption', 'other', RouterText.NEEDS_INTERNET],
  ['GET', '/v9/Anything', 'other', RouterText.NEEDS_INTERNET],
])('%s %s has its own message for when the internet is missing', (method, path, module, words) => {
  expect(needsInternetFor(method, path)).toEqual({ module, message: words });
  // The internet connection itself works.
  expect(offlineTextOf(method, path, RouterText.CHECK_CLOCK)).toBe(RouterText.CHECK_CLOCK);
});

test('only our own texts have a translation key', () => {
  expect(routerTextKeyOf('Please sign in.')).toBe('desktop.noSession');
  expect([routerTextKeyOf('Please sign in'), routerTextKeyOf(7)]).toEqual([null, null]);
});
