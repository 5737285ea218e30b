// Tests only what follows from putting the parts together: the parts have tests of their own, and the whole runs in a real thread
// elsewhere.

import { randomUUID } from 'node:crypto';
import fs from 'node:fs';
import { afterEach, describe, expect, it } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { openTestDatabase } from '../../../test/support/openTestDatabase.ts';
import { Entity, LEASE_STALE_MS } from '../../contracts/entities.ts';
import type { Profile } from '../../contracts/profile.ts';
import { type Session, SessionState } from '../../contracts/session.ts';
import { TIME_ZONE_KEY } from '../../rules/session/businessDate.ts';
import { type JsonRecord, parse } from '../../rules/values.ts';
import { createRepositories } from '../db/repositories.ts';
import { createSyncStateStore } from '../db/syncStateStore.ts';
import { readSaleFlag } from '../maintenance/saleFlag.ts';
import type { HttpClient } from '../net/httpClient.ts';
import { CREDIT_LIMIT_TEXT } from '../shop/customers/creditLimit.ts';
import { openPlainSqlite } from '../storage/plainSqlite.ts';
import { PullKey } from '../sync/pull/pullMarks.ts';
import { createDataCore, type DataCore, type DataCoreOptions } from './dataCore.ts';

const ORIGIN = 'http://localhost:5164';
const PROFILE: Profile = {
  name: 'dev',
  apiOrigin: ORIGIN,
  apiBasePath: '',
  pushEnabled: true,
  allowedOrigins: [ORIGIN],
  userDataDir: '',
};
const ASHA: Session = {
  userId: 1,
  businessId: 101,
  orgKey: 'org',
  channelDeviceId: 'till',
  permissions: [],
  roleId: 1,
  state: SessionState.Active,
};

const ends: (() => unknown)[] = [];
afterEach(async () => {
  for (const end of ends.splice(0).reverse()) await end();
});

async function openCore(
  options: Partial<DataCoreOptions> = {},
  cloud: (path: string) => JsonRecord = () => ({ code: '0' }),
  lastPulled: number | null = null,
) {
  const database = await openTestDatabase();
  if (lastPulled !== null) {
    const syncState = createSyncStateStore(database.driver);
    syncState.set(PullKey.LastFull, '5');
    syncState.set(PullKey.Business, String(lastPulled));
    const rice = { uuid: 'rice', serverId: 9, businessId: lastPulled, json: {} };
    createRepositories(database.driver).entities.upsertFromServer(Entity.Product, rice);
  }
  const time = createManualTime();
  const events: [type: string, payload: unknown][] = [];
  const asked: string[] = [];
  const httpRequest: HttpClient = async ({ url }) => {
    const { pathname } = new URL(url);
    asked.push(pathname);
    return { httpStatus: 200, headers: {}, bodyText: JSON.stringify(cloud(pathname)) };
  };
  const core = createDataCore({
    driver: database.driver,
    profile: PROFILE,
    clock: time.clock,
    timers: time.timers,
    httpRequest,
    getBasicAuth: () => ({ username: 'till', password: 'pair' }),
    maintenanceThread: false,
    onEvent: (type, payload) => events.push([type, payload]),
    ...options,
  });
  ends.push(async () => {
    const closed = core.close();
    for (let step = 0; step < 5; step += 1) await time.advance(3_000);
    await closed;
    database.close();
  });
  return { core, database, time, events, asked, statuses: () => events.filter(([type]) => type === 'sync').map(([, s]) => s) };
}

it('needs a database and a profile, and also runs on a database in memory', async () => {
  expect(() => createDataCore({ profile: PROFILE } as DataCoreOptions)).toThrow('driver and profile are required');
  const core = createDataCore({ driver: openPlainSqlite(':memory:'), profile: PROFILE, fs });
  expect([core.backup, core.disk, core.maintenance]).toEqual([null, null, null]);
  expect(await core.backupBeforeExit()).toEqual({ ok: false, skipped: 'none' });
  await core.close();
  await core.close();
});

it('makes the daily backup before the exit, and none once it has stopped', async () => {
  const { core, time } = await openCore({ fs });
  const made = core.backupBeforeExit({ deadlineMs: 5_000 });
  await time.advance(1_000);
  expect(await made).toMatchObject({ ok: true });
  await Promise.all([core.stop(), core.stop()]);
  expect(await core.backupBeforeExit()).toEqual({ ok: false, skipped: 'none' });
});

describe('a sign-in', () => {
  it('stores a valid time zone and starts a full pull', async () => {
    const { core, time, asked } = await openCore();
    core.start();
    await core.session.signIn(ASHA, 'org|token', { timeZone: '47' });
    expect(core.repos.kv.get(TIME_ZONE_KEY)).toBeUndefined();
    expect(await core.session.signIn(ASHA, 'org|token', { timeZone: 'Asia/Kolkata' })).toEqual({ ok: true, resume: false });
    expect(core.repos.kv.get(TIME_ZONE_KEY)).toBe('Asia/Kolkata');
    await time.advance(100);
    expect(asked).toContain('/v3/Synchronization/MasterDataToMobile');
  });

  it('to another shop uses the settings and payment types of that shop, and keeps those of the first', async () => {
    const { core } = await openCore();
    const { entities } = core.repos;
    const decimals = (value: string) => ({ name: 'GENERAL.DECIMALPLACES', value });
    const cash = { paymentTypeId: 2, name: 'Cash' };
    const paymentTypes = (businessId: number) => entities.list(Entity.PaymentType, { businessId }).map(({ json }) => parse(json));
    // Left by an older version, under keys without a business.
    entities.upsertFromServer(Entity.PaymentType, { uuid: 'payment_type:2', serverId: 2, businessId: 101, json: cash });
    core.repos.idMap.put(Entity.PaymentType, 'payment_type:2', 2);
    const old = { uuid: 'setting:GENERAL.DECIMALPLACES', serverId: null, businessId: 101, json: decimals('3') };
    entities.upsertFromServer(Entity.Setting, old);

    await core.session.signIn(ASHA, 'org|token');
    expect(core.moneyDecimals()).toBe(3);
    await core.session.signIn({ ...ASHA, businessId: 102 }, 'org|other');
    expect(core.moneyDecimals()).toBe(2);
    await core.session.signIn({ ...ASHA, businessId: 102 }, 'org|other', { settings: [decimals('0')] });
    expect(core.moneyDecimals()).toBe(0);
    core.pullApplier.applyFull({ paymentType: [cash], setting: [decimals('1')] }, { businessId: 102 });
    expect(core.moneyDecimals()).toBe(1);
    await core.session.signIn(ASHA, 'org|token');
    expect(core.moneyDecimals()).toBe(3);
    expect([paymentTypes(101), paymentTypes(102)]).toEqual([[cash], [cash]]);

    core.pullApplier.applyChanges({ paymentType: [{ ...cash, name: 'Notes' }] }, { businessId: 101 });
    expect([paymentTypes(101), paymentTypes(102)]).toEqual([[{ ...cash, name: 'Notes' }], [cash]]);
    core.pullApplier.applyChanges({ paymentType: { delete: [2] } }, { businessId: 102 });
    expect([paymentTypes(101).length, paymentTypes(102).length]).toEqual([1, 0]);
  });

  it('that is refused changes nothing', async () => {
    const { core, time, asked } = await openCore();
    core.start();
    core.repos.outbox.insertIgnore({
      entityType: 'Customer',
      entityUuid: 'c-1',
      op: 'Create',
      payloadJson: '{}',
      userId: 9,
      businessId: 102,
      createdAt: 1,
    });
    const refused = await core.session.signIn(ASHA, 'org|token', { timeZone: 'Asia/Kolkata' });
    expect(refused).toEqual({ ok: false, reason: 'UNSENT_OTHER_ACCOUNT', unsent: 1 });
    await time.advance(5_000);
    expect([core.session.get(), core.repos.kv.get(TIME_ZONE_KEY), asked]).toEqual([null, undefined, []]);
  });

  it('resumes the uploads that stopped when the session ended', async () => {
    const { core, events, statuses } = await openCore();
    await core.session.signIn(ASHA, 'org|token');
    core.session.lost('LOGGED_IN_ELSEWHERE');
    expect(events).toContainEqual(['sessionLost', { reason: 'LOGGED_IN_ELSEWHERE' }]);
    expect([core.session.isActive(), core.repos.outbox.isFrozen()]).toEqual([false, true]);
    await core.services.syncNow();
    expect(statuses().at(-1)).toMatchObject({ sessionEnded: 'terminated', connectivity: 'Online', pushEnabled: true });
    expect(await core.session.signIn(ASHA, 'org|token')).toEqual({ ok: true, resume: true });
    expect([core.repos.outbox.isFrozen(), statuses().at(-1)]).toMatchObject([false, { state: 'Idle', sessionEnded: null }]);
  });
});

it('pulls anew when the user asks for changes of other devices, and keeps him waiting for six seconds at most', async () => {
  const answers: (() => void)[] = [];
  let httpStatus = 200;
  const httpRequest: HttpClient = async ({ url }) => {
    if (url.includes('/MasterDataToMobile')) await new Promise<void>((answer) => answers.push(answer));
    return { httpStatus, headers: {}, bodyText: JSON.stringify({ code: httpStatus === 200 ? '0' : '1013', details: {} }) };
  };
  const { core, time } = await openCore({ httpRequest });
  core.start();
  await core.session.signIn(ASHA, 'org|token');
  await time.advance(100);
  answers.shift()?.();
  await time.advance(60_000);
  /** In small steps, so that promises settled in between can go on. */
  const wait = async (seconds: number) => {
    for (let step = 0; step < 10 * seconds; step += 1) await time.advance(100);
  };
  let shown = 0;
  const pressSync = () =>
    void core.services
      .request({ req: { method: 'POST', url: '/v1/Desktop/Changes/Pull' } })
      .then(({ ok }) => (shown += Number(ok)));

  void core.pull.runNow();
  await time.advance(100);
  pressSync();
  answers.shift()?.(); // it may be older than the change
  await wait(5.9);
  expect([answers.length, shown]).toEqual([1, 0]);
  await wait(0.1);
  expect(shown).toBe(1);
  answers.shift()?.();
  await wait(5);

  pressSync();
  await time.advance(100);
  answers.shift()?.();
  await wait(4);
  expect(shown).toBe(2);

  httpStatus = 503;
  void core.pull.runNow();
  await time.advance(100);
  answers.shift()?.();
  await wait(4);
  pressSync(); // the till itself leaves a busy server alone for half a minute
  await wait(0.1);
  expect(answers).toHaveLength(1);
});

it('counts a payment uploaded after the debt was read from the server, even when the clock is ten minutes slow', async () => {
  const ann = { uuid: randomUUID(), serverId: 5, totalBalance: -300, enableCreditLimit: true, creditLimit: 300 };
  const { core, time } = await openCore({}, (path) =>
    path === '/v3/Customer/Get/5' ? { code: '0', customer: ann } : { code: '0', details: { id: 77 } },
  );
  await core.session.signIn(ASHA, 'org|token');
  core.trusted.recordServerTime(time.clock.now() + 600_000);
  core.repos.entities.upsertFromServer(Entity.Customer, { uuid: ann.uuid, serverId: 5, businessId: 101, json: ann });
  const ask = (method: string, url: string, data?: unknown) => core.router.handle({ method, url, data });
  const buyOnCredit = () =>
    ask('POST', '/v3/Sales/Order/Create', {
      uuid: randomUUID(),
      status: 1,
      customerUUID: ann.uuid,
      netPrice: 50,
      listOrderItems: [{ uuid: randomUUID(), quantity: 1, netPrice: 50 }],
      listOrderPayments: [{ paymentTypeId: 1, paymentTotal: 50 }],
    });

  await ask('GET', '/v3/Customer/Get/5');
  await time.advance(1_000);
  expect(await buyOnCredit()).toMatchObject({ data: { code: -1, message: CREDIT_LIMIT_TEXT } });
  await ask('POST', '/v3/Ledger/Create', { uuid: randomUUID(), customerUUId: ann.uuid, amount: 300, type: 1 });
  const uploaded = core.services.syncNow();
  for (let step = 0; step < 20; step += 1) await time.advance(500);
  await uploaded;
  expect(core.repos.outbox.countUnsent()).toBe(0);
  expect(await buyOnCredit()).toMatchObject({ data: { code: '0' } });
});

it.each([
  ['refused', '{"code":100}'],
  ['put off by a busy server', '{"code":1013}'],
])('sends a row that was %s again when "Upload now" is pressed, even before that outcome is stored', async (_, refusal) => {
  const answer = Promise.withResolvers<string>();
  let tries = 0;
  const { core, time } = await openCore({
    async httpRequest({ url }) {
      tries += Number(url.endsWith('/Customer/Create'));
      return { httpStatus: 200, headers: {}, bodyText: tries === 1 ? await answer.promise : '{"code":"0","details":{"id":7}}' };
    },
  });
  await core.session.signIn(ASHA, 'org|token');
  await core.router.handle({ method: 'POST', url: '/v3/Customer/Create', data: { uuid: randomUUID(), displayName: 'Asha' } });
  void core.scheduler.runNow();
  while (tries === 0) await time.advance(100);
  const pressed = core.services.syncNow();
  answer.resolve(refusal);
  for (let step = 0; step < 20; step += 1) await time.advance(100);
  expect([tries, core.repos.outbox.countUnsent()]).toEqual([2, 0]);
  await pressed;
});

it('finishes the upload in progress when it stops, and starts no other', async () => {
  const arrival = Promise.withResolvers<void>();
  const sent: string[] = [];
  const { core, time } = await openCore({
    async httpRequest({ url }) {
      sent.push(url);
      await arrival.promise;
      return { httpStatus: 200, headers: {}, bodyText: '{"code":"0","details":{"id":7}}' };
    },
  });
  await core.session.signIn(ASHA, 'org|token');
  for (const displayName of ['Asha', 'Nila']) {
    await core.router.handle({ method: 'POST', url: '/v3/Customer/Create', data: { uuid: randomUUID(), displayName } });
    await time.advance(1_000);
  }
  const statuses = () => core.driver.all('SELECT status FROM outbox ORDER BY id').map((row) => Object.values(row)[0]);
  void core.services.syncNow();
  while (sent.length === 0) await time.advance(100);
  const stopped = core.stop();
  await time.advance(6_000);
  expect(statuses()).toEqual(['InFlight', 'Pending']);
  arrival.resolve();
  for (let step = 0; step < 5; step += 1) await time.advance(3_000);
  await stopped;
  expect([statuses(), sent.length]).toEqual([['Done', 'Pending'], 1]);
});

describe('two copies of the program', () => {
  it('never both pull into the same database', async () => {
    const { core, time, asked } = await openCore();
    core.repos.lease.acquire('the other copy', time.clock.now());
    core.start();
    await core.session.signIn(ASHA, 'org|token');
    await time.advance(5_000);
    expect(asked).toEqual([]);
  });

  it('do not take the lease from each other during a backup, which pauses for the heartbeat', async () => {
    const asleep = { on: () => {}, postMessage: () => {}, ref: () => {}, unref: () => {}, terminate: async () => 0 };
    const { core, time } = await openCore({ maintenanceThread: true, startMaintenance: () => asleep });
    core.start();
    await time.advance(1_000);
    void core.maintenance?.backup('copy.tmp');
    await time.advance(LEASE_STALE_MS);
    const { heartbeatAt } = core.repos.lease.current();
    expect(time.clock.now() - Number(heartbeatAt)).toBeLessThan(LEASE_STALE_MS);
    expect(readSaleFlag(core.saleFlag).lastEndAt).toBe(heartbeatAt);
  });
});

describe('bills in the replies of the receipts screens', () => {
  const bill = (n: number) => ({
    uuid: `bill-${n}`,
    salesOrderId: n,
    receiptNumber: `R${n}`,
    status: 1,
    orderedDate: '2026-01-05 08:00:00',
    listOrderItems: [],
  });
  const copies = (core: DataCore) => core.repos.entities.list(Entity.SalesOrder, { businessId: 101 }).map(({ uuid }) => uuid);

  it.each<[string, string, string, JsonRecord, number]>([
    ['a bill that was opened', 'GET', '/V3/sales/order/get/7', { code: '0', salesOrder: bill(7) }, 1],
    ['a page with lines', 'POST', '/v3/Sales/Order/listPL', { code: '0', data: [bill(1), bill(2)] }, 2],
    ['a refused page', 'POST', '/v3/Sales/Order/listPL', { code: '-1', data: [bill(1)] }, 0],
    ['another reply', 'GET', '/v1/Business/Detail', { code: '0', data: [bill(1)] }, 0],
  ])('are stored only from successful replies: %s', async (_case, method, url, reply, expected) => {
    const { core, time } = await openCore({}, () => reply);
    await core.session.signIn(ASHA, 'org|token');
    expect(await core.router.handle({ method, url, data: method === 'POST' ? { page: 1 } : undefined })).toMatchObject({
      ok: true,
    });
    for (let step = 0; step < 5; step += 1) await time.advance(1_000);
    expect(copies(core)).toHaveLength(expected);
  });

  it('are not stored when the business was switched meanwhile', async () => {
    const { core, time } = await openCore({}, () => ({ code: '0', data: [bill(1)] }));
    await core.session.signIn(ASHA, 'org|token');
    await core.router.handle({ method: 'POST', url: '/v3/Sales/Order/listPL', data: { page: 1 } });
    await core.session.signIn({ ...ASHA, businessId: 102 }, 'org|other');
    for (let step = 0; step < 5; step += 1) await time.advance(1_000);
    expect(core.repos.entities.list(Entity.SalesOrder)).toEqual([]);
  });
});

it.each([
  ['the very first catalog comes in while the cashier looks for it', null, 1],
  ['so does the first one of another business', 102, 1],
  ['a later one waits until the cashier rests', 101, 0],
])('%s', async (_case, lastPulled, expected) => {
  const { core, time } = await openCore(
    {},
    () => ({ code: '0', data: { product: [{ uuid: 'tea', serverId: 1, title: 'Tea' }] } }),
    lastPulled,
  );
  core.start();
  await core.session.signIn(ASHA, 'org|token');
  for (let ms = 0; ms < 8_000; ms += 250) {
    core.noteActivity();
    await time.advance(250);
  }
  expect(core.repos.entities.list(Entity.Product).filter(({ uuid }) => uuid === 'tea')).toHaveLength(expected);
});
