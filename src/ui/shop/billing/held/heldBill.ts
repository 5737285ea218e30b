// A bill as it is put aside, and what the cart remembers of it when it is taken up again: with that the next hold writes the same bill, under
// the same name, and not a second one.

import { MONTHS } from '../../../../rules/dateKeys.ts';
import { type JsonRecord, numberOf, text } from '../../../../rules/values.ts';
import type { HeldBill } from '../../../base/bills/heldBills.ts';
import type { WallTime } from '../../../base/dates.ts';
import type { Cart } from '../cart/cart.ts';
import type { CartView } from '../cart/cartBill.ts';
import { inputsOf } from '../cart/cartItem.ts';

export interface HeldLink {
  /** Null for a bill that was never held. */
  readonly holdId: number | null;
  readonly title: string;
  /** It was made of the time of day. */
  readonly autoTitle: boolean;
  /** The same for all bills of one table that was split. */
  readonly splitGroup: string | null;
  readonly billLetter: string | null;
}

export const NO_LINK: HeldLink = Object.freeze({
  holdId: null,
  title: '',
  autoTitle: false,
  splitGroup: null,
  billLetter: null,
});

export const readLink = (held: JsonRecord | null): HeldLink =>
  held === null
    ? NO_LINK
    : {
        holdId: numberOf(held.holdId) || null,
        title: typeof held.title === 'string' ? held.title : '',
        autoTitle: held.autoTitle === true,
        splitGroup: text(held.splitGroup),
        billLetter: text(held.billLetter),
      };

export const writeLink = ({ holdId, title, autoTitle, splitGroup, billLetter }: HeldLink): HeldBill => ({
  ...(holdId !== null && { holdId }),
  title,
  ...(autoTitle && { autoTitle }),
  ...(splitGroup !== null && { splitGroup, billLetter }),
});

/** What a held bill holds of the cart. The lines' figures are left out, as in the cart's own draft: whoever reads them works them out. */
export type HeldPart = Pick<CartView, 'items' | 'orderDiscount' | 'extraCharges' | 'customer' | 'diningOption' | 'orderNote'>;

export const heldPartOf = ({ items, orderDiscount, extraCharges, customer, diningOption, orderNote }: HeldPart): HeldBill => ({
  items: items.map(inputsOf),
  customer: customer?.record ?? null,
  diningOption,
  orderNote,
  orderDiscount,
  extraCharges,
  customerName: customer?.displayName ?? '',
});

export const heldBillOf = (cart: CartView, link: HeldLink, now: number): HeldBill => ({
  ...writeLink(link),
  heldAt: new Date(now).toISOString(),
  ...heldPartOf(cart),
  orderCode: cart.orderCode,
  total: cart.totals.netPrice,
});

/** Into an empty cart. */
export function openHeldBill(cart: Pick<Cart, 'restoreHeldOrder' | 'setHeldBill'>, held: HeldBill): void {
  cart.restoreHeldOrder(held);
  cart.setHeldBill(writeLink(readLink(held)));
}

/** Nothing was ever held under no number. */
export function isHeldAs(holdId: unknown): (bill: HeldBill) => boolean {
  const id = numberOf(holdId);
  return (bill) => id !== 0 && numberOf(bill.holdId) === id;
}

export function dropHeldBill(bills: readonly HeldBill[], holdId: unknown): readonly HeldBill[] {
  const isGone = isHeldAs(holdId);
  return bills.filter((bill) => !isGone(bill));
}

/** The same list when it is there already, or was never in one. */
export const putBackHeldBill = (bills: readonly HeldBill[], bill: HeldBill): readonly HeldBill[] =>
  !numberOf(bill.holdId) || bills.some(isHeldAs(bill.holdId)) ? bills : [...bills, bill];

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** "05-Jan-2026 01:07:09 PM", for a bill that nobody gave a name. */
export function heldTitleAt({ year, month, day, hour, minute, second }: WallTime): string {
  const date = [twoDigits(day), MONTHS[month - 1], String(year).padStart(4, '0')].join('-');
  const time = [hour % 12 || 12, minute, second].map(twoDigits).join(':');
  return `${date} ${time} ${hour < 12 ? 'AM' : 'PM'}`;
}
