import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { type Counter, counterOf } from '../../../../test/support/counterOf.ts';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { ConflictKind, Op, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import { ALREADY_DELETED } from '../../../rules/shop/customers/ledgerEntries.ts';
import { type JsonRecord, parseRecord, utcStamp } from '../../../rules/values.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import { UPLOADING_TRY_AGAIN } from '../../routes/uploadHold.ts';
import { createLedgerCreate, createLedgerDelete, createLedgerUpdate } from './ledger.ts';
import { unsentLedgerDeltaOf } from './ledgerDeltas.ts';

let shop: TestShop;
let counter: Counter;
let customerUUId: string;
beforeEach(async () => {
  shop = await openTestShop();
  counter = counterFor(shop.deps);
  customerUUId = shop.addCustomer({ displayName: 'Asha' });
});
afterEach(() => shop.close());

const counterFor = (deps: HandlerDeps) =>
  counterOf(shop, {
    ledgerCreate: createLedgerCreate(deps),
    ledgerUpdate: createLedgerUpdate(deps),
    ledgerDelete: createLedgerDelete(deps),
  });

const create = (body: JsonRecord = {}) =>
  counter.ask('POST', '/v3/Ledger/Create', { uuid: randomUUID(), customerUUId, type: 1, amount: 100, ...body });
const edit = (body: JsonRecord) => counter.ask('PUT', '/v3/Ledger/Update', body);
const remove = (body: JsonRecord) => counter.ask('DELETE', '/v3/Ledger/Delete', body);

const rowsOf = (uuid: string) => shop.repositories.outbox.rowsOfEntity(uuid);
const rowOf = (uuid: string, op: Op): OutboxRow => rowsOf(uuid).find((row) => row.op === op)!;
const waitingOf = (uuid: string) =>
  rowsOf(uuid)
    .filter(({ status }) => status !== OutboxStatus.Done)
    .map(({ op, status, payloadJson }) => [op, status, parseRecord(payloadJson).comment]);
const entryOf = (uuid: string) => shop.repositories.entities.getByUuid(Entity.LedgerEntry, uuid);
const owed = () => unsentLedgerDeltaOf(shop.deps, BUSINESS, customerUUId);

async function createOne(body: JsonRecord = {}): Promise<string> {
  const uuid = randomUUID();
  await create({ uuid, comment: 'first', ...body });
  return uuid;
}

function refuse(uuid: string, op: Op): void {
  const { id } = rowOf(uuid, op);
  shop.repositories.outbox.markInFlight(id);
  shop.repositories.outbox.markConflict(id, { kind: ConflictKind.Validation, message: 'refused' });
}

describe('a new entry', () => {
  const amountError = { code: 101, errorList: [{ field: 'amount', errors: ['Amount must be greater than zero'] }] };
  it.each<[JsonRecord, JsonRecord]>([
    [
      { uuid: '1', amount: 0 },
      { code: 101, errorList: [{ field: 'uuid', errors: ['Please enter a valid uuid'] }] },
    ],
    [{ amount: 0, customerUUId: null }, amountError],
    [{ amount: -5 }, amountError],
    [{ amount: 'abc' }, amountError],
    [{ amount: Number.POSITIVE_INFINITY }, amountError],
    [{ customerUUId: randomUUID() }, { code: -1, message: 'No data found' }],
    [
      { customerUUId: null, customerId: 1 },
      { code: -1, message: 'No data found' },
    ],
  ])('is refused with %j', async (body, refusal) => {
    expect(await create(body)).toMatchObject(refusal);
    expect(shop.repositories.outbox.countUnsent()).toBe(0);
  });

  it('needs a customer who is not deleted', async () => {
    shop.repositories.entities.markDeleted(Entity.Customer, customerUUId);
    expect(await create()).toMatchObject({ code: -1 });
  });

  it('is stored and queued for upload once, and changes the balance at once', async () => {
    const uuid = randomUUID();
    const first = await create({ uuid });
    expect(first).toMatchObject({ code: '0', details: { id: expect.any(Number) } });
    expect(await create({ uuid, amount: 7 })).toEqual(first);
    expect(parseRecord(entryOf(uuid)?.json)).toEqual({ uuid, customerUUId, type: 1, amount: 100, userId: 5 });
    expect(rowsOf(uuid)).toHaveLength(1);
    expect(owed()).toBe(100);
  });

  it('is uploaded with the field names of the cloud’s ledger, whatever names the page used', async () => {
    const [uuid, bill] = [randomUUID(), randomUUID()];
    const settlements = [{ orderUUID: bill, amount: 5 }];
    await create({ uuid, customerUUId: undefined, customerUUID: customerUUId, settlements });
    const sent = { uuid, type: 1, amount: 100, customerUUId, settlements: [{ orderUUId: bill, amount: 5 }] };
    expect(parseRecord(rowOf(uuid, Op.Create).payloadJson)).toEqual(sent);
    expect(parseRecord(entryOf(uuid)?.json)).toEqual({ ...sent, userId: 5 });
  });

  it.each<[string, unknown, boolean, readonly string[]]>([
    ['no list', undefined, true, []],
    ['an empty list', [], true, []],
    ['two bills', [{ orderUUId: 'A' }, { orderUUID: 'B' }], false, ['A', 'B']],
    ['a bill without a uuid', [{ amount: 5 }], false, []],
    ['odd things', [null, 'x', { orderUUId: 'after:*' }], false, []],
  ])('with %s to settle waits for the bills that it names, or is settled automatically', async (_, given, autoSettle, bills) => {
    const uuids: Record<string, string> = { A: randomUUID(), B: randomUUID() };
    const settlements = JSON.parse(JSON.stringify(given ?? null), (_key, value) => uuids[value] ?? value);
    const uuid = await createOne({ settlements });
    const { dependsOnUuids, payloadJson } = rowOf(uuid, Op.Create);
    expect(new Set(dependsOnUuids.split(','))).toEqual(new Set([customerUUId, ...bills.map((bill) => uuids[bill])]));
    expect(parseRecord(payloadJson).autoSettle).toBe(autoSettle ? true : undefined);
    expect(parseRecord(entryOf(uuid)?.json)).not.toHaveProperty('autoSettle');
  });
});

it('a payment for more than fifty bills is split into several entries, each with its own bills', async () => {
  const settlements = Array.from({ length: 55 }, () => ({ orderUUId: randomUUID(), amount: 0.1 }));
  const uuid = await createOne({ amount: 6, settlements });
  await create({ uuid, amount: 6, settlements }); // the key was pressed again
  const sent = shop.repositories.outbox.listOpen().map(({ payloadJson }) => parseRecord(payloadJson));
  expect(sent.map(({ amount }) => amount)).toEqual([5, 1]);
  expect(sent.flatMap((entry) => entry.settlements)).toEqual(settlements);
  expect([sent[0]?.uuid, owed()]).toEqual([uuid, 6]);
});

describe('an entry', () => {
  // Name of the state, how an entry gets into it, and the outbox rows after an edit and after a deletion.
  const { Pending, Conflict } = OutboxStatus;
  it.each<[string, (uuid: string) => unknown, unknown[], unknown[]]>([
    ['waiting', () => {}, [[Op.Create, Pending, 'new']], []],
    ['refused', (uuid) => refuse(uuid, Op.Create), [[Op.Create, Pending, 'new']], []],
    ['uploaded', (uuid) => shop.deliver(uuid), [[Op.Update, Pending, 'new']], [[Op.Delete, Pending, undefined]]],
    [
      'uploaded, with an edit waiting',
      async (uuid) => {
        shop.deliver(uuid);
        await edit({ uuid, comment: 'second' });
      },
      [[Op.Update, Pending, 'new']],
      [
        [Op.Update, Pending, 'second'],
        [Op.Delete, Pending, undefined],
      ],
    ],
    [
      'uploaded, with a refused edit',
      async (uuid) => {
        shop.deliver(uuid);
        await edit({ uuid, comment: 'second' });
        refuse(uuid, Op.Update);
      },
      [[Op.Update, Pending, 'new']],
      [
        [Op.Update, Conflict, 'second'],
        [Op.Delete, Pending, undefined],
      ],
    ],
    [
      'uploaded, with an uploaded edit',
      async (uuid) => {
        shop.deliver(uuid);
        await edit({ uuid, comment: 'second' });
        shop.deliver(uuid, Op.Update);
      },
      [[Op.Update, Pending, 'new']],
      [[Op.Delete, Pending, undefined]],
    ],
  ])('that is %s can be edited and deleted', async (_, bringAbout, afterEdit, afterDelete) => {
    const edited = await createOne();
    await bringAbout(edited);
    expect(await edit({ uuid: edited, comment: 'new' })).toMatchObject({ code: '0', details: { id: expect.any(Number) } });
    expect(waitingOf(edited)).toEqual(afterEdit);
    expect(parseRecord(entryOf(edited)?.json)).toMatchObject({ amount: 100, comment: 'new' });

    const removed = await createOne();
    await bringAbout(removed);
    expect(await remove({ uuid: removed })).toMatchObject({ code: '0' });
    expect(waitingOf(removed)).toEqual(afterDelete);
    expect(entryOf(removed)?.deleted).toBe(1);
  });

  it('cannot be edited or deleted while it is uploading', async () => {
    const uuid = await createOne();
    shop.repositories.outbox.markInFlight(rowOf(uuid, Op.Create).id);
    expect(await edit({ uuid, comment: 'new' })).toEqual({ code: -1, message: UPLOADING_TRY_AGAIN });
    expect(await remove({ uuid })).toEqual({ code: -1, message: UPLOADING_TRY_AGAIN });
    expect(entryOf(uuid)).toMatchObject({ deleted: 0, json: expect.stringContaining('first') });
  });

  it('is deleted once: a second tap changes nothing, and a later try gets an error', async () => {
    const uuid = await createOne({ type: 2, amount: 40 });
    shop.deliver(uuid);
    await createOne();
    const first = await remove({ uuid });
    expect(owed()).toBe(140);
    expect(await remove({ uuid })).toEqual(first);
    expect(await edit({ uuid, comment: 'x' })).toEqual({ code: -1, message: ALREADY_DELETED });
    shop.deliver(uuid, Op.Delete);
    expect(await remove({ uuid })).toEqual({ code: -1, message: ALREADY_DELETED });
    expect(rowsOf(uuid)).toHaveLength(2);
  });

  it('is edited and deleted in the cloud by its server id, with the time of the change', async () => {
    const uuid = await createOne();
    const serverId = shop.deliver(uuid);
    const updatedDate = utcStamp(shop.time.clock.now());
    await edit({ serverId });
    expect(parseRecord(rowOf(uuid, Op.Update).payloadJson)).toEqual({ serverId, comment: '', updatedDate });
    await remove({ id: serverId, updatedDate: '2026-01-06 10:00:00' });
    expect(rowOf(uuid, Op.Delete)).toMatchObject({
      payloadJson: JSON.stringify({ serverId, updatedDate: '2026-01-06 10:00:00' }),
      dependsOnUuids: `after:${uuid}`,
    });
  });

  it('that belongs to a bill cannot be edited or deleted by itself', async () => {
    const uuid = await createOne({ type: 2, dueReceiptNumber: 'INV-7' });
    expect(await edit({ uuid, comment: 'x' })).toMatchObject({ code: -1, message: expect.stringContaining('bill #INV-7') });
    expect(await remove({ uuid })).toMatchObject({ code: -1, message: expect.stringContaining('Refund the bill') });
    expect(waitingOf(uuid)).toEqual([[Op.Create, OutboxStatus.Pending, 'first']]);
  });

  it('that waits to upload keeps its time when its comment is edited, and so stays in its shift', async () => {
    const uuid = await createOne({ updatedDate: '2026-01-05 09:00:00' });
    await edit({ uuid, comment: 'new', updatedDate: '2026-01-05 18:00:00' });
    expect(parseRecord(rowOf(uuid, Op.Create).payloadJson)).toMatchObject({ comment: 'new', updatedDate: '2026-01-05 09:00:00' });
  });

  it('keeps its old comment when its upload ends during the edit', async () => {
    const uuid = await createOne();
    const stale = shop.repositories.outbox.listOpen();
    shop.deliver(uuid);
    counter = counterFor({ ...shop.deps, openOutbox: { listOpen: () => stale } });
    expect(await edit({ uuid, comment: 'new' })).toMatchObject({ error: { code: 'LOCAL_ERROR' } });
    expect(parseRecord(entryOf(uuid)?.json).comment).toBe('first');
  });

  it.each([{}, { serverId: 77 }, { uuid: '%' }, { id: "1' OR 1=1" }])('is not found by %j', async (body) => {
    await createOne();
    expect(await edit(body)).toEqual({ code: -1, message: 'No data found' });
    expect(await remove(body)).toEqual({ code: -1, message: 'No data found' });
  });
});
