// Turns the bill in the cart into a held bill, and puts a held bill back into the cart.

import { MONTHS } from '../../../../rules/dateKeys.ts';
import { type HeldBill, type HeldLink, type KeptBill, readHeldBill, writeLink } from '../../../base/bills/storedBills.ts';
import type { WallTime } from '../../../base/dates.ts';
import type { Cart } from '../cart/cart.ts';
import type { CartDraft, CartView } from '../cart/cartBill.ts';
import { keptBillOf } from '../cart/keptBill.ts';

/** Of a bill that was never held. */
export const NO_LINK: HeldLink = Object.freeze({
  holdId: null,
  title: '',
  autoTitle: false,
  splitGroup: null,
  billLetter: null,
});

export const heldBillOf = (
  bill: CartDraft & { readonly totals: Pick<CartView['totals'], 'netPrice'> },
  link: HeldLink,
  now: number,
): HeldBill =>
  readHeldBill({
    ...writeLink(link),
    heldAt: new Date(now).toISOString(),
    ...keptBillOf(bill),
    customerName: bill.customer?.displayName ?? '',
    total: bill.totals.netPrice,
  });

/** Puts a bill into the cart, which must be empty. A bill from a tab of the counter has no name yet. */
export function openHeldBill(cart: Pick<Cart, 'restoreHeldOrder' | 'setHeldBill'>, held: KeptBill & Partial<HeldLink>): void {
  const { holdId, title, autoTitle, splitGroup, billLetter } = { ...NO_LINK, ...held };
  cart.restoreHeldOrder(held);
  cart.setHeldBill({ holdId, title, autoTitle, splitGroup, billLetter });
}

/** Whether a bill is held under this number. Never for null: that is a bill which was not held. */
export const isHeldAs =
  (id: number | null) =>
  ({ holdId }: Pick<HeldLink, 'holdId'>): boolean =>
    id !== null && holdId === id;

export function dropHeldBill(bills: readonly HeldBill[], holdId: number | null): readonly HeldBill[] {
  const isGone = isHeldAs(holdId);
  return bills.filter((bill) => !isGone(bill));
}

/** Adds the bill to the list. Returns the same list when the bill is in it already, or was never held. */
export const putBackHeldBill = (bills: readonly HeldBill[], bill: HeldBill): readonly HeldBill[] =>
  bill.holdId === null || bills.some(isHeldAs(bill.holdId)) ? bills : [...bills, bill];

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** "05-Jan-2026 01:07:09 PM", for a bill that nobody gave a name. */
export function heldTitleAt({ year, month, day, hour, minute, second }: WallTime): string {
  const date = [twoDigits(day), MONTHS[month - 1], String(year).padStart(4, '0')].join('-');
  const time = [hour % 12 || 12, minute, second].map(twoDigits).join(':');
  return `${date} ${time} ${hour < 12 ? 'AM' : 'PM'}`;
}
