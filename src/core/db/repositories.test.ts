import { afterEach, beforeEach, expect, test } from 'vitest';
import { openTestDatabase, type TestDatabase } from '../../../test/support/openTestDatabase.ts';
import { Entity } from '../../contracts/entities.ts';
import { EntityType, Op } from '../../contracts/outbox.ts';
import { createRepositories, type Repositories } from './repositories.ts';

let database: TestDatabase;
let repositories: Repositories;

beforeEach(async () => {
  database = await openTestDatabase();
  repositories = createRepositories(database.driver);
});
afterEach(() => database.close());

test('a bill saved through one connection can be read through another, with its outbox row and its server id', async () => {
  const { entities, outbox } = repositories;
  const bill = { uuid: 'bill-1', receiptNumber: '1001', netPrice: 9.99 };
  const { outbox: inserted } = outbox.writeWithOutbox(() => {
    entities.putLocal(Entity.SalesOrder, bill.uuid, bill, { businessId: 7 });
    return {
      value: null,
      outbox: {
        entityType: EntityType.Order,
        entityUuid: bill.uuid,
        op: Op.Create,
        payloadJson: JSON.stringify(bill),
        userId: 3,
        businessId: 7,
        createdAt: 1_000,
      },
    };
  });
  const other = createRepositories(await database.openAnother());
  expect(other.outbox.listOpen({ businessId: 7 })).toMatchObject([{ entityUuid: 'bill-1', status: 'Pending', createdAt: 1_000 }]);

  const alias = repositories.entities.displayIdOf(Entity.SalesOrder, 'bill-1');
  expect(alias).toBe(-1);
  outbox.markDelivered(inserted[0]?.id ?? 0, { serverId: 55, serverInvoiceNo: 'INV-9' });
  expect(entities.displayIdOf(Entity.SalesOrder, 'bill-1')).toBe(55);
  expect(other.entities.getByAnyId(Entity.SalesOrder, alias)).toMatchObject({ uuid: 'bill-1', serverId: 55, localOnly: 0 });
  expect(other.entities.getByAnyId(Entity.SalesOrder, 55)).toMatchObject({ receiptNumber: '1001', invoiceState: 'issued' });
  expect(other.outbox.countUnsent()).toBe(0);
});
