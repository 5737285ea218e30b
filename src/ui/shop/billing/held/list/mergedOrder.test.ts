import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../../test/support/toSell.ts';
import { readHeldBill } from '../../../../base/bills/storedBills.ts';
import { createCart } from '../../cart/cart.ts';
import { openHeldBill } from '../heldBill.ts';
import { createHeldOrdersDesk } from './heldOrdersDesk.ts';

const ORDER = { onlineOrderId: 7, orderNo: 12 };
const TEA = 9;
const line = (id: number, name: string, productId = 0) => ({ id, productId, name, quantity: 1, sellingPrice: 50 });

test.each([
  [1, 2],
  [2, 1],
  [3, 2],
])('an online order that is cancelled takes no other table’s goods off the bill: bill %i joined by %i', (kept, gone) => {
  const bills = [
    { holdId: 1, title: 'Table 1', items: [line(1, 'Tea', TEA), line(2, 'Cake')], orderCode: ORDER },
    { holdId: 2, title: 'Table 2', items: [line(1, 'Dosa')] },
    { holdId: 3, title: 'Table 3', items: [line(1, 'Idli')] },
  ];
  const { shop } = openPageShop({ stored: { businessId: '7', 'heldOrders:7': JSON.stringify(bills) } });
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'b' });
  const desk = createHeldOrdersDesk({ ...shop, cart });
  const held = (id: number) => shop.heldBills.loadHeldBills().find(({ holdId }) => holdId === id)!;
  const merge = (one: number, other: number) => {
    desk.choose({ mode: 'merge', bill: held(one) });
    desk.mergeWith(held(other));
  };
  if (kept === 3) merge(2, 1);
  merge(kept, gone);
  openHeldBill(cart, readHeldBill(held(kept).record));
  cart.addProduct(toSell({ serverId: TEA, name: 'Tea' })); // the other table wants one, too
  cart.clearOrder(ORDER);
  expect(cart.view().items.map(({ name }) => name)).toEqual(kept === 3 ? ['Idli', 'Dosa', 'Tea'] : ['Dosa', 'Tea']);
  expect(cart.view().orderCode).toBeNull();
});
