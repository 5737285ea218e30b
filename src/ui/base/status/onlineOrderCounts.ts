// How many online orders wait. Whoever watches them writes it here; menus and billing screens show it.

import { type OrderCount, readOrderCount } from '../../../rules/shop/online/orderCount.ts';
import { createView, type Shown } from '../desk.ts';

export interface OnlineOrderCounts extends OrderCount {
  /** False: nobody watches them, so the rest says nothing. */
  readonly active: boolean;
  /** False: customers don't see the store; null until that is known. */
  readonly published: boolean | null;
  /** Where they find it; empty without an address. */
  readonly storeUrl: string;
}

export interface OnlineOrderCountStore extends Shown<OnlineOrderCounts> {
  /** Tells nobody when nothing has changed. */
  set(part: Partial<OnlineOrderCounts>): void;
  /** At a sign-out or in another shop. */
  reset(): void;
}

const NOTHING_KNOWN: OnlineOrderCounts = Object.freeze({
  ...readOrderCount({}),
  active: false,
  published: null,
  storeUrl: '',
});

export function createOnlineOrderCountStore(): OnlineOrderCountStore {
  const { view, subscribe, change } = createView<OnlineOrderCounts>(NOTHING_KNOWN);
  return Object.freeze<OnlineOrderCountStore>({
    view,
    subscribe,
    set(part) {
      const known = view();
      if (JSON.stringify({ ...known, ...part }) !== JSON.stringify(known)) change(part);
    },
    reset: () => change(NOTHING_KNOWN),
  });
}
