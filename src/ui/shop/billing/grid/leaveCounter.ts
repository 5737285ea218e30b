// The shop has gone over to tiles. What waits in the tabs of its counter would be found nowhere, so it goes to the held bills, under its number.

import type { Shop } from '../../../base/shop.ts';
import { type Cart, createCart } from '../cart/cart.ts';
import { createTabStore, tabInCart } from '../counter/tabs/tabStore.ts';
import { createHeldOnScreen } from '../held/onScreen/heldOnScreen.ts';

export function leaveCounter(shop: Shop, cart: Pick<Cart, 'view'>, labelOf: (num: number) => string): void {
  if (shop.settings.readBusinessSettings() === null) return; // nobody knows yet on what it sells
  const tabStore = createTabStore({ ...shop, labelOf });
  const onScreen = tabInCart(tabStore, cart.view().items);
  for (const { id, num } of tabStore.readTabs().tabs) {
    const waiting = tabStore.billOf(id);
    if (!waiting) continue;
    const bill = createCart({ shop, draftTag: '', backupTag: '' });
    if (id !== onScreen) bill.restoreHeldOrder(waiting);
    createHeldOnScreen({ shop, cart: bill }).holdAs(labelOf(num));
    if (bill.view().items.length === 0) tabStore.keepBill(id, null); // else there was no room
  }
}
