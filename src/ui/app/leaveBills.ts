// Leaves the open bills of a user who signs out to the next cashier. Held bills and those in the counter's tabs stay as they are. Carts are
// deleted at a sign-out, so their bills are put on hold first, in each shop of the account.

import type { Business } from '../../rules/session/businesses.ts';
import { normalizeBusinessId } from '../base/bills/businessKeys.ts';
import { openBillsOf } from '../base/bills/openBills.ts';
import type { Notice } from '../base/said.ts';
import { HomeLayoutType } from '../base/settings/businessSettings.ts';
import type { Shop } from '../base/shop.ts';
import { type Cart, createCart } from '../shop/billing/cart/cart.ts';
import { businessDraftTag } from '../shop/billing/cart/cartDrafts.ts';
import { createTabStore, tabInCart } from '../shop/billing/counter/tabs/tabStore.ts';
import { createHeldOnScreen } from '../shop/billing/held/onScreen/heldOnScreen.ts';

export interface BillsToLeave {
  readonly shop: Shop;
  /** The cart of the current shop. */
  readonly cart: Cart;
  readonly businesses: readonly Pick<Business, 'businessId'>[];
  readonly isCounterShop: boolean;
}

const storedCart = (shop: Shop, businessId: string) =>
  createCart({ shop, draftTag: '', backupTag: businessDraftTag(businessId) });

/** For callers without a cart: uses the cart as it was last stored. */
export function leaveStoredBills(shop: Shop, businesses: BillsToLeave['businesses']): Notice | null {
  const cart = storedCart(shop, shop.businessKeys.currentBusinessId());
  return leaveBills({ shop, cart, businesses, isCounterShop: shop.settings.homeLayoutType() === HomeLayoutType.LIST });
}

/** Null when all bills are kept; otherwise the reason why one would be lost. */
export function leaveBills({ shop, cart, businesses, isCounterShop }: BillsToLeave): Notice | null {
  const { store, businessKeys } = shop;
  const here = businessKeys.currentBusinessId();
  const isInTab = (id: string) => openBillsOf(store, id).counter > 0;
  const hold = (from: Shop, bill: Cart): Notice | null => {
    const desk = createHeldOnScreen({ shop: from, cart: bill });
    return desk.holdAtOnce() ? null : desk.view().said;
  };

  const tabStore = createTabStore({ ...shop, labelOf: String });
  const tab = isCounterShop ? null : tabInCart(tabStore, cart.view().items);
  const problem = isCounterShop && isInTab(here) ? null : hold(shop, cart);
  if (problem) return problem;
  if (tab !== null) tabStore.keepBill(tab, null); // the shop now uses tiles, and the bill would otherwise be both held and in its old tab
  const others = new Set(businesses.map(({ businessId }) => normalizeBusinessId(businessId)));
  for (const id of others) {
    if (id === '' || id === here || isInTab(id)) continue;
    const other = { ...shop, ...shop.booksOf(id) };
    const unkept = hold(other, storedCart(other, id));
    if (unkept) return unkept;
  }
  return null;
}
