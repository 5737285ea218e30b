import { expect, it } from 'vitest';
import { openTestShop } from '../../../test/support/openTestShop.ts';
import { ConflictKind } from '../../contracts/outbox.ts';
import { createOpenOutboxQuery } from './openOutboxQuery.ts';

it('gives the open rows of the outbox store, in its order', async () => {
  const shop = await openTestShop();
  const { outbox } = shop.repositories;
  const [held, done, parked, homeless] = Array.from({ length: 4 }, () => shop.sell());
  shop.deliver(done!);
  shop.database.driver.run("UPDATE outbox SET status = 'Held', priority = 9 WHERE entityUuid = ?", [held!]);
  shop.database.driver.run('UPDATE outbox SET businessId = NULL WHERE entityUuid = ?', [homeless!]);
  outbox.markConflict(outbox.rowsOfEntity(parked!)[0]!.id, { kind: ConflictKind.Validation, message: 'no' });

  const query = createOpenOutboxQuery(shop.database.driver);
  expect(query.listOpen().map((row) => row.entityUuid)).toEqual([parked, homeless, held]);
  expect(query.listOpen({ businessId: null }).map((row) => row.entityUuid)).toEqual([homeless]);
  for (const filter of [{}, { businessId: 1 }, { userId: 5, businessId: 1 }, { userId: 6 }]) {
    expect(query.listOpen(filter)).toEqual(outbox.listOpen(filter));
  }
  shop.close();
});
