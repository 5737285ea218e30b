import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { openTestDatabase, type TestDatabase } from '../../../test/support/openTestDatabase.ts';
import type { DesktopRequest, RouterReply } from '../../contracts/requests.ts';
import { type Session, SessionState } from '../../contracts/session.ts';
import { success } from '../../rules/routes/replies.ts';
import { ROUTES } from '../../rules/routes/routeTable.ts';
import { createRepositories, type Repositories } from '../db/repositories.ts';
import { createWorkerServices, type ManualUploads, type WorkerServicesDeps } from './workerServices.ts';

const CASHIER: Session = {
  userId: 5,
  businessId: 7,
  orgKey: 'org',
  channelDeviceId: 'till',
  permissions: ['ACCESS_POS'],
  roleId: 4,
  state: SessionState.Active,
};
const OWNER: Session = { ...CASHIER, permissions: ['access_setting_edit_pos', 'ACCESS_BILL_REPRINT_POS'] };

let database: TestDatabase;
let repositories: Repositories;
beforeAll(async () => {
  database = await openTestDatabase();
  repositories = createRepositories(database.driver);
});
afterAll(() => database.close());

function services(session: Session | null, deps: Partial<WorkerServicesDeps> = {}) {
  const routed: DesktopRequest[] = [];
  const made = createWorkerServices({
    router: {
      async handle(request) {
        routed.push(request);
        return success({ by: 'router' });
      },
    },
    kv: repositories.kv,
    outbox: repositories.outbox,
    getSession: () => session,
    profile: { name: 'dev', apiOrigin: 'http://localhost:5164', pushEnabled: true },
    version: '1.2.3',
    routeTable: ROUTES,
    transaction: (fn) => database.driver.transaction(fn),
    ...deps,
  });
  return { ...made, routed };
}

const codeOf = (reply: RouterReply) => (reply.ok ? reply.data : reply.error.code);
const post = (url: string, data?: unknown) => ({ method: 'post', url, data });
const DISCARD = '/v1/Desktop/SyncProblems/Discard';
const EXPORT = '/v1/Desktop/SyncProblems/Export';

describe('a request', () => {
  it('that is valid reaches the router in its checked form', async () => {
    const { request, routed } = services(CASHIER);
    expect(await request({ req: post('/v3/Sales/Order/Create', { uuid: 'a' }) })).toMatchObject({ ok: true });
    expect(routed).toEqual([{ method: 'POST', url: '/v3/Sales/Order/Create', data: { uuid: 'a' } }]);
  });

  const discard = () => success({ by: 'discard' });
  const list = () => success({ by: 'list' });
  it.each<[string, object, boolean | undefined, Session | null, unknown]>([
    ['of an unknown route', post('/v3/Nowhere'), true, OWNER, 'IPC_UNKNOWN_ROUTE'],
    ['that climbs out', post('/v3/a/../b'), undefined, OWNER, 'IPC_URL_TRAVERSAL'],
    ['to discard, unconfirmed, is not even checked for its user', post(DISCARD), false, null, 'NOT_CONFIRMED'],
    ['to discard without the right', post(DISCARD), true, CASHIER, 'NOT_ALLOWED_OFFLINE'],
    ['to discard rows of another business', post(DISCARD, { businessId: 8 }), true, OWNER, 'NOT_ALLOWED_OFFLINE'],
    ['to discard', post(DISCARD, { businessId: 7 }), true, OWNER, { code: '0', message: 'Success', by: 'discard' }],
    ['to export without a session', post(EXPORT), true, null, 'NOT_ALLOWED_OFFLINE'],
    ['to export, which nothing serves', post(EXPORT), true, CASHIER, 'NOT_AVAILABLE'],
    ['to reset the data', post('/v1/Desktop/LocalData/Reset'), true, OWNER, 'NOT_AVAILABLE'],
    [
      'for the problems without a session',
      { method: 'GET', url: '/v1/Desktop/SyncProblems/List' },
      undefined,
      null,
      'NO_SESSION',
    ],
    [
      'for the problems',
      { method: 'GET', url: '/v1/Desktop/SyncProblems/List' },
      undefined,
      CASHIER,
      { code: '0', message: 'Success', by: 'list' },
    ],
    ['to retry, which nothing serves', post('/v1/Desktop/SyncProblems/Retry'), undefined, CASHIER, 'NOT_AVAILABLE'],
  ])('is answered without the router: %s', async (_case, req, confirmed, session, expected) => {
    const { request, routed } = services(session, {
      destructiveHandlers: { discardUnsent: discard },
      desktopHandlers: { listSyncProblems: list },
    });
    expect(codeOf(await request({ req, confirmed }))).toEqual(expected);
    expect(routed).toEqual([]);
  });

  it.each([
    [OWNER, true],
    [CASHIER, false],
  ])('tells whether the user may reprint', async (session, allowed) => {
    const reply = await services(session).request({ req: { method: 'GET', url: '/v1/Desktop/Permission/BillReprint' } });
    expect(reply).toMatchObject({ ok: true, data: { code: '0', allowed }, meta: { source: 'local' } });
  });
});

it('uploads at the request of the user until the program ends', async () => {
  const steps: string[] = [];
  const engine: ManualUploads = {
    allowManualAttempt: () => void steps.push('allow'),
    drain: async ({ urgent }) => {
      steps.push(`drain ${urgent}`);
      return { result: 'Completed', delivered: 1, conflicts: 0 };
    },
    settled: async () => void steps.push('settled'),
    cancel: async () => void steps.push('cancel'),
    whenIdle: async () => void steps.push('idle'),
  };
  const { syncNow, whenIdle } = services(CASHIER, { engine });
  expect(await syncNow()).toEqual({ started: true, result: 'Completed' });
  expect(await whenIdle()).toEqual({ idle: true });
  expect(await syncNow()).toEqual({ started: false });
  expect(steps).toEqual(['settled', 'allow', 'drain true', 'cancel', 'idle']);

  const withoutEngine = services(CASHIER);
  expect(await withoutEngine.syncNow()).toEqual({ started: false });
  expect(await withoutEngine.whenIdle()).toEqual({ idle: true });
});

it('keeps the page storage apart from its own keys, and counts the unsent rows of the business', () => {
  const { kvLoad, kvWrite, unsentCount, info } = services(CASHIER);
  repositories.kv.set('worker.token', 'org|secret');
  kvWrite({ set: { cart: '1', theme: 'dark' } });
  expect(kvWrite({ clear: true, remove: ['cart'], set: { cart: '2' } })).toEqual({ touched: 4 });
  expect(kvLoad()).toEqual({ cart: '2' });
  expect(repositories.kv.get('worker.token')).toBe('org|secret');

  const row = { entityType: 'Customer', op: 'Create', payloadJson: '{}', userId: 5, createdAt: 1 } as const;
  repositories.outbox.insertIgnore({ ...row, entityUuid: 'c-1', businessId: 7 });
  repositories.outbox.insertIgnore({ ...row, entityUuid: 'c-2', businessId: 8 });
  expect([unsentCount(), services(null).unsentCount()]).toEqual([1, 2]);
  expect(info()).toEqual({ version: '1.2.3', profile: 'dev', apiOrigin: 'http://localhost:5164', pushEnabled: true });
});
