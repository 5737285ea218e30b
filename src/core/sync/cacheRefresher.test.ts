import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { openUploadingTill, type UploadingTill } from '../../../test/support/uploadingTill.ts';
import { SessionState } from '../../contracts/session.ts';
import type { TransportRequest } from '../../contracts/transport.ts';
import { ROUTES } from '../../rules/routes/routeTable.ts';
import { cacheKeyOf } from '../routes/replyCache.ts';
import { createRouter } from '../routes/router.ts';
import { createCacheRefresher, PREFETCH_ROUTES, parseCacheKey } from './cacheRefresher.ts';
import { createServerBackoff, type ServerBackoff } from './serverBackoff.ts';

const BILLS = '/v3/Sales/Order/listPM';

let till: UploadingTill;
let backoff: ServerBackoff;
let sent: TransportRequest[];
let lost: string[];

beforeAll(async () => {
  till = await openUploadingTill();
});
afterAll(() => till.close());
beforeEach(async () => {
  backoff = createServerBackoff({ clock: till.shop.time.clock });
  [sent, lost] = [[], []];
  till.shop.repositories.cache.clear();
  await till.cloud.steer('DELETE', '/faults');
});

/** `onSend` runs before each request goes out. */
const refresh = (prefetch: boolean, onSend: () => unknown = () => {}) =>
  createCacheRefresher({
    driver: till.shop.database.driver,
    cache: till.shop.repositories.cache,
    transport: {
      async send(request) {
        sent.push(request);
        onSend();
        return till.transport.send(request);
      },
    },
    routeTable: ROUTES,
    getSession: () => till.session,
    clock: till.shop.time.clock,
    backoff,
    onSessionLost: (reason) => lost.push(reason),
  }).refresh({ prefetch });

const businessId = () => till.session?.businessId ?? 0;
/** Pages of the receipts list as they were read long ago, the newest last. */
function storePages(count: number): void {
  for (let page = 1; page <= count; page += 1) {
    till.shop.repositories.cache.put(cacheKeyOf(businessId(), 'POST', BILLS, null, { page, pageSize: 20 }), 'old', page);
  }
}
const pagesAsked = () => sent.flatMap(({ body }) => (body as { page?: number } | undefined)?.page ?? []);

it.each([
  ['POST', '/v3/Sales/Order/listPM', { status: 1 }, { page: 2, title: 'a|b' }],
  ['GET', '/v1/Role/list', { title: '{"x":1}|[2]', all: null }, undefined],
  ['GET', '/v1/list/Unit', undefined, undefined],
])('parses the cache key of %s %s back into its request', (method, path, query, body) => {
  const key = cacheKeyOf(101, method, path, query, body);
  const expected = { businessId: 101, method, path: path.toLowerCase(), ...(query && { query }), ...(body && { body }) };
  expect(parseCacheKey(key)).toEqual(expected);
});

it.each(['', 'x|GET /a||', '101|GET/a||', '101|GET /a', '101|GET /a|', '101|GET /a|[1]|', '101|GET /a|{|', null])(
  'finds no request in the key %o',
  (key) => {
    expect(parseCacheKey(key)).toBeNull();
  },
);

it('makes setup screens that nobody has opened yet work offline', async () => {
  expect(await refresh(true)).toEqual({ refreshed: 9, refused: 0, stopped: false });
  const router = createRouter({
    handlers: {},
    cache: till.shop.repositories.cache,
    session: () => till.session,
    clock: till.shop.time.clock,
    isOnline: () => false,
  });
  for (const url of PREFETCH_ROUTES) {
    expect(await router.handle({ method: 'GET', url }), url).toMatchObject({
      ok: true,
      meta: { stale: true },
      data: { code: '0' },
    });
  }
});

it('brings the newest thirty replies of this business up to date, the setup screens first', async () => {
  const { cache } = till.shop.repositories;
  storePages(40);
  cache.put(cacheKeyOf(1011, 'GET', '/v1/list/Unit'), 'old', 99);
  cache.put(cacheKeyOf(businessId(), 'GET', '/v3/Product/list'), 'local by now', 99);
  cache.put(cacheKeyOf(businessId(), 'GET', '/v1/list/Unit'), 'old', 99);
  expect(await refresh(true)).toMatchObject({ refreshed: 30 });
  expect(sent.slice(0, 9).map(({ path }) => path)).toEqual(PREFETCH_ROUTES);
  expect(pagesAsked()).toEqual(Array.from({ length: 21 }, (_, index) => 40 - index));

  sent = [];
  expect(await refresh(false)).toMatchObject({ refreshed: 30 });
  const page = cache.get(cacheKeyOf(businessId(), 'POST', BILLS, null, { page: 40, pageSize: 20 }));
  expect(page).toMatchObject({ at: till.shop.time.clock.now(), reply: { code: '0', data: [] } });
});

it('keeps a newer reply that a screen has read during the refresh', async () => {
  const { cache } = till.shop.repositories;
  const settings = cacheKeyOf(businessId(), 'GET', '/v1/Business/Setting');
  const afterChange = till.shop.time.clock.now() + 1;
  const readAnew = () => sent.length === 1 && cache.put(settings, 'new', afterChange); // they are asked for first
  expect(await refresh(true, readAnew)).toMatchObject({ stopped: false });
  expect(cache.get(settings)).toMatchObject({ reply: 'new' });
});

it.each([
  ['a refusal', { kind: 'code', code: 403, http: 403 }, { refreshed: 1, refused: 1, stopped: false }, false],
  ['a busy server', { kind: 'code', code: 1013, http: 503 }, { refreshed: 0, refused: 0, stopped: true }, true],
  ['a broken line', { kind: 'reset' }, { refreshed: 0, refused: 0, stopped: true }, true],
])('keeps the old reply when the refresh meets %s', async (_, deed, expected, waits) => {
  storePages(2);
  await till.fault({ path: BILLS }, deed);
  expect(await refresh(false)).toEqual(expected);
  expect(backoff.isActive()).toBe(waits);
  const newest = cacheKeyOf(businessId(), 'POST', BILLS, null, { page: 2, pageSize: 20 });
  expect(till.shop.repositories.cache.get(newest)).toMatchObject({ reply: 'old' });
  if (waits) expect(await refresh(false)).toMatchObject({ skipped: 'backoff' });
});

it('stops when the session changes, and reports only its own session as lost', async () => {
  storePages(3);
  const session = till.session!;
  till.session = { ...session, state: SessionState.Reauth };
  expect(await refresh(true)).toMatchObject({ skipped: 'noSession' });
  till.session = session;
  expect(
    await refresh(false, () => {
      till.session = { ...session, businessId: 102 };
    }),
  ).toEqual({ refreshed: 1, refused: 0, stopped: true });

  const ended = { kind: 'code', code: 1012, http: 401 };
  till.session = session;
  await till.fault({ path: BILLS }, ended, { times: 2 });
  await refresh(false, () => {
    till.session = { ...session, businessId: 102 };
  });
  expect(lost).toEqual([]);
  till.session = session;
  expect(await refresh(false)).toMatchObject({ stopped: true });
  expect(lost).toEqual(['LOGGED_IN_ELSEWHERE']);
});
