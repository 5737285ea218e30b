// The pull against the sandbox cloud. Its answers can be held back, so that a test may act while one is on its way.

import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { openUploadingTill, type UploadingTill } from '../../../../test/support/uploadingTill.ts';
import { Entity } from '../../../contracts/entities.ts';
import { type Session, SessionState } from '../../../contracts/session.ts';
import { NetworkError, type TransportRequest } from '../../../contracts/transport.ts';
import { isRecord, parseRecord, recordsOf, utcStamp } from '../../../rules/values.ts';
import { failedAnswer } from '../../net/apiAnswer.ts';
import { createStockView } from '../../shop/products/stockView.ts';
import { createServerBackoff, type ServerBackoff } from '../serverBackoff.ts';
import { createSyncLock, holdSyncLock } from '../syncLock.ts';
import { createPullApplier } from './pullApplier.ts';
import { createPullMarks, formatSince, PullKey } from './pullMarks.ts';
import { createPullSync, type PullStatusEvent, type PullSync, type PullSyncDeps } from './pullSync.ts';

const MINUTE = 60_000;

let till: UploadingTill;
let backoff: ServerBackoff;
let pulls: PullSync[];
let sent: TransportRequest[];
let events: PullStatusEvent[];
let logged: unknown[];
let steps: string[];
/** Each answer of the server waits for this. */
let arrival: Promise<void>;

beforeAll(async () => {
  till = await openUploadingTill();
});
afterAll(() => till.close());
beforeEach(() => {
  backoff = createServerBackoff({ clock: till.shop.time.clock, random: () => 0 });
  [pulls, sent, events, logged, steps] = [[], [], [], [], []];
  arrival = Promise.resolve();
});
afterEach(async () => {
  for (const pull of pulls) pull.stop();
  await Promise.all(pulls.map((pull) => pull.whenIdle()));
  await till.cloud.steer('DELETE', '/faults');
  const { driver } = till.shop.database;
  driver.exec(
    "DELETE FROM sync_state; DELETE FROM outbox; DELETE FROM entity_product; DELETE FROM id_map WHERE entity = 'product'",
  );
  till.session = { ...till.session!, state: SessionState.Active };
});

function open(more: Partial<PullSyncDeps> = {}): PullSync {
  const { time, repositories, database } = till.shop;
  const pull = createPullSync({
    transport: {
      async send(request) {
        sent.push(request);
        const answer = await till.transport.send(request);
        await arrival;
        return answer;
      },
    },
    applier: createPullApplier({ driver: database.driver, repos: repositories }),
    syncState: repositories.syncState,
    syncLock: createSyncLock(),
    clock: time.clock,
    timers: time.timers,
    getSession: () => till.session,
    backoff,
    transaction: database.driver.transaction,
    onStatus: (event) => events.push(event),
    log: (event, data) => logged.push([event, data]),
    onSessionLost: (reason) => steps.push(`lost ${reason}`),
    cacheRefresher: { refresh: async ({ prefetch }) => steps.push(prefetch ? 'refresh and prefetch' : 'refresh') },
    ...more,
  });
  pulls.push(pull);
  return pull;
}

function holdAnswers(): () => void {
  const { promise, resolve } = Promise.withResolvers<void>();
  arrival = promise;
  return resolve;
}

const untilSent = async (count: number) => {
  while (sent.length < count) await new Promise(setImmediate);
};
const pass = async (pull: PullSync, ms: number) => {
  await till.shop.time.advance(ms);
  await pull.whenIdle();
};
const kinds = () => sent.map(({ path }) => (path.endsWith('/Changes') ? 'delta' : 'full'));
const products = () => till.shop.repositories.entities.list(Entity.Product).map(({ json }) => parseRecord(json));
const mark = (key: PullKey) => till.shop.repositories.syncState.get(key);
const change = (method: string, path: string, body: object) => till.cloud.steer('POST', '/change', { method, path, body });
const category = (name: string) => change('POST', '/v3/Category/Create', { uuid: crypto.randomUUID(), name, color: 'red' });

describe('a regular pull', () => {
  it('fetches everything at the start and every half hour, and changes every two minutes', async () => {
    const pull = open({ push: async () => steps.push('upload') });
    pull.start();
    const startedAt = till.shop.time.clock.now() + 1;
    await pass(pull, 1);
    const patient = { path: '/v3/Synchronization/MasterDataToMobile', timeoutMs: 120_000, purpose: 'pull', patient: true };
    expect(sent).toMatchObject([patient]);
    expect(products()).toHaveLength(60);
    expect(steps).toEqual(['upload', 'refresh and prefetch']);
    expect(events).toMatchObject([
      { result: 'done', kind: 'full', catalogChanged: true, lastFull: startedAt, lastPull: startedAt },
    ]);
    expect(events[0]?.changed).toEqual(expect.arrayContaining(['product', 'setting', 'employee']));

    await category('Sweets');
    await pass(pull, 2 * MINUTE);
    expect(sent[1]).toMatchObject({ params: { since: utcStamp(startedAt - 2 * MINUTE) }, timeoutMs: 30_000 });
    expect(events[1]).toMatchObject({ kind: 'delta', catalogChanged: true });
    expect(events[1]?.changed).toContain('category');

    for (let minutes = 4; minutes < 30; minutes += 2) await pass(pull, 2 * MINUTE);
    expect(events.at(-1)).toMatchObject({ result: 'done', catalogChanged: false, changed: [] });
    expect(Number(mark(PullKey.Watermark))).toBeGreaterThan(startedAt + 20 * MINUTE);
    await pass(pull, 2 * MINUTE);
    expect(kinds()).toEqual(['full', ...Array(14).fill('delta'), 'full']);
    expect(sent.at(-1)).toMatchObject({ timeoutMs: 30_000 });
  });

  it('does not hold up a read of the register', async () => {
    const syncLock = createSyncLock();
    const looks: unknown[] = [];
    const look = () => holdSyncLock(syncLock, { waitMs: 3_000, maxHoldMs: 6_000, timers: till.shop.time.timers });
    const pull = open({
      syncLock,
      async pause() {
        const release = await Promise.race([look(), new Promise<null>((resolve) => setImmediate(resolve, null))]);
        looks.push(release);
        release?.();
      },
    });
    pull.start();
    await pass(pull, 1);
    expect([looks.length > 1, looks.includes(null)]).toEqual([true, false]);
  });

  it.each<[string, number | null, number | null, number]>([
    ['the server, known before the request', 500_000, 999_000, 500_000],
    ['the answer, less the time it took', null, 900_000, 900_000 - 4_000],
    ['this computer, when no other tells', null, null, 0],
  ])('is followed by one for the changes since it began, by the clock of %s', async (_, serverLead, dateLead, lead) => {
    const { clock } = till.shop.time;
    const startedAt = clock.now();
    const pull = open({
      trusted: {
        serverNow: () => clock.now() + Number(serverLead),
        clockSkewMs: () => serverLead,
        isClockWrong: () => false,
      },
      transport: {
        async send(request) {
          sent.push(request);
          const answer = await till.transport.send(request);
          await till.shop.time.advance(4_000);
          return { ...answer, serverDateMs: dateLead === null ? null : startedAt + dateLead };
        },
      },
    });
    expect(await pull.runNow()).toMatchObject({ watermark: startedAt + lead });
    await pull.runNow();
    expect(sent[1]?.params).toEqual({ since: formatSince(startedAt + lead) });
  });

  const now = 1e12;
  const usual = {
    [PullKey.LastFull]: String(now),
    [PullKey.Watermark]: '1',
    [PullKey.Business]: '101',
    [PullKey.FullIncomplete]: '',
  };
  it.each([
    ['all is as usual', {}, false],
    ['nothing was ever pulled', { [PullKey.LastFull]: '' }, true],
    ['a snapshot was cut short', { [PullKey.FullIncomplete]: '5' }, true],
    ['there is no watermark', { [PullKey.Watermark]: 'x' }, true],
    ['it was another business', { [PullKey.Business]: '102' }, true],
    ['the clock was set back by four minutes', { [PullKey.LastFull]: String(now + 4 * MINUTE) }, false],
    ['the clock was set back by six', { [PullKey.LastFull]: String(now + 6 * MINUTE) }, true],
    ['half an hour has passed', { [PullKey.LastFull]: String(now - 30 * MINUTE) }, true],
  ])('decides whether to fetch everything when %s', (_, marks, due) => {
    const values = new Map<string, string>(Object.entries({ ...usual, ...marks }));
    const syncState = { get: (key: string) => values.get(key), set: () => {} };
    expect(createPullMarks({ syncState, now: () => now, fullEveryMs: 30 * MINUTE }).isFullDue(101)).toBe(due);
  });

  it('asks for changes from two minutes earlier on, in whole seconds of UTC and never before 1970', () => {
    expect(formatSince(Date.UTC(2026, 0, 5, 12) + 999.5)).toBe('2026-01-05 11:58:00');
    expect(formatSince(119_999)).toBe('1970-01-01 00:00:00');
  });
});

describe('a pull that fails', () => {
  it('keeps the old catalog and its marks when only half of the answer arrives', async () => {
    const pull = open();
    await pull.runNow();
    const [before, marks] = [products(), mark(PullKey.Watermark)];
    await till.shop.time.advance(MINUTE);
    for (const how of ['length', 'json']) {
      await till.fault({ path: '/v3/Synchronization/*' }, { kind: 'cutBody', how });
      const report = await pull.runNow({ full: true, force: true });
      expect(report).toMatchObject({ result: 'failed', kind: 'full', reason: how === 'json' ? 'http:200' : 'network:reset' });
    }
    expect([products(), mark(PullKey.Watermark), mark(PullKey.FullIncomplete)]).toEqual([before, marks, '']);
    expect(parseRecord(mark(PullKey.LastError))).toEqual({ reason: 'http:200', at: till.shop.time.clock.now() });
    expect(await pull.runNow({ force: true })).toMatchObject({ result: 'done', kind: 'full' });
  });

  it.each([
    ['a busy server', { kind: 'code', code: 1013, http: 503, retryAfter: 60 }, 'failed', 'unavailable', true],
    ['a proxy without a server', { kind: 'status', http: 502, body: 'html' }, 'failed', 'unavailable', true],
    ['a connection that breaks', { kind: 'reset' }, 'failed', 'network:reset', true],
    ['a refusal', { kind: 'code', code: 403, http: 403 }, 'failed', 'code:403', false],
    ['a page from elsewhere', { kind: 'status', http: 404, body: 'html' }, 'failed', 'http:404', false],
    ['a sign-in on another device', { kind: 'code', code: 1012, http: 401 }, 'sessionLost', 'LOGGED_IN_ELSEWHERE', false],
    ['an ended login', { kind: 'status', http: 401, body: 'empty' }, 'sessionLost', '401', false],
  ])('reports %s, and backs off only from an unavailable server', async (_, deed, result, reason, waits) => {
    await open().runNow();
    steps = [];
    await till.fault({ path: '/v3/Synchronization/*' }, deed, { times: 0 });
    expect(await open().runNow()).toMatchObject({ result, reason });
    expect(backoff.isActive()).toBe(waits);
    expect(steps).toEqual(result === 'sessionLost' ? [`lost ${reason}`] : []);
    if (waits) expect(await open().runNow()).toMatchObject({ result: 'skipped', reason: 'backoff' });
  });

  it('is tried again every ten seconds while there is nothing to sell, without delaying the uploads further', async () => {
    await till.fault({ path: '/v3/Synchronization/*' }, { kind: 'status', http: 503, body: 'html' }, { times: 3 });
    const pull = open();
    pull.start();
    await pass(pull, 1);
    const { blockedUntil } = backoff.snapshot();
    for (let look = 0; look < 3; look += 1) {
      expect(products()).toEqual([]);
      await pass(pull, 10_000);
    }
    expect(products()).toHaveLength(60);
    expect(backoff.snapshot()).toMatchObject({ failures: 1, blockedUntil });
  });

  it('because of a timeout starts no backoff', async () => {
    await till.fault({ path: '/v3/Synchronization/*' }, { kind: 'hang' });
    expect(await open({ firstPullTimeoutMs: 50 }).runNow()).toMatchObject({ reason: 'network:timeout' });
    expect(backoff.isActive()).toBe(false);
  });

  it('because everything takes too long is followed by a pull of the changes alone', async () => {
    let isSlow = false;
    const pull = open({
      transport: {
        send: async (request) =>
          isSlow && !request.path.endsWith('/Changes')
            ? failedAnswer(NetworkError.Timeout, 'TOTAL_TIMEOUT')
            : till.transport.send(request),
      },
    });
    pull.start();
    await pass(pull, 1);
    isSlow = true;
    pull.requestFull();
    for (const name of ['Sweets', 'Nuts']) {
      await category(name);
      events.length = 0;
      await pass(pull, 1);
      await pass(pull, 1);
      expect(events).toMatchObject([
        { result: 'failed', kind: 'full', reason: 'network:timeout' },
        { result: 'done', kind: 'delta', changed: expect.arrayContaining(['category']) },
      ]);
      await till.shop.time.advance(2 * MINUTE - 4);
    }
    isSlow = false;
    await pass(pull, 4);
    expect(events.at(-1)).toMatchObject({ result: 'done', kind: 'full' });
  });

  it('halfway through writing makes the next pull a full one', async () => {
    const { repositories, database } = till.shop;
    const applier = createPullApplier({
      driver: database.driver,
      repos: repositories,
      async checkpoint() {
        throw new Error('killed');
      },
    });
    await open().runNow();
    expect(await open({ applier }).runNow({ full: true })).toMatchObject({ result: 'failed', reason: 'applyFailed' });
    expect(mark(PullKey.FullIncomplete)).toBe(String(till.shop.time.clock.now()));
    expect(await open().runNow()).toMatchObject({ result: 'done', kind: 'full' });
    expect(mark(PullKey.FullIncomplete)).toBe('');
  });

  it.each([
    ['nobody is signed in', { getSession: () => null }, 'noSession'],
    ['there is no token', { hasToken: () => false }, 'noSession'],
    ['another program has the database', { holdsLease: () => false }, 'leaseBusy'],
    ['the cable is out', { isNetworkDown: () => true }, 'offline'],
  ])('sends no request while %s', async (_, more: Partial<PullSyncDeps>, reason) => {
    expect(await open(more).runNow()).toEqual({ result: 'skipped', reason });
    expect(sent).toEqual([]);
  });
});

it.each([
  ['before', false],
  ['and was pulled', true],
])('counts a sale once and accepts changes of the office after a fast clock is put right: sold %s', async (_, pulled) => {
  const { time, repositories, database } = till.shop;
  const { driver } = database;
  const view = createStockView({ driver, repos: repositories });
  const applier = createPullApplier({ driver, repos: repositories, stockBase: view.doneDeltasBefore });
  const pull = open({ applier });
  await pull.runNow({ full: true });
  const rice = products().find(({ stockInHand }) => Number(stockInHand) > 9)!;
  const uuid = String(rice.uuid);
  const shown = () => view.stockOf(parseRecord(repositories.entities.getByUuid(Entity.Product, uuid)?.json), uuid);
  const sell = async () => {
    const line = { uuid: crypto.randomUUID(), productUUID: uuid, quantity: 1, netPrice: 10 };
    const payments = [{ paymentTypeId: 2, paymentTotal: 10 }];
    const bill = { uuid: crypto.randomUUID(), status: 1, netPrice: 10, listOrderItems: [line], listOrderPayments: payments };
    expect(await till.counter.ask('POST', '/v3/Sales/Order/Create', bill)).toMatchObject({ code: '0' });
    await till.uploadAll();
  };
  const right = time.clock.now();
  const before = shown();
  time.setWall(right + 1440 * MINUTE);
  await sell();
  if (pulled) await pull.runNow({ full: true });
  await time.advance(MINUTE);
  await sell();
  const customers = async () => recordsOf((await till.counter.ask('GET', '/v3/Customer/list')).data);
  const customer = (await customers())[0]!;
  await till.counter.ask('PUT', '/v3/Customer/Update', { ...customer, displayName: 'Here' });
  const entry = { uuid: crypto.randomUUID(), customerUUId: customer.uuid, amount: 7, type: 1, paymentTypeId: 3 };
  expect(await till.counter.ask('POST', '/v3/Ledger/Create', entry)).toMatchObject({ code: '0' });
  await till.uploadAll();
  expect(shown()).toBe(before - 2);
  const balance = async () => (await customers()).find(({ uuid }) => uuid === customer.uuid)?.totalBalance;
  const owed = await balance();
  expect(owed).not.toBe(customer.totalBalance);

  time.setWall(right + 5 * MINUTE);
  expect(shown()).toBe(before - 2);
  await change('PUT', '/v3/Customer/Update', { ...customer, displayName: 'Office' });
  await till.fault({ path: '/v3/Synchronization/*' }, { kind: 'reset' });
  expect(await pull.runNow()).toMatchObject({ result: 'failed' });
  expect([shown(), await balance()]).toEqual([before - 2, owed]);
  for (const full of [false, true, false]) {
    await pull.runNow({ full, force: true });
    expect(await balance()).toBe(owed);
    expect(shown()).toBe(before - 2);
    const stored = repositories.entities.getByUuid(Entity.Customer, String(customer.uuid));
    expect(parseRecord(stored?.json)).toMatchObject({ displayName: 'Office' });
    await time.advance(MINUTE);
  }
});

describe('a request during a running pull', () => {
  it('gets the result of that pull, and another pull runs right after it', async () => {
    const pull = open();
    await pull.runNow();
    pull.start();
    const arrived = holdAnswers();
    const first = pull.runNow();
    const second = pull.runNow({ full: true });
    arrived();
    expect(await second).toBe(await first);
    await pass(pull, 1);
    expect(kinds()).toEqual(['full', 'delta', 'full']);
  });

  it('of the previous session abandons that pull and starts a new one', async () => {
    const pull = open();
    await pull.runNow();
    pull.start();
    const arrived = holdAnswers();
    const old = pull.runNow();
    await untilSent(2);
    till.session = { ...till.session!, businessId: 102 };
    pull.requestFull();
    arrived();
    expect(await old).toMatchObject({ result: 'skipped', reason: 'superseded' });
    const reports = events.length;
    await pass(pull, 1);
    expect(kinds()).toEqual(['full', 'delta', 'full']);
    expect(logged).toContainEqual(['pull-abandoned', { why: 'sessionChanged' }]);
    expect(events.length).toBe(reports + 1);
    expect(mark(PullKey.Business)).toBe('102');
    till.session = { ...till.session!, businessId: 101 };
  });
});

describe('a session that changes during a pull', () => {
  const sessions: [string, () => Session | null][] = [
    ['ended', () => ({ ...till.session!, state: SessionState.Reauth })],
    ['another user', () => ({ ...till.session!, userId: 999 })],
    ['another business', () => ({ ...till.session!, businessId: 102 })],
  ];

  it.each(sessions)('does not get the data pulled for the previous one: %s', async (_, next) => {
    const before = till.session;
    const arrived = holdAnswers();
    const pull = open();
    const report = pull.runNow();
    await untilSent(1);
    till.session = next();
    arrived();
    expect(await report).toMatchObject({ result: 'skipped', reason: 'sessionChanged' });
    expect([products(), mark(PullKey.Watermark)]).toEqual([[], undefined]);
    till.session = before;
  });

  it('is not ended by a 401 that answers the previous one', async () => {
    const before = till.session;
    await till.fault({ path: '/v3/Synchronization/*' }, { kind: 'code', code: 1012, http: 401 });
    const arrived = holdAnswers();
    const report = open().runNow();
    await untilSent(1);
    till.session = { ...till.session!, businessId: 102 };
    arrived();
    expect(await report).toMatchObject({ result: 'skipped', reason: 'sessionChanged' });
    expect(steps).toEqual([]);
    expect(logged).toContainEqual(['pull-stale-auth-ignored', { code: 1012, status: 401 }]);
    till.session = before;
  });

  it('holds back new pulls until the business is switched, for a minute at most', async () => {
    const pull = open();
    pull.start();
    await pass(pull, 1);
    const arrived = holdAnswers();
    const running = pull.runNow({ full: true });
    await untilSent(2);
    pull.cancelRunning();
    arrived();
    expect(await running).toMatchObject({ reason: 'superseded' });
    expect(await pull.runNow()).toEqual({ result: 'skipped', reason: 'switching' });
    pull.releaseHold();
    await pass(pull, 1);
    expect(kinds()).toEqual(['full', 'full', 'full']); // the abandoned full pull is made up for

    pull.cancelRunning();
    await pass(pull, MINUTE - 2);
    expect(kinds()).toHaveLength(3);
    await pass(pull, 3);
    expect(kinds()).toHaveLength(4);
  });
});

describe('a server that is back', () => {
  it('triggers a pull at once, and again every ten seconds until one succeeds', async () => {
    const pull = open();
    pull.start();
    await pass(pull, 1);
    backoff.onUnavailable(null, { serverAnswered: true });
    pull.onReconnect();
    await pass(pull, 1);
    expect(events.at(-1)).toMatchObject({ reason: 'backoff' });
    await pass(pull, 20_000);
    expect(kinds()).toHaveLength(1);
    await pass(pull, 10_000);
    expect(kinds()).toEqual(['full', 'delta']);
    expect(steps.at(-1)).toBe('refresh');
    await pass(pull, 10_000);
    expect(kinds()).toHaveLength(2);
  });
});

it('lets the parked edit of a customer succeed on retry by bringing his missing server id', async () => {
  const { entities, outbox } = till.shop.repositories;
  const uuid = crypto.randomUUID();
  const customer = { uuid, displayName: 'Asha', mobileNumberCountryCode: '91', mobileNumber: '9000000001' };
  await till.fault({ entity: 'customer' }, { kind: 'lostAnswer', how: 'reset' });
  await till.fault({ path: '/v3/Customer/list' }, { kind: 'refuse', message: 'Ask the owner.' });
  await till.counter.ask('POST', '/v3/Customer/Create', customer);
  await till.uploadAll();
  expect(outbox.rowsOfEntity(uuid)).toMatchObject([{ status: 'Done', needsId: 1, serverId: null }]);

  const { customer: known } = await till.counter.ask('GET', '/v3/Customer/list').then(({ data }) => ({
    customer: recordsOf(data).find((row) => row.uuid === uuid),
  }));
  await till.counter.ask('PUT', '/v3/Customer/Update', { ...known, displayName: 'Asha Rao' });
  await till.uploadAll();
  const parked = till.open();
  expect(parked).toMatchObject([{ op: 'Update', status: 'Conflict' }]);

  await open().runNow({ full: true, force: true });
  outbox.resolveConflict(parked[0]!.id, 'Retry');
  await till.uploadAll();
  expect(till.open()).toEqual([]);
  expect(await till.onCloud('customer', uuid)).toMatchObject({ fields: { displayName: 'Asha Rao' } });
  expect(parseRecord(entities.getByUuid(Entity.Customer, uuid)?.json)).toMatchObject({ displayName: 'Asha Rao' });
});

it('never pulls again after a stop, and drops the answer that is on its way', async () => {
  const pull = open();
  const arrived = holdAnswers();
  const report = pull.runNow();
  await untilSent(1);
  pull.stop();
  arrived();
  expect(await report).toMatchObject({ result: 'skipped', reason: 'stopped' });
  pull.start();
  await pass(pull, 30 * MINUTE);
  expect([kinds(), products()]).toEqual([['full'], []]);
  expect(isRecord(pull.status().last)).toBe(true);
});
