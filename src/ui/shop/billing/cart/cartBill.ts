// The bill in the cart, and what holds for it whatever was changed last.

import { checkOrderDiscount } from '../../../../rules/shop/billing/billDiscount.ts';
import type { CartTotals } from '../../../../rules/shop/billing/cartTotals.ts';
import type { OrderDiscount } from '../../../../rules/shop/billing/linePricing.ts';
import type { PaymentLine } from '../../../../rules/shop/billing/payment/tender.ts';
import type { SoldCharge } from '../../../../rules/shop/billing/writeBill.ts';
import { type Customer, customerIn } from '../../../../rules/shop/customers/customerRecord.ts';
import { type OrderCode, readOrderCode } from '../../../../rules/shop/online/cartOrder.ts';
import { isRecord, isUuid, type JsonRecord, numberOf, recordsOf, textOf } from '../../../../rules/values.ts';
import { type CartItem, readItems } from './cartItem.ts';
import type { OutOfStock } from './outOfStock.ts';

/** A charge of the shop's list, on this bill. */
export interface CartCharge extends SoldCharge {
  readonly serverId?: number | null;
}

/** What is kept of a cart; a held bill has the same members. */
export interface CartDraft {
  readonly items: readonly CartItem[];
  readonly customer: Customer | null;
  readonly diningOption: JsonRecord | null;
  readonly orderNote: string;
  readonly orderTitle: string;
  readonly orderDiscount: OrderDiscount | null;
  readonly extraCharges: readonly CartCharge[];
  /** The held bill that this one goes on from. */
  readonly heldBill: JsonRecord | null;
  readonly orderCode: OrderCode | null;
  /** Given when it is first sent, and kept with every copy of it until its lines change: whoever saves it again saves the same bill. */
  readonly uuid: string | null;
  /** Given with the uuid: a server that knows the bill already has it under this number. */
  readonly receiptNumber: string | null;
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
  uuid: null,
  receiptNumber: null,
});

/** What goes with the last line, and comes back with it. */
export type LinesAndExtras = Pick<CartDraft, 'items' | 'orderDiscount' | 'extraCharges'>;

export interface RemovedLine extends Pick<CartDraft, 'orderDiscount' | 'extraCharges'> {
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

const recordOrNull = (value: unknown) => (isRecord(value) ? value : null);
const amountOf = (value: unknown) => (value == null ? null : numberOf(value));

const readDiscount = (discount: unknown): OrderDiscount | null =>
  isRecord(discount) ? { type: textOf(discount.type), value: numberOf(discount.value) } : null;

/** From the shop's list, or from a stored bill. */
export const readCharge = (charge: JsonRecord): CartCharge => ({
  uuid: textOf(charge.uuid ?? charge.otherChargesOnBillUUID) || null,
  serverId: amountOf(charge.serverId ?? charge.id),
  name: textOf(charge.name),
  type: charge.type === 'percentage' ? charge.type : amountOf(charge.type),
  percentage: amountOf(charge.percentage),
  value: amountOf(charge.value),
  amount: amountOf(charge.amount),
});

export const readBill = (bill: JsonRecord, decimals: number): CartDraft => ({
  items: readItems(bill.items, decimals),
  customer: customerIn(bill.customer),
  diningOption: recordOrNull(bill.diningOption),
  orderNote: textOf(bill.orderNote),
  orderTitle: textOf(bill.orderTitle),
  orderDiscount: readDiscount(bill.orderDiscount),
  extraCharges: recordsOf(bill.extraCharges).map(readCharge),
  heldBill: recordOrNull(bill.heldBill),
  orderCode: readOrderCode(bill.orderCode),
  uuid: isUuid(bill.uuid) ? bill.uuid : null,
  receiptNumber: textOf(bill.receiptNumber) || null,
});

/** `base`: what the lines cost after their own discounts. A discount of a whole bill would make the rest of it a present. */
export function standingDiscount(discount: OrderDiscount | null, base: number, decimals: number): OrderDiscount | null {
  if (discount === null || discount.type === 'percentage') return discount;
  return checkOrderDiscount(numberOf(discount.value), false, base, decimals) === null ? discount : null;
}

/** Every line of that id goes; without one nothing is removed. */
export function removeCartLine({ items, orderDiscount, extraCharges }: LinesAndExtras, id: number) {
  const index = items.findIndex((item) => item.id === id);
  const removed: RemovedLine | null =
    index < 0 ? null : { line: items[index]!, index, orderDiscount, extraCharges, lostDiscount: null };
  return { items: removed ? items.filter((item) => item.id !== id) : items, removed };
}

export function restoreRemovedLine(bill: LinesAndExtras, removed: RemovedLine): LinesAndExtras {
  const { items, orderDiscount, extraCharges } = bill;
  if (items.some(({ id }) => id === removed.line.id)) return bill;
  const withLine = items.toSpliced(removed.index, 0, removed.line);
  if (items.length > 0) return { items: withLine, orderDiscount, extraCharges };
  return {
    items: withLine,
    orderDiscount: orderDiscount ?? removed.orderDiscount,
    extraCharges: extraCharges.length > 0 ? extraCharges : removed.extraCharges,
  };
}
