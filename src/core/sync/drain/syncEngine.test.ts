import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import type { Session } from '../../../contracts/session.ts';
import type { ApiAnswer } from '../../../contracts/transport.ts';
import { createOpenHeads } from '../../db/outbox/openHeads.ts';
import { failedAnswer, toAnswer } from '../../net/apiAnswer.ts';
import { createSyncLock } from '../syncLock.ts';
import { classifyAnswer, type Outcome, type UploadNotice } from '../uploads/answers.ts';
import { createResolver } from '../uploads/sendTimeResolver.ts';
import { createSyncEngine, type SyncEngine, type SyncEngineOptions } from './syncEngine.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;

let shop: TestShop;
let session: Session | null;
let nextServerId: number;
beforeEach(async () => {
  shop = await openTestShop();
  session = shop.ask().session;
  nextServerId = 500;
});
afterEach(() => shop.close());

type Server = (row: OutboxRow) => Outcome | Promise<Outcome>;

const delivered: Server = () => {
  nextServerId += 1;
  return { cls: 'Delivered', delivery: { serverId: nextServerId } };
};
const says =
  (outcome: Outcome): Server =>
  () =>
    outcome;
const noConnection = says({ cls: 'Offline', serverAnswered: false, counted: true, retryAfterMs: null });
const busy = says({ cls: 'Offline', serverAnswered: true, counted: true, retryAfterMs: null });
const fails = says({ cls: 'Transient', message: 'Malformed answer' });
const refuses = says({ cls: 'Refused', code: 100, message: 'System exception' });

/** An engine whose server can be replaced while it runs; `sent` holds the uuids in the order they went out. */
function engineOf(server: Server, options: Partial<SyncEngineOptions> = {}) {
  const sent: string[] = [];
  const logged: string[] = [];
  const states: string[] = [];
  const cloud = { answer: server };
  const engine = createSyncEngine({
    store: shop.repositories.outbox,
    openHeads: createOpenHeads(shop.database.driver),
    resolver: createResolver(shop.repositories),
    syncLock: createSyncLock(),
    sender: {
      async send(row) {
        sent.push(row.entityUuid);
        return cloud.answer(row);
      },
    },
    clock: shop.time.clock,
    getSession: () => session,
    isPushEnabled: () => true,
    random: () => 0,
    log: (event) => logged.push(event),
    onStatus: ({ state }) => states.push(state),
    ...options,
  });
  return { engine, cloud, sent, logged, states };
}

const rowOf = (uuid: string) => shop.repositories.outbox.rowsOfEntity(uuid)[0]!;
const pass = (ms: number) => shop.time.advance(ms);

test('the first drain puts rows that a crash left in flight back to pending, even with uploads switched off', async () => {
  const bill = shop.sell();
  shop.repositories.outbox.markInFlight(rowOf(bill).id);
  const { engine, states, sent } = engineOf(delivered, { isPushEnabled: () => false });
  expect(await engine.drain()).toEqual({ result: 'PushDisabled', delivered: 0, conflicts: 0 });
  expect([rowOf(bill).status, states, sent]).toEqual(['Pending', ['PushDisabled'], []]);
  shop.repositories.outbox.markInFlight(rowOf(bill).id);
  await engine.drain();
  expect(rowOf(bill).status).toBe('InFlight');
});

test.each([
  ['nobody is signed in', () => (session = null), 'NoSession', 'Idle'],
  ['the session was taken over', () => (session = { ...session!, state: 'terminated' }), 'NoSession', 'Idle'],
  ['the session needs a sign-in', () => (session = { ...session!, state: 'reauth' }), 'Frozen', 'Reauth'],
  ['the outbox is frozen', () => shop.repositories.outbox.setFrozen(true), 'Frozen', 'Frozen'],
])('nothing is sent while %s', async (_case, arrange, result, state) => {
  shop.sell();
  arrange();
  const { engine, states, sent } = engineOf(delivered);
  expect([(await engine.drain()).result, states, sent]).toEqual([result, [state], []]);
});

test('a drain stops at the first row that finds no server, and a later one goes on in the same order', async () => {
  const bills: string[] = [];
  for (let n = 0; n < 6; n += 1) {
    bills.push(shop.sell());
    await pass(SECOND);
  }
  const { engine, cloud, sent, states, logged } = engineOf((row) =>
    row.entityUuid === bills[3] ? noConnection(row) : delivered(row),
  );
  expect(await engine.drain()).toMatchObject({ result: 'Retry', delivered: 3 });
  expect([sent, states]).toEqual([bills.slice(0, 4), ['Uploading', 'Offline']]);
  expect(rowOf(bills[3]!)).toMatchObject({ status: 'Pending', attempts: 1, lastError: 'Offline' });
  expect(logged).toContain('server-backoff');

  cloud.answer = delivered;
  await pass(29 * SECOND);
  expect(await engine.drain({ urgent: true })).toMatchObject({ result: 'Retry', delivered: 0 });
  await pass(SECOND); // its own wait isn't over, but only the server's counts now
  expect(await engine.drain()).toMatchObject({ result: 'Completed', delivered: 3 });
  expect(sent.slice(4)).toEqual(bills.slice(3));
});

test('"Sync now" tries at once, even during the wait for a busy server', async () => {
  shop.sell();
  const { engine, cloud, states } = engineOf(busy);
  await engine.drain();
  cloud.answer = delivered;
  expect((await engine.drain({ urgent: true })).result).toBe('Retry');
  expect([states.at(-1), engine.status().state]).toEqual(['Backoff', 'Backoff']);
  engine.allowManualAttempt();
  expect((await engine.drain({ urgent: true })).result).toBe('Completed');
});

test.each([
  ['a delivery', 30, delivered],
  ['a refusal', 30, refuses],
  ['the end of the session', 60, says({ cls: 'SessionLost', reason: '401' })],
])('after %s the next wait for a busy server is %d seconds', async (_case, seconds, answer) => {
  shop.sell();
  const { engine, cloud } = engineOf(busy);
  await engine.drain();
  cloud.answer = answer;
  await pass(MINUTE);
  await engine.drain();
  shop.repositories.outbox.setFrozen(false);
  shop.sell();
  cloud.answer = busy;
  await pass(MINUTE);
  await engine.drain();
  expect(engine.serverBackoff.remainingMs()).toBe(seconds * SECOND);
});

test('a request that never left this computer does not count as a try', async () => {
  const bill = shop.sell();
  const { engine, states } = engineOf(says({ cls: 'Offline', serverAnswered: false, counted: false, retryAfterMs: null }));
  expect((await engine.drain()).result).toBe('Retry');
  expect(rowOf(bill)).toMatchObject({ attempts: 0, nextAttemptAt: 0, lastError: 'Offline' });
  expect([states.at(-1), engine.serverBackoff.isActive()]).toEqual(['Offline', false]);
});

test('three refusals in a row park a bill; another fault in between starts the count again', async () => {
  const bill = shop.sell();
  const { engine, cloud } = engineOf(refuses);
  const seen: unknown[] = [];
  for (const answer of [refuses, refuses, fails, refuses, refuses, busy, refuses, refuses, refuses]) {
    cloud.answer = answer;
    await engine.drain();
    const { status, lastError, nextAttemptAt } = rowOf(bill);
    seen.push([status, lastError, (nextAttemptAt - shop.time.clock.now()) / SECOND]);
    await pass(15 * MINUTE);
  }
  expect(seen).toEqual([
    ['Pending', 'Server refused (1 of 3): System exception', 30],
    ['Pending', 'Server refused (2 of 3): System exception', 60],
    ['Pending', 'Server unavailable', 120],
    ['Pending', 'Server refused (1 of 3): System exception', 240],
    ['Pending', 'Server refused (2 of 3): System exception', 480],
    ['Pending', 'Offline', 900],
    ['Pending', 'Server refused (1 of 3): System exception', 900],
    ['Pending', 'Server refused (2 of 3): System exception', 900],
    ['Conflict', 'Rejected by server: System exception', 900],
  ]);
});

test('each try of a bill is logged with its outcome', async () => {
  const bill = shop.sell();
  const lines: unknown[] = [];
  const { engine, cloud } = engineOf(busy, { log: (event, data) => event === 'upload' && lines.push(data) });
  for (const answer of [busy, refuses, delivered]) {
    cloud.answer = answer;
    await engine.drain();
    await pass(15 * MINUTE);
  }
  const ofBill = { uuid: bill, type: 'Order', op: 'Create' };
  expect(lines).toEqual([
    { ...ofBill, attempt: 1, outcome: 'Offline', status: 'Pending' },
    { ...ofBill, attempt: 2, outcome: 'Refused', code: 100, status: 'Pending' },
    { ...ofBill, attempt: 3, outcome: 'Delivered', status: 'Done' },
  ]);
});

test('a row that keeps failing without a reason is parked after 25 tries', async () => {
  const bill = shop.sell();
  const { engine } = engineOf(fails);
  for (let attempt = 1; attempt < 25; attempt += 1) {
    expect((await engine.drain()).result).toBe('Retry');
    await pass(15 * MINUTE);
  }
  expect(rowOf(bill).status).toBe('Pending');
  expect(await engine.drain()).toMatchObject({ result: 'Completed', conflicts: 1 });
  expect(rowOf(bill)).toMatchObject({ status: 'Conflict', attempts: 25, lastError: 'Server unavailable' });
});

test('rows that depend on a parked bill wait and are sent together with it, while its shift closes and the next one opens', async () => {
  const { outbox } = shop.repositories;
  const queue = (entityType: EntityType, op: Op, entityUuid: string, dependsOnUuids: string[] = []) =>
    outbox.insertIgnore({
      entityType,
      op,
      entityUuid,
      dependsOnUuids,
      payloadJson: '{}',
      userId: 5,
      businessId: BUSINESS,
      createdAt: 1,
    });
  queue(EntityType.Shift, Op.Create, 'next', ['after:shift']);
  queue(EntityType.Shift, Op.Close, 'shift', ['shift', 'bill', 'refund']);
  queue(EntityType.Refund, Op.Create, 'refund', ['bill', 'shift']);
  queue(EntityType.Order, Op.Create, 'bill', ['shift']);
  queue(EntityType.Shift, Op.Create, 'shift');
  queue(EntityType.Customer, Op.Create, 'customer');
  const { engine, cloud, sent } = engineOf(({ entityUuid, ...row }) =>
    entityUuid === 'bill' ? { cls: 'Permanent', kind: 'Validation', message: 'Wrong tax' } : delivered({ entityUuid, ...row }),
  );
  expect(await engine.drain()).toEqual({ result: 'Completed', delivered: 4, conflicts: 1 });
  expect(sent).toEqual(['customer', 'shift', 'bill', 'shift', 'next']);
  cloud.answer = delivered;
  outbox.resolveConflict(rowOf('bill').id, 'Retry');
  expect(await engine.drain()).toEqual({ result: 'Completed', delivered: 2, conflicts: 0 });
  expect(sent.slice(5)).toEqual(['bill', 'refund']);
});

test('the end of an earlier session stops the drain but not the session that is signed in now', async () => {
  const bill = shop.sell();
  const lost: string[] = [];
  const { engine, logged, states } = engineOf(
    () => {
      session = { ...session!, orgKey: 'another' };
      return { cls: 'SessionLost', reason: '401' };
    },
    { onSessionLost: (reason) => lost.push(reason) },
  );
  expect((await engine.drain()).result).toBe('Retry');
  expect([lost, shop.repositories.outbox.isFrozen(), rowOf(bill).attempts]).toEqual([[], false, 0]);
  expect([logged, states.at(-1)]).toEqual([['stale-session-lost-ignored', 'upload'], 'Idle']);
});

test('a bill sold during a drain joins it, and rows waiting from earlier drains are tried again', async () => {
  const first = shop.sell();
  const { engine, cloud, sent } = engineOf(fails);
  await engine.drain();
  const second = shop.sell();
  let third = '';
  cloud.answer = (row) => {
    if (row.entityUuid !== second) return delivered(row);
    third = shop.sell();
    expect([engine.offerRerun(), engine.isRunning]).toEqual([true, true]);
    return fails(row);
  };
  expect(await engine.drain()).toMatchObject({ result: 'Retry', delivered: 2 });
  expect(sent).toEqual([first, second, first, third]);
  expect([engine.offerRerun(), rowOf(second).attempts]).toEqual([false, 1]);
});

test('a drain that keeps finding new bills ends after ten rounds and asks to be run again', async () => {
  shop.sell();
  const { engine } = engineOf((row) => {
    shop.sell();
    engine.offerRerun();
    return delivered(row);
  });
  expect(await engine.drain()).toEqual({ result: 'Retry', delivered: 10, conflicts: 0 });
});

test('a row that the counter changes during a drain is sent as changed, and a deleted one not at all', async () => {
  const { outbox } = shop.repositories;
  const slow = shop.sell();
  await pass(SECOND);
  const edited = shop.sell();
  const named = shop.sell();
  const dropped = shop.queue(EntityType.Ledger, Op.Create, randomUUID(), {});
  const bodies: string[] = [];
  const { engine, sent } = engineOf((row) => {
    bodies.push(row.payloadJson);
    if (row.entityUuid === slow) {
      outbox.updatePayloadIfWaiting(rowOf(edited).id, '{"netPrice":99}');
      outbox.deleteUnsentRows([dropped]);
      shop.queue(EntityType.Customer, Op.Create, 'asha', {});
      outbox.updatePayloadIfWaiting(rowOf(named).id, '{"customerUUID":"asha"}', ['asha']);
    }
    return delivered(row);
  });
  expect(await engine.drain()).toMatchObject({ result: 'Completed', delivered: 4 });
  expect([sent, bodies[1]]).toEqual([[slow, edited, 'asha', named], '{"netPrice":99}']);
});

test('a cancelled drain finishes its current row, and the next drain sends the rest', async () => {
  shop.sell();
  shop.sell();
  const { engine, cloud } = engineOf(async (row) => {
    engine.cancel();
    return delivered(row);
  });
  const drains = [engine.drain(), engine.drain()];
  await engine.whenIdle();
  expect(await Promise.all(drains)).toMatchObject([
    { result: 'Retry', delivered: 1 },
    { result: 'Completed', delivered: 1 },
  ]);
  cloud.answer = delivered;
  expect((await engine.drain()).result).toBe('Completed');
});

test('each step of an upload gives way to the cashier', async () => {
  const bill = shop.sell();
  const turns: (() => void)[] = [];
  const { engine, sent } = engineOf(delivered, { pause: () => new Promise<void>((resolve) => turns.push(resolve)) });
  const drain = engine.drain();
  const look = async () => {
    await new Promise((resolve) => setImmediate(resolve));
    return [turns.length, sent.length, rowOf(bill).status];
  };
  expect(await look()).toEqual([1, 0, 'Pending']);
  turns[0]?.();
  expect(await look()).toEqual([2, 1, 'InFlight']);
  turns[1]?.();
  expect((await drain).result).toBe('Completed');

  shop.sell();
  const second = engine.drain();
  await look();
  engine.cancel();
  turns[2]?.();
  expect([(await second).result, sent.length]).toEqual(['Retry', 1]);
});

test('a server id that already belongs to another record parks the bill; a full disk only delays it', async () => {
  const [known, clashing] = [shop.sell(), shop.sell()];
  const { outbox, idMap } = shop.repositories;
  idMap.put(Entity.SalesOrder, 'elsewhere', 501);
  const { engine, logged } = engineOf((row) => (row.entityUuid === known ? delivered(row) : fails(row)));
  await engine.drain();
  expect(rowOf(known)).toMatchObject({
    status: 'Conflict',
    lastError: expect.stringMatching(/^Saved on the server, but its id is already used by another record here: id_map clash/),
  });
  expect(logged).toContain('delivery-not-recorded');

  const fullDisk = {
    ...outbox,
    markDelivered() {
      throw Object.assign(new Error('database or disk is full'), { code: 'SQLITE_FULL' });
    },
  };
  await pass(MINUTE);
  expect(await engineOf(delivered, { store: fullDisk }).engine.drain()).toMatchObject({ result: 'Retry', delivered: 0 });
  expect(rowOf(clashing)).toMatchObject({ status: OutboxStatus.Pending, attempts: 2, lastError: 'Server unavailable' });
});

test('a database error ends the drain, but the next drain works again', async () => {
  shop.sell();
  const { outbox } = shop.repositories;
  let broken = true;
  const store = {
    ...outbox,
    markInFlight(id: number) {
      if (broken) throw new Error('database is locked');
      outbox.markInFlight(id);
    },
  };
  const { engine, logged } = engineOf(delivered, { store });
  expect((await engine.drain()).result).toBe('Retry');
  expect(logged).toEqual(['drain-failed']);
  broken = false;
  expect((await engine.drain()).result).toBe('Completed');
});

const answered = (httpStatus: number, bodyText: string) => toAnswer({ httpStatus, headers: {}, bodyText }, 0);
const LOST = failedAnswer('reset');
const REFUSED = answered(200, '{"code":-1,"message":"Not this one"}');
const MAY_PASS = answered(200, '{"code":100}');
test.each<[string, readonly ApiAnswer[], boolean]>([
  ['a lost answer', [LOST, REFUSED], true],
  ['half an answer', [answered(200, '{"code":'), REFUSED], true],
  ['a proxy that waited in vain', [answered(504, ''), REFUSED], true],
  ['a lost answer, and again after "Retry"', [LOST, REFUSED, REFUSED], true],
  ['nothing before', [REFUSED], false],
  ['a refusal and "Retry"', [REFUSED, REFUSED], false],
  ['a time without the internet', [failedAnswer('offline'), REFUSED], false],
  ['a line that led nowhere', [failedAnswer('timeout', 'CONNECT_TIMEOUT'), REFUSED], false],
  ['a busy server', [answered(503, ''), answered(200, '{"code":1013}'), answered(429, ''), REFUSED], false],
  ['two refusals that may pass', [MAY_PASS, MAY_PASS, MAY_PASS], false],
])('the till knows whether the server’s stock may include a bill that was refused after %s', async (_, answers, isInDoubt) => {
  const { outbox } = shop.repositories;
  const bill = shop.sell({ listOrderItems: [{ uuid: 'line', productUUID: 'milk', quantity: 3 }] });
  for (const answer of answers) {
    if (rowOf(bill).status === 'Conflict') outbox.resolveConflict(rowOf(bill).id, 'Retry');
    const { engine } = engineOf(says(classifyAnswer(answer))); // each after a restart
    await engine.drain({ urgent: true });
  }
  expect(rowOf(bill).status).toBe('Conflict');
  expect(shop.deps.stockInDoubt(0, 0).has('milk')).toBe(isInDoubt);
});

test('the cashier is told when a bill is uploaded without its online order', async () => {
  const bill = shop.sell();
  const notice: UploadNotice = {
    type: 'onlineOrderUnlinked',
    reason: 'onlineOrderBilled',
    onlineOrderId: 4,
    orderNo: 7,
    status: 'Completed',
    receiptNumber: '17',
  };
  const told: unknown[] = [];
  const { engine } = engineOf(says({ cls: 'AlreadyApplied', notice }), { onNotice: (news) => told.push(news) });
  await engine.drain();
  expect(told).toEqual([{ ...notice, entityUuid: bill }]);
  expect(rowOf(bill)).toMatchObject({ status: 'Done', needsId: 1 });
});

test('a new sign-in resumes frozen uploads after the drain that is still running', async () => {
  shop.sell();
  const { engine, cloud, states }: { engine: SyncEngine; cloud: { answer: Server }; states: string[] } = engineOf(
    says({ cls: 'SessionLost', reason: '401' }),
  );
  const drain = engine.drain();
  const resumed = engine.resume();
  expect((await drain).result).toBe('Frozen');
  await resumed;
  expect(states).toEqual(['Uploading', 'Reauth', 'Idle']);
  cloud.answer = delivered;
  expect((await engine.drain()).result).toBe('Completed');
});
