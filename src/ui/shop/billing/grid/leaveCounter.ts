// Moves the bills from the counter's tabs to the held bills, named after their tabs, when the shop has switched to the grid: there are no tabs there,
// and nobody would find them.

import type { Shop } from '../../../base/shop.ts';
import { type Cart, createCart } from '../cart/cart.ts';
import { createTabStore, tabInCart } from '../counter/tabs/tabStore.ts';
import { createHeldOnScreen } from '../held/onScreen/heldOnScreen.ts';

export function leaveCounter(shop: Shop, cart: Pick<Cart, 'view'>, labelOf: (num: number) => string): void {
  if (shop.settings.readBusinessSettings() === null) return; // not known yet whether the shop uses the counter or the grid
  const tabStore = createTabStore({ ...shop, labelOf });
  const onScreen = tabInCart(tabStore, cart.view().items);
  for (const { id, num } of tabStore.readTabs().tabs) {
    const waiting = tabStore.billOf(id);
    if (!waiting) continue;
    const bill = createCart({ shop, draftTag: '', backupTag: '' });
    if (id !== onScreen) bill.restoreHeldOrder(waiting);
    createHeldOnScreen({ shop, cart: bill }).holdAs(labelOf(num));
    if (bill.view().items.length === 0) tabStore.keepBill(id, null); // else the storage was full, and the bill stays in its tab
  }
}
