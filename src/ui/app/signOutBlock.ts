// What somebody who signs out is told that he leaves behind.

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
  /** Of the count: what waits to upload. Counted together, since uploads go on. */
  readonly unsent: number;
  readonly otherBusiness: boolean;
}

export interface SignOutAsked {
  readonly shop: Pick<Shop, 'store' | 'status' | 'businessKeys'>;
  readonly businesses: readonly Pick<Business, 'businessId'>[];
  /** In the cart. */
  readonly isBillOpen: boolean;
  /** Else the counter's bills can't be opened here. They wait until the shop bills at the counter again, and hold nobody back. */
  readonly isCounterShop: boolean;
  /** False: no bill holds him back, since he could finish none. Those put aside stay for whoever can. */
  readonly maySell: boolean;
}

const NO_BILLS: OpenBillCounts = Object.freeze({ total: 0, current: { held: 0, counter: 0 }, otherBusinesses: 0 });

/** With what lies in the carts of the other shops: a sign-out takes it away. A counter's cart is one of its bills, and counted already. */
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
