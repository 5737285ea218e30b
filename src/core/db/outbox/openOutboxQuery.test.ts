import { expect, it } from 'vitest';
import { openTestShop } from '../../../../test/support/openTestShop.ts';
import { ConflictKind, type OutboxFilter } from '../../../contracts/outbox.ts';
import { createOpenOutboxQuery } from './openOutboxQuery.ts';

it('returns the rows that are not uploaded yet, in upload order', async () => {
  const shop = await openTestShop();
  const { outbox } = shop.repositories;
  const [held, done, parked, homeless] = Array.from({ length: 4 }, () => shop.sell());
  shop.deliver(done!);
  shop.database.driver.run("UPDATE outbox SET status = 'Held', priority = 9 WHERE entityUuid = ?", [held!]);
  shop.database.driver.run('UPDATE outbox SET businessId = NULL WHERE entityUuid = ?', [homeless!]);
  outbox.markConflict(outbox.rowsOfEntity(parked!)[0]!.id, { kind: ConflictKind.Validation, message: 'no' });

  const query = createOpenOutboxQuery(shop.database.driver);
  expect(query.listOpen().map((row) => row.entityUuid)).toEqual([parked, homeless, held]);
  const uuidsOf = (filter: OutboxFilter) => query.listOpen(filter).map((row) => row.entityUuid);
  expect(uuidsOf({ businessId: null })).toEqual([homeless]);
  expect(uuidsOf({ userId: 5, businessId: 1 })).toEqual([parked, held]);
  expect(uuidsOf({ userId: 6 })).toEqual([]);
  shop.close();
});
