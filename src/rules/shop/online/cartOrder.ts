// The online order or the customer's own code that a bill in the cart goes back to. Its customer was found by a phone number alone, so he
// gets no credit and spends no points before a cashier has looked.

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
  /** The lines that came with it, once another table's goods stand on its bill too. */
  readonly lineIds?: readonly number[] | undefined;
}

/** Out of a stored bill; null when it has none. */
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

/** The shop's own way to dine for a new bill: that of its online order, else the first. Shops name them freely. */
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

/** The cashier has chosen the customer himself. */
export const confirmOnlineCustomer = (code: OrderCode | null): OrderCode | null =>
  isOnlineOrderCode(code) ? { ...code, customerConfirmed: true } : code;

/** As long as this holds, a bill takes neither credit nor points. */
export const needsOnlineCustomerCheck = (code: OrderCode | null, hasCustomer = true): boolean =>
  hasCustomer && !isOnlineCustomerConfirmed(code);

/** What another table has ordered, on the bill that both pay together. */
export const linesWithoutOrder = <Line extends { readonly id: number }>(
  items: readonly Line[],
  code: OrderCode | null,
): readonly Line[] => (code ? items.filter(({ id }) => code.lineIds?.includes(id) === false) : items);

/** The order that is on the bill already was sent once more. */
export const isSameOnlineOrder = (code: OrderCode | null, { onlineOrderId }: Pick<OrderCode, 'onlineOrderId'>): boolean =>
  isOnlineOrderCode(code) && code?.onlineOrderId === onlineOrderId;
