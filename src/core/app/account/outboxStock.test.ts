import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { openTestShop } from '../../../../test/support/openTestShop.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import { PULL_STARTED_KEY } from '../../db/syncStateStore.ts';
import { createStockOf } from './outboxStock.ts';

test('sales and refunds change the shown stock until a pull starts after their upload', async () => {
  const shop = await openTestShop();
  const { driver } = shop.database;
  let reads = 0;
  const counted = {
    get: driver.get,
    all: <T>(sql: string) => {
      reads += 1;
      return driver.all<T>(sql);
    },
  };
  const stockOf = createStockOf(counted, shop.repositories);
  const productUUID = randomUUID();
  const product = { uuid: productUUID, stockInHand: 10 };
  const line = { uuid: randomUUID(), productUUID, quantity: 3 };
  const bill = shop.sell({ listOrderItems: [line] });
  expect([stockOf(product), stockOf(product), reads]).toEqual([7, 7, 1]);
  shop.queue(EntityType.Refund, Op.Create, randomUUID(), {
    request: { originalOrderUUID: bill, items: [{ orderItemUUID: line.uuid, refundQuantity: 1 }] },
  });
  expect([stockOf(product), reads]).toEqual([8, 2]);
  await shop.time.advance(1000);
  shop.deliver(bill);
  await shop.time.advance(1000);
  shop.repositories.syncState.set(PULL_STARTED_KEY, String(shop.time.clock.now()));
  expect(stockOf({ stockInHand: 7 }, productUUID)).toBe(8); // the sale is in the pulled figure, the refund isn't
  shop.close();
});
