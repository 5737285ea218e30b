// The online order, or the code shown by a customer, from which a bill in the cart was made. Its customer was found by phone
// number only, so he can buy neither on credit nor with points until a cashier has confirmed him.

import { isRecord, numberOf, text } from '../../values.ts';
import { onlineOrderIdOf } from './onlineOrder.ts';
import { type OrderType, orderTypeOf } from './onlineOrderRecord.ts';

/** Stored with the bill. */
export interface OrderCode {
  /** A code that the customer showed; the bill marks it as used. */
  readonly code?: string | undefined;
  readonly onlineOrderId?: number | undefined;
  readonly orderNo?: number | null;
  readonly orderType?: OrderType | undefined;
  readonly customerConfirmed?: boolean;
  /** The cart lines that belong to this order; set when items of another table are on the same bill. */
  readonly lineIds?: readonly number[] | undefined;
}

/** Reads the order or code of a stored bill; null when it has none. */
export function readOrderCode(stored: unknown): OrderCode | null {
  if (!isRecord(stored)) return null;
  return {
    code: text(stored.code) ?? undefined,
    onlineOrderId: onlineOrderIdOf(stored) ?? undefined,
    orderNo: numberOf(stored.orderNo) || null,
    orderType: stored.orderType === undefined ? undefined : orderTypeOf(stored),
    customerConfirmed: stored.customerConfirmed === true,
    lineIds: Array.isArray(stored.lineIds) ? stored.lineIds.map(Number) : undefined,
  };
}

const NAMED: Readonly<Record<OrderType, RegExp>> = { pickup: /take|pick|parcel/i, dineIn: /dine|eat/i, delivery: /deliver/i };

/**
 * The dining option that a new bill starts with: the one of its online order, else the first. Shops name their options freely, so
 * the names are searched for common words.
 */
export const usualDiningOption = <Option extends { readonly name: string }>(
  options: readonly Option[],
  code: OrderCode | null,
): Option | undefined => {
  const type = code?.orderType;
  return (type && options.find(({ name }) => NAMED[type].test(name))) ?? options[0];
};

export const isOnlineOrderCode = (code: OrderCode | null): boolean => code?.onlineOrderId !== undefined;

export const isOnlineCustomerConfirmed = (code: OrderCode | null): boolean =>
  !isOnlineOrderCode(code) || code?.customerConfirmed === true;

/** Called when the cashier has chosen the customer himself. */
export const confirmOnlineCustomer = (code: OrderCode | null): OrderCode | null =>
  isOnlineOrderCode(code) ? { ...code, customerConfirmed: true } : code;

/** While this is true, the bill can be paid neither on credit nor with points. */
export const needsOnlineCustomerCheck = (code: OrderCode | null, hasCustomer = true): boolean =>
  hasCustomer && !isOnlineCustomerConfirmed(code);

/** The lines of another table whose items are paid on the same bill. */
export const linesWithoutOrder = <Line extends { readonly id: number }>(
  items: readonly Line[],
  code: OrderCode | null,
): readonly Line[] => (code ? items.filter(({ id }) => code.lineIds?.includes(id) === false) : items);

/** True when the same order was sent again while it is already on the bill. */
export const isSameOnlineOrder = (code: OrderCode | null, { onlineOrderId }: Pick<OrderCode, 'onlineOrderId'>): boolean =>
  isOnlineOrderCode(code) && code?.onlineOrderId === onlineOrderId;
