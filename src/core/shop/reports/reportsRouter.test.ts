// The reports layer with the real router, receipts handlers and stored replies; each test sets the cloud's answer.

import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import type { Session } from '../../../contracts/session.ts';
import { NetworkError } from '../../../contracts/transport.ts';
import { RouterText } from '../../../rules/routes/routerTexts.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { failedAnswer, toAnswer } from '../../net/apiAnswer.ts';
import type { Handlers } from '../../routes/handlerTypes.ts';
import { createRouter } from '../../routes/router.ts';
import { createHandlers } from '../handlerMap.ts';
import { createReportsRouter, type ReportsRouterDeps } from './reportsRouter.ts';

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

const DASHBOARD = '/v1/Dashboard/Summary';
const owner: Partial<Session> = {};
const cashier: Partial<Session> = { roleId: 2, permissions: ['ACCESS_POS'] };
const refused = (accessCode: string) => ({
  ok: false,
  error: { message: RouterText.FORBIDDEN, type: 'FORBIDDEN', code: '-1', reason: 'permission', accessCode, status: 403 },
});
const needsInternet = (message: string) => ({ ok: false, error: { type: 'NEEDS_INTERNET', message } });

interface Cloud {
  /** Null: no internet at all. A number is an HTTP status without an answer of the API. */
  answer: JsonRecord | number | null;
  asked: number;
}

function collaborators(): Omit<ReportsRouterDeps, 'session'> {
  return { ...shop.deps, toBusinessDate: undefined, clock: shop.time.clock };
}

function till(
  user: Partial<Session> = owner,
  overrides: Partial<ReportsRouterDeps> = {},
  handlers: Handlers = createHandlers(shop.deps),
) {
  const cloud: Cloud = { answer: null, asked: 0 };
  const session = { ...shop.ask().session, ...user };
  const { clock } = shop.time;
  const isOnline = () => cloud.answer !== null;
  const base = createRouter({
    handlers,
    cache: shop.repositories.cache,
    clock,
    session,
    isOnline,
    transport: {
      async send() {
        cloud.asked += 1;
        const { answer } = cloud;
        if (answer === null) return failedAnswer(NetworkError.Offline);
        const [httpStatus, body] = typeof answer === 'number' ? [answer, {}] : [200, answer];
        return toAnswer({ httpStatus, headers: {}, bodyText: JSON.stringify(body) }, clock.now());
      },
    },
  });
  const asked: string[] = [];
  const counted: typeof base = {
    handle(request) {
      asked.push(request.url);
      return base.handle(request);
    },
  };
  const router = createReportsRouter(counted, { ...collaborators(), session: () => session, isOnline, ...overrides });
  return {
    cloud,
    /** The requests that reached the router behind the reports layer. */
    asked,
    ask: (method: string, url: string, data?: unknown) => router.handle({ method, url, data }),
  };
}

describe('permission', () => {
  it('is checked on this computer only while the server does not answer', async () => {
    const { cloud, asked, ask } = till(cashier);
    const forbidden = refused('ACCESS_DASHBOARD_BACK_OFFICE');
    expect(await ask('GET', DASHBOARD)).toMatchObject(forbidden);
    expect(asked).toEqual([]);
    cloud.answer = { code: '0', data: 5 };
    expect(await ask('GET', DASHBOARD)).toMatchObject({ ok: true, data: { data: 5 }, meta: { source: 'network' } });
    cloud.answer = 500; // the stored reply would answer now
    expect(await ask('GET', DASHBOARD)).toMatchObject(forbidden);
    expect(await till().ask('GET', DASHBOARD)).toMatchObject({ ok: true, data: { data: 5 }, meta: { stale: true } });
  });

  it('is needed even after a lost sign-in: only a user who has it is asked to sign in again', async () => {
    const { ask } = till({ state: 'reauth' });
    expect(await ask('GET', DASHBOARD)).toMatchObject({ ok: false, error: { type: 'REAUTH_REQUIRED' } });
    const { cloud, ask: askAsCashier } = till({ ...cashier, state: 'terminated' });
    cloud.answer = { code: '0' };
    expect(await askAsCashier('GET', '/v3/Shift/list')).toMatchObject(refused('ACCESS_SHIFT_VIEW'));
  });

  it('is checked before a bill stored on this computer is read', async () => {
    const alias = shop.repositories.idMap.aliasOf(Entity.SalesOrder, shop.sell());
    const { cloud, asked, ask } = till({ ...cashier, permissions: [] });
    const forbidden = refused('ACCESS_BILL_VIEW');
    cloud.answer = { code: '-1', message: 'No data found' };
    expect(await ask('GET', `/v3/Sales/Order/Get/${alias}`)).toMatchObject(forbidden);
    expect(asked).toEqual([]);
    expect(await ask('GET', '/v3/Sales/Order/Get/4711')).toMatchObject(forbidden);
    cloud.answer = { code: '0', salesOrder: {} };
    expect(await ask('GET', '/v3/Sales/Order/Get/4711')).toMatchObject({ ok: true });
    cloud.answer = 404;
    expect(await ask('GET', '/v3/Sales/Order/Get/4711')).toMatchObject({ ok: false, error: { status: 404 } });
  });
});

describe('a bill', () => {
  it('is read from this computer without the internet, and an unknown one needs the internet', async () => {
    const { ask } = till(cashier);
    const uuid = shop.sell();
    const alias = shop.repositories.idMap.aliasOf(Entity.SalesOrder, uuid);
    expect(await ask('GET', `/v3/Sales/Order/Get/${alias}`)).toMatchObject({ data: { salesOrder: { uuid } } });
    expect(await ask('GET', '/v3/Sales/Order/Get/4711')).toMatchObject(needsInternet(RouterText.NEEDS_INTERNET));
  });

  it('is read from this computer when the router behind the reports fails', async () => {
    const uuid = shop.sell();
    const alias = shop.repositories.idMap.aliasOf(Entity.SalesOrder, uuid);
    const error = { message: '', type: 'NEEDS_INTERNET', errorList: null, code: null } as const;
    const base = { handle: async () => ({ ok: false, error }) as const };
    const router = createReportsRouter(base, { ...collaborators(), session: () => shop.ask().session });
    const detail = (id: number) => router.handle({ method: 'GET', url: `/v3/Sales/Order/Get/${id}` });
    expect(await detail(alias)).toMatchObject({ ok: true, data: { salesOrder: { uuid } }, meta: { source: 'local' } });
    expect(await detail(-99)).toEqual({ ok: true, data: { code: -1, message: 'No data found' }, meta: { source: 'local' } });
    expect(await detail(99)).toEqual({ ok: false, error });
    const list = await router.handle({ method: 'POST', url: '/v3/Sales/Order/listPM' });
    expect(list).toMatchObject({ data: { data: [{ uuid }] }, meta: { source: 'local' } });

    shop.database.driver.run('DROP TABLE id_alias');
    expect(await detail(alias)).toMatchObject({ ok: false, error: { code: 'LOCAL_ERROR', message: RouterText.LOCAL_FAILED } });
  });
});

describe('the receipts list', () => {
  const rows = (...users: (number | null)[]) => users.map((createdByUserId) => expect.objectContaining({ createdByUserId }));

  it("hides others' bills on pages made here, never on the server's", async () => {
    for (const userId of [5, 7]) shop.deliver(shop.sell({ userId }));
    const { cloud, ask } = till({ ...cashier, permissions: ['ACCESS_BILL_VIEW'] });
    const list = (data?: unknown) => ask('POST', '/v3/Sales/Order/listPM', data);
    expect(await list()).toMatchObject({ data: { data: rows(5), info: { totalRecords: 1 } } });
    cloud.answer = { code: '0', data: [{ createdByUserId: 7 }], info: { totalRecords: 1 } };
    expect(await list({ page: 2 })).toMatchObject({ data: { data: rows(7), info: { totalRecords: 1 } } });
  });

  it('still shows the bills when neither the index nor the waiting uploads can be read', async () => {
    const uuid = shop.sell();
    const fails = () => {
      throw new Error('disk I/O error');
    };
    const salesOrders = { ...shop.deps.salesOrders, find: fails };
    const handlers = createHandlers({ ...shop.deps, salesOrders, openHeads: fails });
    const { ask } = till(owner, { openHeads: fails }, handlers);
    expect(await ask('POST', '/v3/Sales/Order/listPM')).toMatchObject({ data: { data: [{ uuid }] } });
  });

  it('gets the unsent bills added only once', async () => {
    shop.sell({ receiptNumber: 'A' });
    const { cloud, ask } = till();
    cloud.answer = { code: '0', data: [], info: { totalRecords: 3 } };
    const page = { data: [{ receiptNumber: 'A' }], info: { totalRecords: 4, desktopUnsent: { count: 1 } } };
    expect(await ask('POST', '/v3/Sales/Order/listPL', {})).toMatchObject({ data: page });
  });
});

describe('figures of the server', () => {
  it('come with the sums of what is not uploaded yet', async () => {
    const { cloud, ask } = till();
    cloud.answer = { code: '0', data: 5 };
    const clean = await ask('GET', DASHBOARD);
    expect(clean).toEqual({ ok: true, data: cloud.answer, meta: { source: 'network', stripChecked: true } });

    shop.sell({ netPrice: 4 });
    shop.queue(EntityType.Refund, Op.Create, shop.sell({ netPrice: 6 }), { request: {}, localNetPrice: 6 });
    const notUploaded = { bills: 2, amount: 10, refunds: 1, refundAmount: 6 };
    cloud.answer = null;
    expect(await ask('GET', DASHBOARD)).toMatchObject({
      data: { data: 5, desktopNotUploaded: notUploaded },
      meta: { stale: true, stripChecked: true, notUploaded },
    });
    expect(await ask('GET', '/v1/Dashboard/TopProducts')).toEqual({
      ok: false,
      error: expect.objectContaining(needsInternet(RouterText.NEEDS_INTERNET).error),
    });
  });

  it('have their own message when the internet is missing', async () => {
    const { ask } = till();
    expect(await ask('POST', '/v1/Report/TaxSummary')).toMatchObject(needsInternet(RouterText.NEEDS_INTERNET_REPORTS));
    expect(await ask('POST', '/v1/Report/TaxSummary/Download')).toMatchObject(needsInternet(RouterText.NEEDS_INTERNET));
  });
});

it('requests that are no reports, or come without a session, are passed on to the router', async () => {
  const { ask } = till(cashier);
  expect(await ask('GET', '/v3/../x')).toMatchObject({ error: { code: 'NOT_ALLOWED_OFFLINE' } });
  expect(await ask('GET', '/v1/list/Unit')).toMatchObject(needsInternet(RouterText.NEEDS_INTERNET));
  const session = () => {
    throw new Error('closed');
  };
  expect(await till(cashier, { session }).ask('GET', DASHBOARD)).toMatchObject({ error: { type: 'NEEDS_INTERNET' } });
});

it('the reports router cannot be created without its dependencies', () => {
  const base = createRouter({ clock: shop.time.clock });
  const make = (given: object) => () => createReportsRouter(base, given as ReportsRouterDeps);
  expect(make({})).toThrow(new TypeError('createReportsRouter: repo is required'));
  expect(make(collaborators())).toThrow(new TypeError('createReportsRouter: session is required'));
});
