import { expect, test } from 'vitest';
import { openTestShop } from '../../../test/support/openTestShop.ts';
import { Entity } from '../../contracts/entities.ts';
import { ConflictKind, EntityType, OutboxStatus } from '../../contracts/outbox.ts';
import { parseRecord } from '../../rules/values.ts';
import { createCustomerBack } from './customerBack.ts';

test('a deleted customer is created again only once, even when two of his bills were being sent', async () => {
  const shop = await openTestShop();
  const { outbox, entities } = shop.repositories;
  const bringBack = createCustomerBack({ driver: shop.database.driver, outbox, clock: shop.time.clock });
  const customerUUID = shop.addCustomer({ displayName: 'Asha' });
  const bills = [shop.sell({ customerUUID }), shop.sell({ customerUUID })];
  const rows = bills.map((bill) => outbox.rowsOfEntity(bill)[0]!.id);
  for (const row of rows) outbox.markInFlight(row);
  entities.markDeleted(Entity.Customer, customerUUID);
  for (const row of rows) {
    outbox.markConflict(row, { kind: ConflictKind.Validation, message: 'No customer' });
    bringBack(row);
  }
  const [made, ...others] = outbox.listOpen({ entityType: EntityType.Customer });
  expect(others).toEqual([]);
  const buyers = rows.map((row) => parseRecord(outbox.getById(row)?.payloadJson).customerUUID);
  expect(buyers).toEqual([made?.entityUuid, made?.entityUuid]);
  shop.close();
});

test('creating a deleted customer again resends all his refused bills, not only the selected one', async () => {
  const shop = await openTestShop();
  const { outbox, entities } = shop.repositories;
  const customerUUID = shop.addCustomer({ displayName: 'Asha' });
  const rows = [1, 2].map(() => outbox.rowsOfEntity(shop.sell({ customerUUID }))[0]!.id);
  for (const row of rows) outbox.markConflict(row, { kind: ConflictKind.Validation, message: 'No customer' });
  entities.markDeleted(Entity.Customer, customerUUID);
  createCustomerBack({ driver: shop.database.driver, outbox, clock: shop.time.clock })(rows[0]!);
  expect(rows.map((row) => outbox.getById(row)?.status)).toEqual([OutboxStatus.Pending, OutboxStatus.Pending]);
  shop.close();
});
