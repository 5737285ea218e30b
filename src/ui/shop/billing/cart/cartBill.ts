// The shape of the bill in the cart, and the pure rules that hold after every change of it.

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

/** The discount and the charges are removed with the last line, and restored with it. */
export type LinesAndExtras = Pick<CartDraft, 'items' | 'orderDiscount' | 'extraCharges'>;

/** What was paid or chosen for payment is removed with the last line too: the next scan may begin another customer's bill. */
type LinesToPay = LinesAndExtras & Pick<CartView, 'payBy' | 'sentAs' | 'taken' | 'withoutOrder'>;

export interface RemovedLine extends Omit<LinesToPay, 'items'> {
  readonly line: CartItem;
  readonly index: number;
  /** The bill discount that went with this line, because it was too much for the lines that stayed. */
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
  /** The bill is being saved as a sale; stays true when the screen that began the sale is left. */
  readonly isSaving: boolean;
  /** What the customer has paid of it already. It is not stored, and goes with the bill. */
  readonly taken: readonly PaymentLine[];
  /** The line that was removed last, as long as it can be restored. */
  readonly undoLine: RemovedLine | null;
}

/**
 * Gives a line the same uuid each time the bill is written. When the server's answer got lost, the bill is sent again: the server keeps the lines of
 * the first time, and a refund names them by these uuids.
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

/** Applies to `part`, some of the bill's charges, what a cashier has added and removed between `before` and `after`. */
export function changedCharges(
  part: readonly CartCharge[],
  before: readonly CartCharge[],
  after: readonly CartCharge[],
): readonly CartCharge[] {
  const [old, now] = [before, after].map((charges) => new Set(charges.map(chargeKeyOf)));
  return [...part.filter((charge) => now?.has(chargeKeyOf(charge))), ...after.filter((charge) => !old?.has(chargeKeyOf(charge)))];
}

/** Null when a fixed discount would leave nothing to pay for the lines. `base`: what the lines cost after their own discounts. */
export function standingDiscount(discount: OrderDiscount | null, base: number, decimals: number): OrderDiscount | null {
  if (discount === null || discount.type === 'percentage') return discount;
  return checkOrderDiscount(discount.value, false, base, decimals) === null ? discount : null;
}

/** Removes every line with this id; `removed` is null when there is none. */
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
