import { expect, test } from 'vitest';
import { matchRoute, pathOf, queryOf } from './matchRoute.ts';
import { countsByKind, kindOf, ROUTES } from './routeTable.ts';

test('the route table has all 216 endpoints, each of them once', () => {
  expect(countsByKind()).toEqual({ local: 25, cache: 36, online: 155, total: 216 });
  expect(new Set(ROUTES.map((route) => `${route.method} ${route.pattern.toLowerCase()}`)).size).toBe(216);
});

test.each([
  ['GET', '/v3/Customer/Get/12?x=1#top', '/v3/Customer/Get/:id', { id: '12' }],
  ['GET', '/v3/Customer/Get/%31%32', '/v3/Customer/Get/:id', { id: '12' }],
  ['get', '/v3/product/LIST/', '/v3/Product/list', {}],
  ['GET', '/v3/Ledger/customer/7', '/v3/Ledger/customer/:customerId/', { customerId: '7' }],
  ['GET', '/v1/OnlineOrders/Count', '/v1/OnlineOrders/Count', {}],
  ['GET', '/v1/OnlineOrders/55', '/v1/OnlineOrders/:id', { id: '55' }],
  ['POST', '/v3/Storefront/TvDisplay?reset=true', '/v3/Storefront/TvDisplay', {}],
])('%s %s goes to %s', (method, url, pattern, params) => {
  const match = matchRoute(ROUTES, method, url);
  expect(match?.entry.pattern).toBe(pattern);
  expect(match?.params).toEqual(params);
});

test.each(['/v3/Product/list//', '/v3/Customer/Get//', '/v3/Customer/Get/%E0%A4%A', '/v3/Sales/Order/Create'])(
  '%s matches nothing and counts as online',
  (url) => {
    expect(matchRoute(ROUTES, 'GET', url)).toBeNull();
    expect(kindOf(ROUTES, 'GET', url)).toBe('online');
  },
);

test('a query string is read like a form, also with broken escapes', () => {
  expect(queryOf('/x?a=1&a=2&b&c=x+y&&d=100%&e=%E2%82%B9&__proto__=1#a=3')).toEqual(
    Object.fromEntries([
      ['a', '2'],
      ['b', ''],
      ['c', 'x y'],
      ['d', '100%'],
      ['e', '₹'],
      ['__proto__', '1'],
    ]),
  );
  expect(queryOf('/x')).toEqual({});
  expect([pathOf(''), pathOf('/'), pathOf('/a/?b')]).toEqual(['', '/', '/a']);
});
