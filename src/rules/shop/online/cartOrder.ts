// The online order or the customer's own code that a bill in the cart goes back to. Its customer was found by a phone number alone, so he
// gets no credit and spends no points before a cashier has looked.

import type { Fields } from '../../../contracts/records.ts';
import { onlineOrderIdOf } from './onlineOrder.ts';

export interface OrderCode {
  /** A code that the customer showed; the bill marks it as used. */
  readonly code?: unknown;
  readonly onlineOrderId?: unknown;
  readonly orderNo?: unknown;
  readonly customerConfirmed?: unknown;
}

/** `customer`: null when the order brings none along. */
export function orderCodeFromCart(order: Fields<'onlineOrderId' | 'orderNo' | 'customer'>): OrderCode {
  return {
    onlineOrderId: onlineOrderIdOf(order),
    orderNo: order.orderNo ?? null,
    customerConfirmed: Boolean(order.customer),
  };
}

export const isOnlineOrderCode = (code: OrderCode | null): boolean => onlineOrderIdOf(code ?? {}) !== null;

export const isOnlineCustomerConfirmed = (code: OrderCode | null): boolean =>
  !isOnlineOrderCode(code) || code?.customerConfirmed === true;

/** The cashier has chosen the customer himself. */
export function confirmOnlineCustomer<Code extends OrderCode | null>(code: Code): Code {
  return isOnlineOrderCode(code) ? { ...code, customerConfirmed: true } : code;
}

/** As long as this holds, a bill takes neither credit nor points. */
export const needsOnlineCustomerCheck = (code: OrderCode | null, hasCustomer = true): boolean =>
  hasCustomer && !isOnlineCustomerConfirmed(code);

export type OnlineOrderCart = Fields<'onlineOrderId' | 'orderNo' | 'lines' | 'note' | 'customer'>;

/** The order that is on the bill already was sent once more. */
export const isSameOnlineOrder = (code: OrderCode | null, order: OnlineOrderCart): boolean =>
  isOnlineOrderCode(code) && onlineOrderIdOf(code ?? {}) === onlineOrderIdOf(order);

/** An order that brings no customer keeps the one whom the cashier has chosen. */
export const withOnlineOrderCustomer = <Order extends OnlineOrderCart>(order: Order, customer: unknown): Order =>
  order.customer || !customer ? order : { ...order, customer };
