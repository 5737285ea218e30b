// The bill in the cart, and what holds for it whatever was changed last.

import { checkOrderDiscount } from '../../../../rules/shop/billing/billDiscount.ts';
import type { CartTotals } from '../../../../rules/shop/billing/cartTotals.ts';
import type { OrderDiscount } from '../../../../rules/shop/billing/linePricing.ts';
import type { PaymentLine } from '../../../../rules/shop/billing/payment/tender.ts';
import type { Charge } from '../../../../rules/shop/products/optionRecords.ts';
import type { CartCharge, KeptCart } from '../../../base/bills/storedBills.ts';
import type { CartItem } from './cartItem.ts';
import type { OutOfStock } from './outOfStock.ts';

/** The bill in the cart, with the figures of its lines. */
export interface CartDraft extends KeptCart {
  readonly items: readonly CartItem[];
}

export const EMPTY_CART: CartDraft = Object.freeze({
  items: [],
  customer: null,
  diningOption: null,
  orderNote: '',
  orderTitle: '',
  orderDiscount: null,
  extraCharges: [],
  heldBill: null,
  orderCode: null,
  withoutOrder: null,
  payBy: [],
  uuid: null,
  receiptNumber: null,
  sentAs: null,
});

/** What goes with the last line, and comes back with it. */
export type LinesAndExtras = Pick<CartDraft, 'items' | 'orderDiscount' | 'extraCharges'>;

/** So does all that was paid or chosen to pay it: what is scanned next may be another customer's. */
type LinesToPay = LinesAndExtras & Pick<CartView, 'payBy' | 'sentAs' | 'taken' | 'withoutOrder'>;

export interface RemovedLine extends Omit<LinesToPay, 'items'> {
  readonly line: CartItem;
  readonly index: number;
  /** It was too much for the lines that stayed. */
  readonly lostDiscount: OrderDiscount | null;
}

/** How long the offer stands to bring a removed line back. */
export const UNDO_WINDOW_MS = 8000;

/** What the cart has done by itself, by the key of its text: a product was refused, or a bill taken off that was sold already. */
export type CartNotice =
  ({ readonly key: 'billing.itemOutOfStock' } & OutOfStock) | { readonly key: 'counter.billSaved'; readonly number: string };

export interface CartView extends CartDraft {
  readonly totals: CartTotals<CartItem, CartCharge>;
  readonly selectedLineId: number | null;
  readonly cartNotice: CartNotice | null;
  /** Its sale is on the way into the books, also once the screen that began it was left. */
  readonly isSaving: boolean;
  /** What the customer has paid of it already. It is not stored, and goes with the bill. */
  readonly taken: readonly PaymentLine[];
  /** The line that went last, until nobody can want it back any more. */
  readonly undoLine: RemovedLine | null;
}

/**
 * The same whenever the bill is written anew. One whose answer was lost is sent twice: the server keeps the lines of the first time, and a refund
 * asks for them by these.
 */
export function lineUuidOf(billUuid: string, index: number): string {
  const [first = '', second = '', ...others] = billUuid.split('-');
  const own = (Number.parseInt(second, 16) + index + 1) % 0x10000;
  return [first, own.toString(16).padStart(4, '0'), ...others].join('-');
}

export const cartChargeOf = ({ uuid, serverId, name, type, value }: Charge): CartCharge => ({
  uuid: uuid || null,
  serverId,
  name,
  type,
  percentage: null,
  value,
  amount: null,
});

export const chargeKeyOf = ({ uuid, serverId }: CartCharge) => uuid ?? serverId;

/** A part of the bill's charges, once somebody has put others on the bill, or taken some off. */
export function changedCharges(
  part: readonly CartCharge[],
  before: readonly CartCharge[],
  after: readonly CartCharge[],
): readonly CartCharge[] {
  const [old, now] = [before, after].map((charges) => new Set(charges.map(chargeKeyOf)));
  return [...part.filter((charge) => now?.has(chargeKeyOf(charge))), ...after.filter((charge) => !old?.has(chargeKeyOf(charge)))];
}

/** `base`: what the lines cost after their own discounts. A discount of a whole bill would make the rest of it a present. */
export function standingDiscount(discount: OrderDiscount | null, base: number, decimals: number): OrderDiscount | null {
  if (discount === null || discount.type === 'percentage') return discount;
  return checkOrderDiscount(discount.value, false, base, decimals) === null ? discount : null;
}

/** Every line of that id goes; without one nothing is removed. */
export function removeCartLine({ items, ...others }: LinesToPay, id: number) {
  const { orderDiscount, extraCharges, payBy, sentAs, taken, withoutOrder } = others;
  const index = items.findIndex((item) => item.id === id);
  const line = items[index];
  const removed: RemovedLine | null = line
    ? { line, index, orderDiscount, extraCharges, payBy, sentAs, taken, withoutOrder, lostDiscount: null }
    : null;
  return { items: removed ? items.filter((item) => item.id !== id) : items, removed };
}

export function restoreRemovedLine(bill: LinesToPay, removed: RemovedLine): LinesToPay {
  const { items, orderDiscount, extraCharges, payBy, sentAs, taken, withoutOrder } = bill;
  if (items.some(({ id }) => id === removed.line.id)) return bill;
  const withLine = items.toSpliced(removed.index, 0, removed.line);
  if (items.length > 0) return { items: withLine, orderDiscount, extraCharges, payBy, sentAs, taken, withoutOrder };
  return {
    items: withLine,
    orderDiscount: orderDiscount ?? removed.orderDiscount,
    extraCharges: extraCharges.length > 0 ? extraCharges : removed.extraCharges,
    payBy: payBy.length > 0 ? payBy : removed.payBy,
    sentAs: removed.sentAs,
    taken: removed.taken,
    withoutOrder: removed.withoutOrder,
  };
}
