import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../test/support/toSell.ts';
import { createCart } from '../cart/cart.ts';
import { NO_LISTS } from '../shopData/shopLists.ts';
import { createBillingDesk } from './billingDesk.ts';

function openDesk() {
  const { shop } = openPageShop();
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'b' });
  const lists = () => ({ ...NO_LISTS, isLoaded: true });
  return { cart, desk: createBillingDesk({ cart, lists, log: shop.log, onMissing: () => {} }) };
}

test('the selection moves from the last line to the first, and closes an open line editor', () => {
  const { cart, desk } = openDesk();
  desk.moveSelection(1);
  expect(cart.view().selectedLineId).toBeNull();
  for (const serverId of [1, 2, 1]) cart.addProduct(toSell({ serverId, sellingPrice: 20 }));
  const [tea, bun] = cart.view().items.map(({ id }) => id);
  cart.selectLine(null);
  const went = ([-1, 1, 1, -1, 1] as const).map((by) => {
    desk.moveSelection(by);
    return cart.view().selectedLineId;
  });
  expect(went).toEqual([bun, tea, bun, tea, bun]);
  desk.editLine(tea!);
  expect(desk.view().asked).toEqual({ kind: 'line', id: tea });
  desk.moveSelection(1);
  expect([desk.view().asked, cart.view().selectedLineId]).toEqual([null, bun]);
});

test('a bill can’t be left while its discount, its charges or a line are being edited', () => {
  const { cart, desk } = openDesk();
  cart.addProduct(toSell({ serverId: 1, sellingPrice: 20 }));
  const { id } = cart.view().items[0]!;
  const mayLeave = [{ kind: 'customer' }, { kind: 'discount' }, { kind: 'charges' }, { kind: 'line', id }] as const;
  expect(
    mayLeave.map((asked) => {
      desk.ask(asked);
      return desk.mayLeaveBill();
    }),
  ).toEqual([true, false, false, false]);
  cart.removeItem(id); // the question about this line ends with it
  expect(desk.mayLeaveBill()).toBe(true);
});
