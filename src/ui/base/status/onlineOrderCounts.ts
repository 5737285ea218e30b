// How many online orders wait. The part of the program that polls for orders writes the numbers here; menus and billing screens show them.

import { type OrderCount, readOrderCount } from '../../../rules/shop/online/orderCount.ts';
import { createView, type Shown } from '../desk.ts';

export interface OnlineOrderCounts extends OrderCount {
  /** False when nobody polls for orders, so that the other fields mean nothing. */
  readonly active: boolean;
  /** False when customers can't see the store; null until that is known. */
  readonly published: boolean | null;
  /** The address of the store; empty when there is none. */
  readonly storeUrl: string;
}

export interface OnlineOrderCountStore extends Shown<OnlineOrderCounts> {
  /** Calls no listener when nothing has changed. */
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
