import { expect, test } from 'vitest';
import { openPageShop } from '../../../../test/support/pageShop.ts';
import { createOnlineOrdersMock } from './doubles/onlineOrders.ts';

const MINUTE_MS = 60_000;

test('the stand-in for online orders takes an order from the inbox to its bill without a server', async () => {
  const { shop, sent, heard } = openPageShop({ stored: { 'onlineOrders.mock': '1' } });
  const { onlineOrders, orders } = shop.calls;
  expect(await onlineOrders.fetchOnlineOrderCount()).toMatchObject({ waiting: 2, open: 1, latestId: 103 });
  expect(await onlineOrders.acceptOnlineOrder(101)).toMatchObject({ statusId: 20, notBilled: true });
  await expect(onlineOrders.acceptOnlineOrder(101)).rejects.toMatchObject({
    reason: 'alreadyHandled',
    data: { handledBy: 'You' },
  });
  await expect(onlineOrders.setOnlineOrderStatus(102, 'Ready')).rejects.toMatchObject({ reason: 'badStep' });
  expect(await onlineOrders.getOnlineOrderCart(101)).toMatchObject({ note: 'Online #21 · Please ring twice.' });
  expect(sent).toEqual([]);

  await orders.postSalesOrder({ uuid: 'b1', receiptNumber: 'R1', onlineOrderId: 101 });
  await orders.postSalesOrder({ uuid: 'b2', receiptNumber: 'R2', onlineOrderId: 101 });
  expect(heard.map(([, detail]) => detail)).toMatchObject([{ link: 'linked' }, { link: 'alreadyBilled' }]);
  expect(await onlineOrders.listOnlineOrders({ tab: 'completed' })).toMatchObject({ orders: [{ id: 101, receiptNumber: 'R1' }] });
});

test('making the bill of an online order locks it for other users for a quarter of an hour', () => {
  let [now, user] = [Date.UTC(2026, 0, 5), 'Asha'];
  const { ask } = createOnlineOrdersMock({ now: () => now, user: () => user });
  ask('GET', '/103/cart', {});
  user = 'Ravi';
  now += 3 * MINUTE_MS;
  expect(() => ask('POST', '/103/cancel', { reasonCode: 5 })).toThrow('Being billed by Asha (3 min ago)');
  expect(ask('POST', '/103/bill-lock', { release: true })).toEqual({ released: false });
  now += 12 * MINUTE_MS;
  expect(ask('POST', '/103/bill-lock', {})).toMatchObject({ held: true });
});
