import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { toSell } from '../../../../../test/support/toSell.ts';
import { createCart } from '../cart/cart.ts';
import { NO_LISTS } from '../shopData/shopLists.ts';
import { createBillingDesk } from './billingDesk.ts';

test('the selection goes round the bill, and closes the line that is being changed', () => {
  const { shop } = openPageShop();
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'b' });
  const lists = () => ({ ...NO_LISTS, isLoaded: true });
  const desk = createBillingDesk({ cart, lists, log: shop.log, onMissing: () => {} });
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
