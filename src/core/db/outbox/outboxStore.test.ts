import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { createManualTime, type ManualTime } from '../../../../test/support/manualTime.ts';
import { openTestDatabase, type TestDatabase } from '../../../../test/support/openTestDatabase.ts';
import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op, OutboxStatus, type OutboxStore, type QueuedRow } from '../../../contracts/outbox.ts';
import { createRepositories, type Repositories } from '../repositories.ts';
import { deleteDoneBatch } from './outboxStore.ts';

const SHOP = 7;

let database: TestDatabase;
let repositories: Repositories;
let outbox: OutboxStore;
let time: ManualTime;

beforeEach(async () => {
  time = createManualTime(1_000_000);
  database = await openTestDatabase();
  repositories = createRepositories(database.driver, { clock: time.clock });
  outbox = repositories.outbox;
});
afterEach(() => database.close());

const newRow = (changes: Partial<QueuedRow> = {}): QueuedRow => ({
  entityType: EntityType.Order,
  entityUuid: 'bill',
  op: Op.Create,
  payloadJson: '{"n":1}',
  userId: 3,
  businessId: SHOP,
  createdAt: 100,
  ...changes,
});

const insert = (changes: Partial<QueuedRow> = {}) => outbox.insertIgnore(newRow(changes)).id;
const uuidsOf = (rows: readonly { readonly entityUuid: string }[]) => rows.map(({ entityUuid }) => entityUuid);

/** Makes a row and brings it to this state with the calls that the uploads use; returns its id. */
function rowIn(status: OutboxStatus, changes: Partial<QueuedRow> = {}): number {
  const id = insert({ ...changes, status: status === OutboxStatus.Held ? status : OutboxStatus.Pending });
  if (status === OutboxStatus.InFlight) outbox.markInFlight(id);
  if (status === OutboxStatus.Done) outbox.markDelivered(id);
  if (status === OutboxStatus.Conflict) outbox.markConflict(id, { kind: 'Validation', message: 'no' });
  return id;
}

describe('a new row', () => {
  test.each([
    [{ entityType: 'Sale' as EntityType }, 'Unknown outbox entityType: Sale'],
    [{ op: 'Void' as Op }, 'Unknown outbox op: Void'],
    [{ status: OutboxStatus.Done }, 'New outbox rows are Pending or Held, got Done'],
    [{ entityUuid: ' ' }, 'entityUuid required'],
    [{ payloadJson: {} as string }, 'payloadJson must be a JSON string'],
  ])('that is invalid is refused: %o', (changes, message) => {
    expect(() => insert(changes)).toThrow(new TypeError(message));
    expect(outbox.countUnsent()).toBe(0);
  });

  test('gets a default priority, and its dependencies sorted and without duplicates', () => {
    insert({ entityType: EntityType.Shift, op: Op.Close, dependsOnUuids: 'b,,a,b', status: OutboxStatus.Held });
    insert({ dependsOnUuids: ['x', 'after:x', 5], priority: 9, isLegacy: true });
    expect(outbox.listOpen()).toMatchObject([
      { status: 'Held', priority: 4, dependsOnUuids: 'a,b', isLegacy: 0, updatedAt: 100 },
      { status: 'Pending', priority: 9, dependsOnUuids: 'after:x,x', isLegacy: 1 },
    ]);
  });

  test.each(Object.values(OutboxStatus))('changes nothing when its twin already exists as %s', (status) => {
    const id = rowIn(status);
    const before = outbox.getById(id);
    expect(outbox.insertIgnore(newRow({ payloadJson: '{"n":2}', userId: 4 }))).toEqual({ inserted: false, id });
    expect(outbox.getById(id)).toEqual(before);
  });

  test('that was already sent without an answer counts as tried, because the server may have it', () => {
    expect(outbox.getById(insert({ isMaybeThere: true }))).toMatchObject({ attempts: 1, needsId: 1 });
  });

  test('that may reopen its delivered twin sends that twin again, with its server id', () => {
    const id = insert();
    outbox.markDelivered(id, { serverId: 5 });
    const again = newRow({ payloadJson: '{"n":2}', userId: 4, createdAt: 900, reopenIfDone: true });
    expect(outbox.insertIgnore(again)).toEqual({ inserted: false, id, reopened: true });
    expect(outbox.getById(id)).toMatchObject({
      status: 'Pending',
      payloadJson: '{"n":2}',
      userId: 4,
      createdAt: 900,
      updatedAt: 900,
      serverId: 5,
    });
  });

  test.each([
    [OutboxStatus.Pending, 4, 900],
    [OutboxStatus.InFlight, 3, 1_000_000],
    [OutboxStatus.Conflict, 3, 1_000_000],
  ])('that may reopen its delivered twin does not change the payload of a %s twin', (status, userId, updatedAt) => {
    const id = rowIn(status);
    const again = newRow({ payloadJson: '{"n":2}', userId: 4, createdAt: 900, reopenIfDone: true });
    expect(outbox.insertIgnore(again)).toEqual({ inserted: false, id });
    expect(outbox.getById(id)).toMatchObject({ status, payloadJson: '{"n":1}', userId, updatedAt, createdAt: 100 });
  });
});

describe('a bill and its row', () => {
  const saveBill = () => repositories.entities.putLocal(Entity.SalesOrder, 'bill', { netPrice: 5 });
  const billIsThere = () => repositories.entities.getByUuid(Entity.SalesOrder, 'bill') !== undefined;

  test.each([
    ['without a row', () => ({ value: 1 }), 'must queue its outbox row'],
    ['with an empty list', () => ({ value: 1, outbox: [] }), 'must queue its outbox row'],
    ['with a broken second row', () => ({ value: 1, outbox: [newRow(), newRow({ entityUuid: '' })] }), 'entityUuid required'],
  ])('are both undone %s', (_case, result, message) => {
    const write = () =>
      outbox.writeWithOutbox(() => {
        saveBill();
        return result();
      });
    expect(write).toThrow(message);
    expect([billIsThere(), outbox.countUnsent()]).toEqual([false, 0]);
  });

  test('are saved together, or the bill alone when there is nothing to queue', () => {
    const written = outbox.writeWithOutbox(() => {
      saveBill();
      return { value: 'saved', outbox: [newRow(), newRow({ entityType: EntityType.OnlineOrderUsed })] };
    });
    expect(written).toMatchObject({ value: 'saved', outbox: [{ inserted: true }, { inserted: true }] });
    const merged = outbox.writeWithOutbox(() => ({ value: 1, outbox: newRow({ entityUuid: 'x' }), enqueue: false }));
    expect(merged).toEqual({ value: 1, outbox: [] });
    expect([billIsThere(), outbox.countUnsent()]).toEqual([true, 2]);
  });
});

describe('the states of a row', () => {
  test.each([
    [OutboxStatus.Held, 'is Held; only a Pending row can be sent', null],
    [OutboxStatus.Pending, null, null],
    [OutboxStatus.InFlight, null, null],
    [OutboxStatus.Done, 'is Done; only a Pending row can be sent', 'is Done; a Done row is never retried'],
    [OutboxStatus.Conflict, 'is Conflict; only a Pending row can be sent', null],
  ])('the state %s decides whether a row can be sent or tried again', (status, noSend, noRetry) => {
    const id = rowIn(status);
    const send = () => outbox.markInFlight(id);
    const retry = () => outbox.markRetry(id, { attempts: 2, failures: 1, refusals: 0, nextAttemptAt: 50, lastError: 'busy' }, 60);
    if (noSend) expect(send).toThrow(`outbox row ${id} ${noSend}`);
    else send();
    if (noRetry) expect(retry).toThrow(`outbox row ${id} ${noRetry}`);
    else {
      retry();
      expect(outbox.getById(id)).toMatchObject({ status: 'Pending', attempts: 2, nextAttemptAt: 50, lastError: 'busy' });
    }
  });

  test('a change of an unknown row or with invalid counters is refused', () => {
    const counters = { attempts: 1, failures: 0, refusals: 0, nextAttemptAt: 0, lastError: null };
    expect(() => outbox.markInFlight(99)).toThrow('outbox row 99 not found');
    expect(() => outbox.markRetry(99, counters)).toThrow('outbox row 99 not found');
    expect(() => outbox.markDelivered(99)).toThrow('outbox row 99 not found');
    const id = insert();
    expect(() => outbox.markRetry(id, { ...counters, failures: -1, refusals: Number.NaN })).toThrow(
      'markRetry: failures must be a number >= 0',
    );
  });

  test('a row in flight when the program ended is sent again and counts as tried, because the server may have it', () => {
    const id = insert();
    outbox.markRetry(id, { attempts: 4, failures: 2, refusals: 1, nextAttemptAt: 0, lastError: 'x' });
    outbox.markInFlight(id);
    rowIn(OutboxStatus.Conflict, { entityUuid: 'parked' });
    expect(outbox.resetInFlightOnStart()).toBe(1);
    const counted = { attempts: 5, failures: 2, refusals: 1, needsId: 1 };
    expect(outbox.getById(id)).toMatchObject({ status: 'Pending', ...counted, lastError: 'x' });
  });

  test.each([
    [{ serverId: 5 }, 5, 0],
    [{ needsId: true }, null, 1],
    [{ serverId: 0, needsId: true }, null, 1],
    [{ serverId: 1.5 }, null, 0],
    [{ serverId: -5 }, null, 0],
  ])('a delivery with %o ends the row and stores a valid server id', (delivery, serverId, needsId) => {
    const id = insert();
    outbox.markRetry(id, { attempts: 4, failures: 2, refusals: 1, nextAttemptAt: 9, lastError: 'x' });
    outbox.markDelivered(id, delivery);
    const done = { status: 'Done', attempts: 4, failures: 0, refusals: 0, nextAttemptAt: 0, lastError: null };
    expect(outbox.getById(id)).toMatchObject({ ...done, serverId, needsId });
    outbox.markDelivered(id, { serverId: 6 });
    expect(outbox.getById(id)).toMatchObject({ serverId: 6, needsId: 0 });
  });

  test.each([
    [OutboxStatus.Pending, true],
    [OutboxStatus.Held, true],
    [OutboxStatus.InFlight, false],
    [OutboxStatus.Done, false],
    [OutboxStatus.Conflict, false],
  ])('an edit can change a row that is %s: %s', (status, taken) => {
    const id = rowIn(status, { dependsOnUuids: ['shift'] });
    expect(outbox.updatePayloadIfWaiting(id, '{"n":2}')).toBe(taken);
    expect(outbox.getById(id)).toMatchObject({ payloadJson: taken ? '{"n":2}' : '{"n":1}', dependsOnUuids: 'shift' });
    outbox.updatePayloadIfWaiting(id, '{"n":3}', 'b,a');
    expect(outbox.getById(id)?.dependsOnUuids).toBe(taken ? 'a,b' : 'shift');
    outbox.updatePayloadIfWaiting(id, '{"n":4}', null);
    expect(outbox.getById(id)?.dependsOnUuids).toBe(taken ? '' : 'shift');
  });

  test('unsent rows are deleted together, or none of them when one is in flight', () => {
    const waiting = insert({ entityUuid: 'a' });
    const refused = rowIn(OutboxStatus.Conflict, { entityUuid: 'b' });
    const onItsWay = rowIn(OutboxStatus.InFlight, { entityUuid: 'c' });
    expect(() => outbox.deleteUnsentRows([waiting, refused, onItsWay])).toThrow(
      `outbox row ${onItsWay} is InFlight; only a row never sent can be dropped`,
    );
    expect(outbox.countUnsent()).toBe(3);
    expect(outbox.deleteUnsentRows([waiting, waiting, refused, 99, 1.5])).toBe(2);
    expect([uuidsOf(outbox.listOpen()), outbox.listOpenConflicts()]).toEqual([['c'], []]);
  });
});

describe('a sync problem', () => {
  test('of the same kind opens again and keeps the time when it first came up', () => {
    const id = insert();
    outbox.markConflict(id, { kind: 'Validation', message: 'first' }, 10);
    outbox.resolveConflict(id, 'Retry', 20);
    expect(outbox.listOpenConflicts()).toEqual([]);
    expect(outbox.getById(id)).toMatchObject({ status: 'Pending', lastError: 'first' });
    outbox.markConflict(id, { kind: 'Validation', message: 'second', amountDifference: 2 }, 30);
    outbox.markConflict(id, { kind: 'Unknown', message: 'third' }, 40);
    expect(outbox.listOpenConflicts({ businessId: SHOP })).toMatchObject([
      { kind: 'Unknown', message: 'third', createdAt: 40 },
      { kind: 'Validation', message: 'second', amountDifference: 2, createdAt: 10, resolvedAt: null, resolution: null },
    ]);
    expect(outbox.listOpenConflicts({ businessId: null })).toEqual([]);
    outbox.resolveConflict(id, 'Accept', 50);
    expect([outbox.getById(id)?.status, outbox.listOpenConflicts()]).toEqual(['Done', []]);
    expect(() => outbox.markConflict(id, { kind: 'Unknown', message: '' })).toThrow('is Done; it cannot become a conflict');
    expect(() => outbox.resolveConflict(id, 'Ignore' as 'Accept')).toThrow('bad resolution Ignore');
  });

  test('ends when a newer edit replaces the refused one', () => {
    const id = rowIn(OutboxStatus.Conflict);
    expect(outbox.supersedeRefused(id, '{"n":2}')).toBe(true);
    expect(outbox.getById(id)).toMatchObject({ status: 'Pending', payloadJson: '{"n":2}', lastError: null });
    expect(outbox.listOpenConflicts()).toEqual([]);
    expect(outbox.supersedeRefused(id, '{"n":3}')).toBe(false);
    expect(outbox.getById(id)?.payloadJson).toBe('{"n":2}');
  });

  test.each([
    [0.01, 0],
    [0.02, 1],
    [-0.02, 1],
    [Number.NaN, 0],
  ])('arises for a refund that differs by %d on the server: %d', (refundVariance, problems) => {
    const id = insert({ entityType: EntityType.Refund });
    outbox.markDelivered(id, { refundVariance }, 5);
    outbox.markDelivered(id, { refundVariance }, 6);
    expect(outbox.listOpenConflicts()).toHaveLength(problems);
    if (problems === 0) return;
    expect(outbox.listOpenConflicts()).toMatchObject([{ amountDifference: refundVariance, createdAt: 5 }]);
    outbox.resolveConflict(id, 'Retry');
    expect([outbox.getById(id)?.status, outbox.listOpenConflicts()]).toEqual(['Done', []]);
  });
});

describe('unsent rows', () => {
  test('are listed in upload order and counted, by user and business', () => {
    insert({ entityUuid: 'late', createdAt: 300 });
    insert({ entityUuid: 'early', createdAt: 200 });
    insert({ entityUuid: 'ann', entityType: EntityType.Customer, createdAt: 900, userId: null, businessId: null });
    rowIn(OutboxStatus.Done, { entityUuid: 'done' });
    expect(uuidsOf(outbox.listOpen())).toEqual(['ann', 'early', 'late']);
    expect(uuidsOf(outbox.listOpen({ businessId: null }))).toEqual(['ann']);
    expect(uuidsOf(outbox.listOpen({ businessId: SHOP, userId: 4 }))).toEqual([]);
    expect([outbox.countUnsent(), outbox.countUnsent({ businessId: SHOP })]).toEqual([3, 2]);
    expect([outbox.oldestUnsentCreatedAt(), outbox.oldestUnsentCreatedAt({ businessId: 8 })]).toEqual([200, null]);
    expect(uuidsOf(outbox.rowsOfEntity('done'))).toEqual(['done']);
  });

  test('name the bills that still lack an invoice number', () => {
    repositories.entities.putLocal(Entity.SalesOrder, 'b', { receiptNumber: 1001 });
    for (const op of [Op.Create, Op.Update]) insert({ entityUuid: 'b', op });
    insert({ entityUuid: 'a', entityType: EntityType.Refund });
    insert({ entityUuid: 'c', entityType: EntityType.Cash });
    const bills = [
      { uuid: 'a', receiptNumber: null },
      { uuid: 'b', receiptNumber: '1001' },
    ];
    expect(outbox.listUnsentBills()).toEqual(bills);
    expect(outbox.listUnsentBills({ businessId: SHOP, limit: 0.5 })).toEqual(bills.slice(0, 1));
  });

  test('are not listed among the rows delivered since a pull', () => {
    const types = [EntityType.Order, EntityType.Ledger];
    for (const [n, uuid] of ['first', 'second', 'third'].entries()) outbox.markDelivered(insert({ entityUuid: uuid }), {}, n);
    outbox.markDelivered(insert({ entityUuid: 'edit', op: Op.Update }), {}, 9);
    outbox.markDelivered(insert({ entityUuid: 'cash', entityType: EntityType.Cash }), {}, 9);
    insert({ entityUuid: 'waits' });
    const since = (filter: object) => uuidsOf(outbox.listDoneSince({ entityTypes: types, since: null, ...filter }));
    expect(since({})).toEqual(['third', 'second', 'first']);
    expect(since({ since: 1, limit: 1 })).toEqual(['third']);
    expect(since({ ops: [Op.Update] })).toEqual(['edit']);
    expect(since({ businessId: null })).toEqual([]);
    expect(since({ entityTypes: ["Order'"] })).toEqual([]);
  });
});

test('every connection to the database sees a freeze and its reason until the freeze is lifted', async () => {
  outbox.setFrozen(true, 'Signed in elsewhere');
  const other = createRepositories(await database.openAnother()).outbox;
  expect([other.isFrozen(), other.frozenReason()]).toEqual([true, 'Signed in elsewhere']);
  repositories.syncState.set('outbox.frozen', '0');
  expect(outbox.frozenReason()).toBeNull();
  outbox.setFrozen(true);
  expect([outbox.isFrozen(), outbox.frozenReason()]).toEqual([true, null]);
});

describe('the clean-up of delivered rows', () => {
  test.each([undefined, 500])('keeps rows that are newer, unsent or have an open problem (limit %s)', (limit) => {
    const variance = { refundVariance: 5 };
    outbox.markDelivered(insert({ entityUuid: 'old' }), {}, 10);
    outbox.markDelivered(insert({ entityUuid: 'looked at' }), variance, 10);
    outbox.resolveConflict(outbox.rowsOfEntity('looked at')[0]?.id ?? 0, 'Accept', 10);
    outbox.markDelivered(insert({ entityUuid: 'open problem' }), variance, 10);
    outbox.markDelivered(insert({ entityUuid: 'new' }), {}, 20);
    insert({ entityUuid: 'unsent', createdAt: 1 });
    expect(outbox.deleteDoneOlderThan(20, limit === undefined ? {} : { limit })).toBe(2);
    const left = database.driver.all<{ entityUuid: string }>('SELECT entityUuid FROM outbox ORDER BY id');
    expect(uuidsOf(left)).toEqual(['open problem', 'new', 'unsent']);
    expect(database.driver.all('SELECT entityUuid FROM sync_conflict')).toEqual([{ entityUuid: 'open problem' }]);
    expect(() => outbox.deleteDoneOlderThan(Number.NaN, { limit })).toThrow('cutoffMs must be epoch ms');
  });

  test.each([
    [0, 500],
    [0.5, 500],
    [undefined, 500],
    [-3, 1],
    [10_000, 600],
  ])('deletes the oldest rows first: limit %s takes %d of 600', (limit, taken) => {
    database.driver.transaction(() => {
      for (let n = 0; n < 600; n += 1) insert({ entityUuid: `bill ${n}` });
      database.driver.run("UPDATE outbox SET status = 'Done', updatedAt = 10000 - id");
    });
    expect(deleteDoneBatch(database.driver, 20_000, limit)).toBe(taken);
    const newest = database.driver.get<{ id: number | null }>('SELECT max(id) AS id FROM outbox');
    expect(newest?.id).toBe(taken === 600 ? null : 600 - taken);
  });
});
