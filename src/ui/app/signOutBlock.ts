// Tells a user who signs out which work he would leave behind.

import type { Business } from '../../rules/session/businesses.ts';
import { normalizeBusinessId } from '../base/bills/businessKeys.ts';
import {
  type OpenBillCounts,
  openBillCounts,
  openBillsOf,
  type SignOutBlock,
  signOutBlock,
  signOutCounts,
} from '../base/bills/openBills.ts';
import type { PageStore } from '../base/pageStore.ts';
import type { Shop } from '../base/shop.ts';
import { hasCartDraft } from '../shop/billing/cart/cartDrafts.ts';

export interface ShownBlock extends SignOutBlock {
  /** The part of `count` that waits to be uploaded. Both are counted at the same moment, because uploads go on. */
  readonly unsent: number;
  readonly otherBusiness: boolean;
}

export interface SignOutAsked {
  readonly shop: Pick<Shop, 'store' | 'status' | 'businessKeys'>;
  readonly businesses: readonly Pick<Business, 'businessId'>[];
  /** True when there is a bill in the cart. */
  readonly isBillOpen: boolean;
  /**
   * When false, bills at the counter can't be opened here. They wait until the shop uses the counter's screen again, and don't block the
   * sign-out.
   */
  readonly isCounterShop: boolean;
  /** When false, no bill blocks the sign-out, since this user could not finish any. Held bills stay for somebody who can. */
  readonly maySell: boolean;
}

const NO_BILLS: OpenBillCounts = Object.freeze({ total: 0, current: { held: 0, counter: 0 }, otherBusinesses: 0 });

/** Includes the carts of the other shops, which a sign-out deletes. A cart at the counter is one of its bills, and counted already. */
function countBills(
  store: PageStore,
  here: string,
  { businesses, isCounterShop }: Pick<SignOutAsked, 'businesses' | 'isCounterShop'>,
): OpenBillCounts {
  const { total, current, otherBusinesses } = openBillCounts(store, here, businesses);
  const hidden = isCounterShop ? 0 : current.counter;
  const others = new Set(businesses.map(({ businessId }) => normalizeBusinessId(businessId)));
  const carts = [...others].filter((id) => id !== here && hasCartDraft(store, id) && openBillsOf(store, id).counter === 0).length;
  return {
    total: total + carts - hidden,
    current: { ...current, counter: current.counter - hidden },
    otherBusinesses: otherBusinesses + carts,
  };
}

/** Null when nothing is left behind. */
export function blockOfSignOut(asked: SignOutAsked): ShownBlock | null {
  const { store, status, businessKeys } = asked.shop;
  const bills = asked.maySell ? countBills(store, businessKeys.currentBusinessId(), asked) : NO_BILLS;
  const counts = signOutCounts(status, bills);
  const isCounted = bills.current.counter > 0; // the cart of a counter is one of its bills
  const block = signOutBlock(counts, asked.maySell && asked.isBillOpen && !isCounted);
  return block && { ...block, unsent: counts.unsent, otherBusiness: counts.otherBusinesses > 0 };
}

export const ONE_BILL: ShownBlock = Object.freeze({ count: 1, unsent: 0, screen: 'billing', otherBusiness: false });
