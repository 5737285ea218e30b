import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { openTestDatabase, type TestDatabase } from '../../../../test/support/openTestDatabase.ts';
import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import { type JsonRecord, parseRecord } from '../../../rules/values.ts';
import { createRepositories, type Repositories } from '../repositories.ts';
import { protectedUuids } from './entityRepo.ts';
import { IdMapClash } from './idMap.ts';

const SHOP = 7;

let database: TestDatabase;
let repositories: Repositories;

beforeEach(async () => {
  database = await openTestDatabase();
  repositories = createRepositories(database.driver);
});
afterEach(() => database.close());

/** Lets the compiler accept fields that only older versions wrote. */
const older = (record: JsonRecord): JsonRecord => record;
const serverRow = (uuid: string, json: object = {}, serverId: number | null = null) => ({
  uuid,
  serverId,
  businessId: SHOP,
  json,
});

const uuidsOf = (entity: Entity, filter = {}) => repositories.entities.list(entity, filter).map(({ uuid }) => uuid);

describe('a record that still has to be uploaded', () => {
  test('is never overwritten or deleted by a pull', () => {
    const { entities, outbox } = repositories;
    for (const entity of [Entity.Customer, Entity.Shift, Entity.LedgerEntry]) {
      entities.putLocal(entity, 'mine', older({ made: 'here' }), { businessId: SHOP });
      const row = { entityUuid: 'mine', payloadJson: '{}', userId: 1, businessId: SHOP, createdAt: 1 };
      outbox.insertIgnore({ ...row, entityType: EntityType.Customer, op: Op.Create });
      for (const source of [outbox, database.driver]) {
        const options = { protectedUuids: protectedUuids(source) };
        expect(entities.upsertFromServer(entity, serverRow('mine', { made: 'there' }), options)).toBe(false);
        expect(entities.deleteFromServer(entity, 'mine', options)).toBe(false);
        const counts = entities.replaceAllFromServer(entity, [], { businessId: SHOP, keepLocal: false, ...options });
        expect(counts).toEqual({ written: 0, skipped: 0, deleted: 0 });
      }
      expect(entities.getByUuid(entity, 'mine')).toMatchObject({ json: '{"made":"here"}', deleted: 0, localOnly: 1 });
    }
  });
});

describe('a full snapshot', () => {
  test('replaces what this business has from the server, and nothing else', () => {
    const { entities } = repositories;
    for (const uuid of ['stays', 'goes']) entities.upsertFromServer(Entity.Product, serverRow(uuid));
    entities.upsertFromServer(Entity.Product, { ...serverRow('other shop'), businessId: 8 });
    entities.upsertFromServer(Entity.Product, { ...serverRow('no shop'), businessId: null });
    entities.putLocal(Entity.Product, 'made here', {}, { businessId: SHOP });

    const rows = [
      { uuid: 'stays', serverId: 5, json: '{"title":"Tea"}' },
      { uuid: 'shared', serverId: 6, businessId: null, json: {} },
    ];
    const counts = entities.replaceAllFromServer(Entity.Product, rows, { businessId: SHOP });
    expect(counts).toEqual({ written: 2, skipped: 0, deleted: 1 });
    expect(uuidsOf(Entity.Product)).toEqual(['stays', 'other shop', 'no shop', 'made here', 'shared']);
    expect(uuidsOf(Entity.Product, { businessId: null })).toEqual(['no shop', 'shared']);
    expect(entities.getByUuid(Entity.Product, 'stays')).toMatchObject({ businessId: SHOP, name: 'Tea' });

    entities.replaceAllFromServer(Entity.Product, [], { businessId: SHOP, keepLocal: false });
    expect(uuidsOf(Entity.Product, { businessId: SHOP })).toEqual([]);
    expect(uuidsOf(Entity.Product, { businessId: SHOP, includeDeleted: true })).toEqual(['stays', 'goes', 'made here']);
  });

  test('that fails half-way leaves the old records', () => {
    const { entities } = repositories;
    entities.upsertFromServer(Entity.Tax, serverRow('vat', { rate: 5 }, 1));
    const rows = [
      { uuid: 'vat', serverId: 1, json: { rate: 7 } },
      { uuid: 'twin', serverId: 1, json: {} },
    ];
    expect(() => entities.replaceAllFromServer(Entity.Tax, rows, { businessId: SHOP })).toThrow(IdMapClash);
    expect(entities.list(Entity.Tax)).toMatchObject([{ uuid: 'vat', json: '{"rate":5}' }]);
  });
});

test('a local write keeps the server id, restores a deleted record and leaves it in its place in the list', () => {
  const { entities } = repositories;
  entities.upsertFromServer(Entity.Customer, { ...serverRow('ann', {}, 9), updatedUtc: '2026-01-01 00:00:00', deleted: true });
  entities.upsertFromServer(Entity.Customer, serverRow('bob'));
  entities.putLocal(Entity.Customer, 'ann', older({ mobile: '555' }));
  expect(entities.list(Entity.Customer)).toMatchObject([
    {
      uuid: 'ann',
      serverId: 9,
      businessId: SHOP,
      updatedUtc: '2026-01-01 00:00:00',
      deleted: 0,
      localOnly: 1,
      mobile: '555',
    },
    { uuid: 'bob' },
  ]);
  expect(entities.deleteFromServer(Entity.Customer, 'ann')).toBe(true);
  expect(entities.getByUuid(Entity.Customer, 'ann')).toMatchObject({ deleted: 1, localOnly: 0 });
  expect(entities.deleteFromServer(Entity.Customer, 'nobody')).toBe(false);
});

describe('the invoice state of a bill', () => {
  test.each([
    ['a number', { invoiceNo: 'INV-1', paymentStatus: 10 }, 'issued', 'issued'],
    ['a blank number', { invoiceNo: ' ', paymentStatus: 11 }, 'pending_upload', 'awaiting_payment'],
    ['credit', { paymentStatus: '10' }, 'awaiting_payment', 'awaiting_payment'],
    ['a part payment', { paymentStatus: 12 }, 'awaiting_payment', 'awaiting_payment'],
    ['nothing new', {}, 'pending_upload', 'awaiting_payment'],
  ])('with %s', (_case, json, local, fromServer) => {
    const { entities } = repositories;
    entities.putLocal(Entity.SalesOrder, 'local', json);
    expect(entities.getByUuid(Entity.SalesOrder, 'local')).toMatchObject({ invoiceState: local });
    entities.putLocal(Entity.SalesOrder, 'known', { paymentStatus: 10 });
    entities.upsertFromServer(Entity.SalesOrder, serverRow('known', json));
    expect(entities.getByUuid(Entity.SalesOrder, 'known')).toMatchObject({ invoiceState: fromServer });
  });

  test('is unknown for a new bill from the server that does not name it', () => {
    repositories.entities.upsertFromServer(Entity.SalesOrder, serverRow('copy', { paymentStatus: 11 }));
    expect(repositories.entities.getByUuid(Entity.SalesOrder, 'copy')).toMatchObject({ invoiceState: null });
  });
});

test('lookup columns take the first field that is present, and follow every change of the record', () => {
  const { entities } = repositories;
  entities.putLocal(Entity.Customer, 'ann', older({ mobileNumber: '', mobile: '555' }));
  expect(entities.getByUuid(Entity.Customer, 'ann')).toMatchObject({ mobile: null });
  entities.putLocal(Entity.SalesOrder, 'bill', older({ receiptNumber: 1001, shiftUuid: 's', orderedDate: '2026-01-01' }));
  expect(entities.getByUuid(Entity.SalesOrder, 'bill')).toMatchObject({
    receiptNumber: '1001',
    shiftUuid: 's',
    orderedUtc: '2026-01-01',
  });
  entities.updateJson(Entity.SalesOrder, 'bill', (bill: JsonRecord) => {
    bill.receiptNumber = '1002';
    return undefined;
  });
  expect(entities.getByUuid(Entity.SalesOrder, 'bill')).toMatchObject({ receiptNumber: '1002', localOnly: 1 });
  expect(entities.updateJson(Entity.SalesOrder, 'none', (bill) => bill)).toBe(false);
});

test.each([
  ['entity uuid required', Entity.Shift, ' ', {}],
  ['entity json must be an object', Entity.Shift, 'a', '[]'],
  ['entity json must be an object', Entity.Shift, 'a', '{'],
  ['Unknown entity', 'Customer' as Entity, 'a', {}],
])('an invalid write is refused: %s', (message, entity, uuid, json) => {
  const { entities } = repositories;
  expect(() => entities.putLocal(entity, uuid, json)).toThrow(message);
  expect(() => entities.upsertFromServer(entity, { ...serverRow(uuid), json })).toThrow(message);
});

describe('ids', () => {
  test('aliases are numbered in one sequence for all records, and never change', async () => {
    const { idMap } = repositories;
    expect([idMap.aliasOf(Entity.Customer, 'ann'), idMap.aliasOf(Entity.SalesOrder, 'bill')]).toEqual([-1, -2]);
    const later = createRepositories(await database.openAnother());
    expect(later.idMap.aliasOf(Entity.Shift, 'shift')).toBe(-3);
    expect(later.idMap.aliasOf(Entity.Customer, 'ann')).toBe(-1);
    expect([idMap.uuidOfAlias(Entity.SalesOrder, -2), idMap.uuidOfAlias(Entity.Customer, -2)]).toEqual(['bill', null]);
    expect(idMap.uuidOfAlias(Entity.Customer, 5)).toBeNull();
    expect(() => idMap.aliasOf(Entity.Customer, '')).toThrow('aliasOf: uuid required');
  });

  test('one server id belongs to one record of its kind', () => {
    const { idMap } = repositories;
    idMap.put(Entity.Customer, 'ann', 5);
    idMap.put(Entity.Product, 'tea', 5);
    expect(() => idMap.put(Entity.Customer, 'bob', 5)).toThrow(
      expect.objectContaining({
        code: 'ID_MAP_CLASH',
        message: 'id_map clash: customer serverId 5 belongs to ann, not bob',
      }),
    );
    expect(idMap.uuidOfServerId(Entity.Customer, 5)).toBe('ann');
    idMap.put(Entity.Customer, 'ann', 6);
    expect([idMap.serverIdOf(Entity.Customer, 'ann'), idMap.uuidOfServerId(Entity.Customer, 5)]).toEqual([6, null]);
    for (const id of [0, -1, 1.5]) {
      expect(() => idMap.put(Entity.Customer, 'ann', id)).toThrow(`serverId must be a positive integer, got ${id}`);
    }
  });

  test('a record is found by its alias and by its server id', () => {
    const { entities, idMap } = repositories;
    entities.putLocal(Entity.Customer, 'ann', {});
    expect(entities.displayIdOf(Entity.Customer, 'ann')).toBe(-1);
    idMap.put(Entity.Customer, 'ann', 5);
    expect(entities.displayIdOf(Entity.Customer, 'ann')).toBe(5);
    for (const id of [-1, 5]) expect(entities.getByAnyId(Entity.Customer, id)).toMatchObject({ uuid: 'ann' });
    for (const id of [0, 1.5, -9, 6, 2 ** 60]) expect(entities.getByAnyId(Entity.Customer, id)).toBeUndefined();
  });
});

test('a misspelt field name in a record fails the type check', () => {
  const { entities } = repositories;
  // @ts-expect-error: a ledger entry spells it so
  entities.putLocal(Entity.SalesOrder, 'bill', { customerUUId: 'ann' });
  const bill = parseRecord(entities.getByUuid(Entity.SalesOrder, 'bill')?.json);
  // @ts-expect-error
  expect([bill.customerUUID, bill.customerUUId]).toEqual([undefined, 'ann']);
});
