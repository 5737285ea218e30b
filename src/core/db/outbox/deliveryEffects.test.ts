import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { openTestDatabase, type TestDatabase } from '../../../../test/support/openTestDatabase.ts';
import { Entity } from '../../../contracts/entities.ts';
import { type Delivery, EntityType, Op } from '../../../contracts/outbox.ts';
import { createRepositories, type Repositories } from '../repositories.ts';
import { BALANCE_AT_DELIVERY, normaliseSettledInvoiceNos } from './deliveryEffects.ts';

const SHOP = 7;
const CREDIT = [
  { paymentTypeId: 2, paymentTotal: 5 },
  { paymentTypeId: '1', paymentTotal: 70 },
];

let database: TestDatabase;
let repositories: Repositories;

beforeEach(async () => {
  database = await openTestDatabase();
  repositories = createRepositories(database.driver);
});
afterEach(() => database.close());

/** Saves the record if it isn't stored yet, marks its upload as delivered, and returns the outbox row. */
function deliver(entityType: EntityType, op: Op, uuid: string, delivery: Delivery = {}, payload: unknown = {}) {
  const { outbox } = repositories;
  const payloadJson = typeof payload === 'string' ? payload : JSON.stringify(payload);
  const row = { entityType, entityUuid: uuid, op, payloadJson, userId: 1, businessId: SHOP, createdAt: 1 };
  const { id } = outbox.insertIgnore(row);
  outbox.markDelivered(id, delivery);
  return outbox.getById(id);
}

const store = (entity: Entity, uuid: string, json: object, businessId = SHOP) =>
  repositories.entities.putLocal(entity, uuid, json, { businessId });
const stored = (entity: Entity, uuid: string) => repositories.entities.getByUuid(entity, uuid);
const jsonOf = (entity: Entity, uuid: string) => JSON.parse(stored(entity, uuid)?.json ?? 'null');

describe('a delivered record', () => {
  test.each([
    [EntityType.Customer, Op.Create, Entity.Customer, 55],
    [EntityType.Customer, Op.Update, Entity.Customer, null],
    [EntityType.Shift, Op.Close, Entity.Shift, null],
    [EntityType.Order, Op.Update, Entity.SalesOrder, 55],
    [EntityType.Refund, Op.Create, Entity.SalesOrder, 55],
    [EntityType.Cash, Op.Create, Entity.CashTxn, 55],
    [EntityType.Ledger, Op.Update, Entity.LedgerEntry, null],
  ])('is marked as uploaded after %s %s, and takes the server id only if that is its own', (type, op, entity, serverId) => {
    store(entity, 'record', {});
    deliver(type, op, 'record', { serverId: 55 });
    expect(stored(entity, 'record')).toMatchObject({ localOnly: 0, serverId });
    expect(repositories.idMap.serverIdOf(entity, 'record')).toBe(serverId);
  });

  test('that is a deleted ledger entry stays deleted', () => {
    store(Entity.LedgerEntry, 'entry', {});
    deliver(EntityType.Ledger, Op.Delete, 'entry', { serverId: 55 });
    expect(stored(Entity.LedgerEntry, 'entry')).toMatchObject({ deleted: 1, localOnly: 0, serverId: null });
  });

  test('whose server id belongs to another record stays unsent', () => {
    store(Entity.SalesOrder, 'bill', { receiptNumber: '1' });
    repositories.idMap.put(Entity.SalesOrder, 'other', 55);
    const delivery = { serverId: 55, serverInvoiceNo: 'INV-1' };
    expect(() => deliver(EntityType.Order, Op.Create, 'bill', delivery)).toThrow(
      expect.objectContaining({ code: 'ID_MAP_CLASH' }),
    );
    expect(repositories.outbox.rowsOfEntity('bill')).toMatchObject([{ status: 'Pending', serverId: null }]);
    expect(stored(Entity.SalesOrder, 'bill')).toMatchObject({ localOnly: 1, json: '{"receiptNumber":"1"}' });
  });
});

describe("the customer's balance at the delivery", () => {
  const stampOf = (...delivered: Parameters<typeof deliver>) => {
    const payload = JSON.parse(deliver(...delivered)?.payloadJson ?? 'null');
    return payload[BALANCE_AT_DELIVERY];
  };

  beforeEach(() => {
    store(Entity.Customer, 'ann', { totalBalance: -70 });
    store(Entity.Customer, 'bob', { totalBalance: 'much' });
    store(Entity.SalesOrder, 'refund', { customerUUID: 'ann', listOrderPayments: CREDIT });
    store(Entity.SalesOrder, 'cash refund', { customerUUID: 'ann', listOrderPayments: [] });
    store(Entity.LedgerEntry, 'entry', { customerUUId: 'ann' });
    repositories.entities.upsertFromServer(Entity.Customer, {
      uuid: 'cat',
      serverId: 9,
      businessId: SHOP,
      json: { totalBalance: 3 },
    });
    store(Entity.LedgerEntry, 'pulled entry', { customerId: 9 });
  });

  test.each([
    ['a credit bill', EntityType.Order, Op.Create, 'bill', { customerUUID: ' ann ', listOrderPayments: CREDIT }, -70],
    [
      'a cash bill',
      EntityType.Order,
      Op.Create,
      'bill',
      { customerUUID: 'ann', listOrderPayments: [{ paymentTypeId: 2 }] },
      undefined,
    ],
    ['an edited bill', EntityType.Order, Op.Update, 'bill', { customerUUID: 'ann', listOrderPayments: CREDIT }, undefined],
    [
      'a customer that is not here',
      EntityType.Order,
      Op.Create,
      'bill',
      { customerUUID: 'eve', listOrderPayments: CREDIT },
      undefined,
    ],
    ['a balance that is none', EntityType.Order, Op.Create, 'bill', { customerUUID: 'bob', listOrderPayments: CREDIT }, 0],
    ['a refund of a credit bill', EntityType.Refund, Op.Create, 'refund', { request: {}, localNetPrice: 1 }, -70],
    ['a refund in cash', EntityType.Refund, Op.Create, 'cash refund', { request: {} }, undefined],
    ['a ledger entry', EntityType.Ledger, Op.Create, 'new entry', { customerUUID: 'ann', amount: 5 }, -70],
    ['an edited ledger entry', EntityType.Ledger, Op.Update, 'entry', { customerUUID: 'ann' }, undefined],
    ['a deleted ledger entry', EntityType.Ledger, Op.Delete, 'entry', { serverId: 4 }, -70],
    ['a deleted entry that came from the server', EntityType.Ledger, Op.Delete, 'pulled entry', { serverId: 4 }, 3],
  ])('is noted only for an upload that changes it: %s', (_case, type, op, uuid, payload, balance) => {
    expect(stampOf(type, op, uuid, {}, payload)).toBe(balance);
  });

  test('is noted once and never stops a delivery', () => {
    const noted = { customerUUId: 'ann', [BALANCE_AT_DELIVERY]: null };
    expect(stampOf(EntityType.Ledger, Op.Create, 'noted', {}, noted)).toBeNull();
    for (const payload of ['[]', 'no json']) {
      expect(deliver(EntityType.Ledger, Op.Create, payload, {}, payload)).toMatchObject({
        status: 'Done',
        payloadJson: payload,
      });
    }
  });
});

describe('the numbers that the server gave a bill', () => {
  test.each([
    ['free', '1001-2', '1001-2'],
    ["held by another shop's bill", '3000', '3000'],
    ['held by another bill', '2000', '1001'],
    ['blank', '  ', '1001'],
  ])('replace its receipt number if free in this shop: the new one is %s', (_case, serverReceiptNumber, receiptNumber) => {
    store(Entity.SalesOrder, 'bill', { receiptNumber: '1001' });
    store(Entity.SalesOrder, 'other', { receiptNumber: '2000' });
    store(Entity.SalesOrder, 'far', { receiptNumber: '3000' }, 8);
    expect(deliver(EntityType.Order, Op.Create, 'bill', { serverReceiptNumber })).toMatchObject({ status: 'Done' });
    expect(stored(Entity.SalesOrder, 'bill')).toMatchObject({ receiptNumber });
    expect(jsonOf(Entity.SalesOrder, 'bill')).toEqual({ receiptNumber });
  });

  test.each([
    [{ serverInvoiceNo: ' INV-1 ', serverPaymentStatus: 11 }, { invoiceNo: 'INV-1', paymentStatus: 11 }, 'issued'],
    [{ serverInvoiceNo: 5 as unknown as string }, { paymentStatus: 10 }, 'awaiting_payment'],
    [{ serverInvoiceNo: '', serverPaymentStatus: 12 }, { paymentStatus: 12 }, 'awaiting_payment'],
  ])('are stored and decide the invoice state: %o', (delivery, json, invoiceState) => {
    store(Entity.SalesOrder, 'bill', { paymentStatus: 10 });
    deliver(EntityType.Order, Op.Create, 'bill', delivery);
    expect(jsonOf(Entity.SalesOrder, 'bill')).toEqual(json);
    expect(stored(Entity.SalesOrder, 'bill')).toMatchObject({ invoiceState });
  });
});

describe('a payment from the ledger', () => {
  test('settles each of its bills only once, even when delivered twice', () => {
    for (const uuid of ['a', 'b', 'c']) store(Entity.SalesOrder, uuid, { paymentStatus: 10 });
    store(Entity.LedgerEntry, 'payment', { settlements: [{ orderUUID: 'a', amount: 5 }], settledInvoiceNos: ['INV-0'] });
    const delivery: Delivery = {
      autoSettlements: [
        { orderUUId: 'a', amount: 9, invoiceNo: 'INV-A' },
        { orderUUId: 'b', amount: 7 },
        { orderUUId: '', uuid: 'c', amount: 1 },
      ],
      settledInvoiceNos: { b: 'INV-B', c: '' },
    };
    deliver(EntityType.Ledger, Op.Create, 'payment', delivery);
    deliver(EntityType.Ledger, Op.Create, 'payment', delivery);
    expect(jsonOf(Entity.LedgerEntry, 'payment')).toEqual({
      settlements: [
        { orderUUID: 'a', amount: 5, invoiceNo: 'INV-A' },
        { orderUUId: 'b', amount: 7, invoiceNo: 'INV-B' },
      ],
      settledInvoiceNos: ['INV-0'],
    });
    expect(['a', 'b', 'c'].map((uuid) => jsonOf(Entity.SalesOrder, uuid))).toEqual([
      { paymentStatus: 11, invoiceNo: 'INV-A' },
      { paymentStatus: 11, invoiceNo: 'INV-B' },
      { paymentStatus: 11 },
    ]);
  });

  test('shows the amounts really paid for bills that owed less by then', () => {
    const named = ['a', 'b'].map((orderUUId) => ({ orderUUId, receiptNumber: `R-${orderUUId}`, amount: 5 }));
    store(Entity.LedgerEntry, 'payment', { settlements: named });
    deliver(EntityType.Ledger, Op.Create, 'payment', { settlements: [{ orderUUId: 'b', amount: 2 }] });
    expect(jsonOf(Entity.LedgerEntry, 'payment')).toEqual({ settlements: [{ ...named[1], amount: 2 }] });
  });

  test('keeps invoice numbers that name no bill, each once', () => {
    store(Entity.LedgerEntry, 'payment', { amount: 5 });
    const delivery = { settledInvoiceNos: ['INV-1', 'INV-2', 'INV-1'] as unknown as Record<string, string> };
    deliver(EntityType.Ledger, Op.Create, 'payment', delivery);
    deliver(EntityType.Ledger, Op.Create, 'payment', delivery);
    expect(jsonOf(Entity.LedgerEntry, 'payment')).toEqual({
      amount: 5,
      settlements: null,
      settledInvoiceNos: ['INV-1', 'INV-2'],
    });
  });

  test.each([
    [new Map([[' a ', ' INV-1 ']]), [{ billUuid: 'a', invoiceNo: 'INV-1' }], []],
    [{ a: 5, ' ': 'INV-1' }, [{ billUuid: 'a', invoiceNo: null }], []],
    [
      [{ orderUuid: 'a', invoiceNo: 'INV-1' }, { orderUUId: '', uuid: 'b' }, ' INV-2 ', '', 5, null],
      [{ billUuid: 'a', invoiceNo: 'INV-1' }],
      ['INV-2'],
    ],
    ['INV-1', [], []],
    [null, [], []],
  ])('finds the settled invoice numbers in %o', (value, pairs, loose) => {
    expect(normaliseSettledInvoiceNos(value)).toEqual({ pairs, loose });
  });
});
