import { expect, test, vi } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import type { CachedReply, CacheStore } from '../../contracts/entities.ts';
import type { DesktopRequest } from '../../contracts/requests.ts';
import type { Session } from '../../contracts/session.ts';
import { type ApiAnswer, NetworkError, type Transport, type TransportRequest } from '../../contracts/transport.ts';
import { businessError, success } from '../../rules/routes/replies.ts';
import { RouterText, UnknownWriteText } from '../../rules/routes/routerTexts.ts';
import type { Handlers } from './handlerTypes.ts';
import { createRouter, type RouterDeps } from './router.ts';

const asha: Session = {
  userId: 1,
  businessId: 42,
  orgKey: 'org',
  channelDeviceId: 'till-1',
  permissions: ['ACCESS_POS'],
  roleId: 2,
  state: 'active',
};

const answered = (httpStatus: number, raw: unknown): ApiAnswer => ({
  ok: httpStatus === 200 && String((raw as { code?: unknown } | null)?.code) === '0',
  httpStatus,
  code: null,
  message: '',
  details: null,
  raw,
  retryAfterMs: null,
  serverDateMs: null,
  networkError: null,
});
const failed = (networkError: NetworkError, errorCode: string | null = null): ApiAnswer => ({
  ...answered(200, null),
  httpStatus: null,
  networkError,
  errorCode,
});

function till(answers: ApiAnswer[] = [], overrides: Partial<RouterDeps> = {}) {
  const sent: TransportRequest[] = [];
  const stored = new Map<string, CachedReply>();
  const cache: CacheStore = {
    get: (key) => stored.get(key) ?? null,
    put: (key, reply, at) => void stored.set(key, { reply, at }),
  };
  const transport: Transport = {
    send: async (request) => {
      sent.push(request);
      return answers.shift() ?? failed(NetworkError.Offline);
    },
  };
  const time = { now: 1_000_000 };
  const nudge = vi.fn();
  const onSessionLost = vi.fn();
  const router = createRouter({
    transport,
    cache,
    session: asha,
    clock: { now: () => time.now, elapsed: () => time.now },
    nudge,
    onSessionLost,
    ...overrides,
  });
  const ask = (method: string, url: string, data?: unknown) => router.handle({ method, url, data });
  return { ask, router, sent, stored, time, nudge, onSessionLost };
}

test.each(['/v1/../x', '//host/v1/x', '/api/v1/x', 'http://host/v1/x', '/v1\\x', `/v1/${'x'.repeat(2045)}`, '', undefined])(
  'refuses the address %s without sending anything',
  async (url) => {
    const { router, sent } = till([answered(200, { code: '0' })]);
    const reply = await router.handle({ method: 'GET', url } as DesktopRequest);
    expect(reply).toMatchObject({ ok: false, error: { type: 'API_ERROR', code: 'NOT_ALLOWED_OFFLINE' } });
    expect(sent).toEqual([]);
  },
);

test('a request for platform administration is answered without the server', async () => {
  const { ask, sent } = till([], { session: null });
  expect(await ask('GET', '/v1/Admin/Plans/IsAdmin')).toMatchObject({ ok: true, data: { code: '0', data: { isAdmin: false } } });
  expect(await ask('GET', '/v1/Admin/Organizations')).toMatchObject({ error: { reason: 'desktop-not-available', status: 403 } });
  expect(sent).toEqual([]);
});

test('a local write checks the permission, works offline and starts an upload only when something was saved', async () => {
  const handlers: Handlers = {
    shiftCreate: ({ body }) => (body === 'refuse' ? businessError('No') : success()),
    cashCreate: () => {
      throw new Error('broken');
    },
    orderCreate: () => {
      throw Object.assign(new Error('database or disk is full'), { code: 'SQLITE_FULL' });
    },
  };
  const { ask, nudge, sent } = till([], { handlers, isOnline: () => false });
  expect(await ask('POST', '/v3/Shift/Create', 'refuse')).toMatchObject({ ok: true, data: { code: -1 } });
  expect(nudge).toHaveBeenCalledTimes(0);
  expect(await ask('POST', '/v3/Shift/Create')).toMatchObject({ ok: true, data: { code: '0' } });
  expect(nudge).toHaveBeenCalledTimes(1);
  expect(await ask('POST', '/v3/Expense/Create')).toMatchObject({
    error: { code: 'LOCAL_ERROR', message: RouterText.LOCAL_FAILED },
  });
  expect(await ask('POST', '/v3/Sales/Order/Create', {})).toMatchObject({ error: { code: 'DISK_FULL', type: 'BUSINESS_ERROR' } });
  expect(await ask('POST', '/v3/Customer/Create')).toMatchObject({
    error: { type: 'FORBIDDEN', accessCode: 'ACCESS_CUSTOMER_CREATE' },
  });
  expect(sent).toEqual([]);

  const nobody = till([], { handlers, session: null });
  expect(await nobody.ask('POST', '/v3/Shift/Create')).toMatchObject({ error: { message: RouterText.NO_SESSION } });
});

test('a bill paid with points goes to the server; offline, the cashier is asked for another payment', async () => {
  const handlers: Handlers = { orderCreate: () => success() };
  const online = till([answered(200, { code: '0' })], { handlers });
  const bill = { discountLoyalty: 5 };
  await online.ask('POST', '/v3/Sales/Order/Create', bill);
  expect(online.sent[0]?.body).toMatchObject({ discountLoyalty: 5, channelType: 102 });
  const offline = till([], { handlers, isOnline: () => false });
  const justGone = till([failed(NetworkError.Timeout, 'CONNECT_TIMEOUT')], { handlers });
  for (const { ask } of [offline, justGone]) {
    const reply = await ask('POST', '/v3/Sales/Order/Create', bill);
    expect(reply).toMatchObject({ error: { type: 'NEEDS_INTERNET', message: RouterText.NEEDS_INTERNET_LOYALTY } });
  }
  expect(await offline.ask('POST', '/v3/Sales/Order/Create', {})).toMatchObject({ data: { code: '0' } });
});

test('a certificate that is not yet valid is reported as a wrong clock, not as a missing connection', async () => {
  const mistrust = () => 'CERT_NOT_YET_VALID';
  const asked = till([failed(NetworkError.Untrusted, mistrust())], { mistrust });
  const cutOff = till([], { isOnline: () => false, mistrust });
  for (const { ask } of [asked, cutOff]) {
    const reply = await ask('GET', '/v1/Report/Sales');
    expect(reply).toMatchObject({ error: { type: 'NEEDS_INTERNET', message: RouterText.CHECK_CLOCK } });
  }
  expect([asked.sent.length, cutOff.sent.length]).toEqual([1, 0]);
});

test('a read caches the last good reply for each business and serves it while the server is unavailable', async () => {
  const good = { code: '0', data: [1] };
  const { ask, stored } = till([
    answered(200, good),
    failed(NetworkError.Offline),
    answered(503, null),
    answered(200, { code: -1, message: 'No' }),
    answered(403, { code: 7, message: 'Ask Asha', accessCode: 'X' }),
  ]);
  const read = () => ask('GET', '/v3/Employee/list?b=1&a=2');
  expect(await read()).toEqual({ ok: true, data: good, meta: { source: 'network' } });
  expect([...stored.keys()]).toEqual(['42|GET /v3/employee/list|{"a":"2","b":"1"}|']);
  const stale = { ok: true, data: good, meta: { stale: true, cachedAt: 1_000_000, source: 'cache' } };
  expect(await read()).toEqual(stale);
  expect(await read()).toEqual(stale);
  expect(await read()).toMatchObject({ ok: true, data: { code: -1 } });
  expect(await read()).toMatchObject({ error: { type: 'FORBIDDEN', code: '7', message: 'Ask Asha', accessCode: 'X' } });
  expect([...stored.values()][0]?.reply).toBe(good);
});

test('a lost session is reported with its reason, unless the session has been replaced since', async () => {
  let session: Session = asha;
  const { ask, onSessionLost } = till([answered(401, null), answered(200, { code: 1012 }), answered(401, null)], {
    session: () => session,
  });
  expect(await ask('GET', '/v1/Pay/Status/7')).toMatchObject({ error: { type: 'REAUTH_REQUIRED', status: 401 } });
  expect(await ask('GET', '/v1/Pay/Status/7')).toMatchObject({ error: { type: 'REAUTH_REQUIRED' } });
  expect(onSessionLost.mock.calls).toEqual([['401'], ['LOGGED_IN_ELSEWHERE']]);
  const late = ask('GET', '/v1/Pay/Status/7');
  session = { ...asha, businessId: 43 };
  expect(await late).toMatchObject({ error: { type: 'REAUTH_REQUIRED' } });
  expect(onSessionLost).toHaveBeenCalledTimes(2);
});

test('a handler can pass a request on to the server, with its own reply as the fallback', async () => {
  const handlers: Handlers = {
    productGet: () => ({
      ok: true,
      passThrough: true,
      data: null,
      kind: 'online',
      path: '/v3/Product/Get/9?x',
      fallback: success({ here: 1 }),
    }),
  };
  const { ask, sent } = till([answered(200, { code: '0', there: 1 }), answered(500, null), answered(403, null)], { handlers });
  expect(await ask('GET', '/v3/Product/Get/-3')).toMatchObject({ data: { there: 1 } });
  expect(sent[0]?.path).toBe('/v3/Product/Get/9');
  expect(await ask('GET', '/v3/Product/Get/-3')).toMatchObject({ data: { here: 1 } });
  expect(await ask('GET', '/v3/Product/Get/-3')).toMatchObject({ error: { type: 'FORBIDDEN' } });
});

test('a list that this computer has is shown after four seconds without an answer; other reads keep waiting', async () => {
  const handlers: Handlers = {
    productListPaged: () => ({ ok: true, passThrough: true, data: null, fallback: success({ here: 1 }) }),
  };
  const time = createManualTime();
  const answers = Array(2).fill(answered(200, { code: '0', at: 'noon' }));
  const late: ((answer: ApiAnswer) => void)[] = [];
  const send = async () => answers.shift() ?? new Promise<ApiAnswer>((done) => late.push(done));
  const { ask, router, stored } = till([], { handlers, transport: { send }, ...time });
  await ask('GET', '/v3/Employee/list');
  await ask('GET', '/v1/Dashboard/Summary');
  const kept = [...stored.keys()];

  const replies = {
    listKeptFromBefore: ask('GET', '/v3/Employee/list'),
    listThatLiesHere: ask('POST', '/v3/Product/listM', {}),
    neverAsked: ask('GET', '/V1/Role/list'),
    todaysTakings: ask('GET', '/v1/Dashboard/Summary'),
    toBeChanged: router.handle({ method: 'GET', url: '/v3/Employee/list', params: { whole: true } }),
  };
  const answeredYet: string[] = [];
  for (const [name, reply] of Object.entries(replies)) void reply.then(() => answeredYet.push(name));
  await time.advance(3_999);
  expect(answeredYet).toEqual([]);
  await time.advance(1);
  expect(answeredYet).toEqual(['listKeptFromBefore', 'listThatLiesHere']);
  expect(await replies.listKeptFromBefore).toMatchObject({ data: { at: 'noon' }, meta: { stale: true } });
  expect(await replies.listThatLiesHere).toMatchObject({ data: { here: 1 } });

  for (const answer of late) answer(answered(200, { code: '0', at: 'night' }));
  expect(await Promise.all([replies.neverAsked, replies.todaysTakings, replies.toBeChanged])).toMatchObject(
    Array(3).fill({ data: { at: 'night' } }),
  );
  expect(stored.get(kept[0] ?? ''), 'the late answer is there for the next time').toMatchObject({ reply: { at: 'night' } });
});

test('a list shows a record just saved, even on a slow line, and a late older answer does not remove it', async () => {
  const time = createManualTime();
  const list = (...names: string[]) => answered(200, { code: '0', data: names });
  const slow: ((answer: ApiAnswer) => void)[] = [];
  let isSlow = false;
  const send: Transport['send'] = async ({ method }) => {
    if (method !== 'GET') return answered(200, { code: '0' });
    return isSlow ? new Promise((done) => slow.push(done)) : list('Asha');
  };
  const { ask, stored } = till([], { transport: { send }, ...time });
  await ask('GET', '/v3/Employee/list');
  isSlow = true;
  const before = ask('GET', '/v3/Employee/list');
  await time.advance(4_000);
  expect(await before).toMatchObject({ data: { data: ['Asha'] }, meta: { stale: true } });

  await ask('POST', '/v3/Employee/Create', { displayName: 'Ravi' });
  await time.advance(1);
  const after = ask('GET', '/v3/Employee/list');
  await time.advance(6_000);
  slow[1]?.(list('Asha', 'Ravi'));
  expect(await after).toMatchObject({ data: { data: ['Asha', 'Ravi'] }, meta: { source: 'network' } });
  await time.advance(1_000);
  slow[0]?.(list('Asha'));
  await time.advance(1);
  expect([...stored.values()]).toMatchObject([{ reply: { data: ['Asha', 'Ravi'] } }]);
});

test('a create whose answer was lost is looked up before it is sent again', async () => {
  const lost = failed(NetworkError.Timeout, 'TOTAL_TIMEOUT');
  const list = (...rows: unknown[]) => answered(200, { code: '0', data: rows });
  const { ask, sent, time } = till([
    lost,
    list(),
    list({ title: 'Rice', barCode: '99' }),
    list({ serverId: 5, title: 'Rice', barCode: '12' }),
  ]);
  const press = (uuid: string) => ask('POST', '/v3/Product/Create', { uuid, title: 'Rice', barCode: '1 2' });
  expect(await press('a')).toMatchObject({
    error: { code: 'RESULT_UNKNOWN', reason: 'catalog', message: UnknownWriteText.MAYBE_SAVED },
  });
  expect(await press('b')).toMatchObject({ error: { message: UnknownWriteText.STILL_CHECKING } });
  expect(await press('c')).toMatchObject({ error: { message: UnknownWriteText.STILL_CHECKING } });
  time.now += 130_000;
  expect(await press('d')).toMatchObject({
    ok: true,
    data: { code: 0, alreadySaved: true, details: { id: 5 }, product: { barCode: '12' } },
  });
  expect(sent.filter((request) => request.method === 'POST')).toHaveLength(1);
});

test('half an answer leaves the result of a create unknown', async () => {
  const { ask } = till([answered(200, '{"code":"0","det')]);
  expect(await ask('POST', '/v3/Product/Create', { uuid: 'a', title: 'Rice' })).toMatchObject({
    error: { code: 'RESULT_UNKNOWN', message: UnknownWriteText.MAYBE_SAVED },
  });
});

test('a lost answer leaves the result of an import unknown, but not that of its preview', async () => {
  const { ask } = till([failed(NetworkError.Reset), failed(NetworkError.Reset)]);
  expect(await ask('POST', '/v3/Customer/ImportPreview')).toMatchObject({ error: { type: 'NEEDS_INTERNET' } });
  expect(await ask('POST', '/v3/Customer/ImportSave')).toMatchObject({ error: { code: 'RESULT_UNKNOWN' } });
});

test('a stock movement repeated after a lost answer is first held back for a check of the stock', async () => {
  const { ask, sent } = till([failed(NetworkError.Reset), answered(200, { code: '0' })]);
  const press = (uuid: string, second: number) => {
    const stamp = `2026-01-05 09:00:0${second}`;
    return ask('POST', '/v3/Product/AddStockInStockOut', { uuid, quantity: 5, movementDate: stamp, updatedDate: stamp });
  };
  await press('a', 1);
  expect(await press('b', 2)).toMatchObject({ error: { message: UnknownWriteText.STOCK_CHECK } });
  expect(await press('c', 3)).toMatchObject({ ok: true });
  expect(sent).toHaveLength(2);
});

test.each([
  ['a bill that may be booked', '/v3/Sales/Order/Create', 'orders'],
  ['an e-mail that may have gone out', '/v3/Sales/Order/SendReceipt', 'orders'],
  ['a message that may have gone out, and costs a credit', '/v3/Sales/Order/SendWhatsAppReceipt', 'whatsapp'],
])('%s is not answered as "needs the internet"', async (_, path, reason) => {
  const { ask } = till([answered(504, null), failed(NetworkError.Timeout, 'CONNECT_TIMEOUT')]);
  const send = () => ask('POST', path, { discountLoyalty: 5 });
  expect(await send()).toMatchObject({ error: { code: 'RESULT_UNKNOWN', reason } });
  expect(await send()).toMatchObject({ error: { type: 'NEEDS_INTERNET' } });
});
