// The bills of one customer, with what he has paid of each. A bill itself doesn't say that: it follows from the list of what he still owes.

import { cleanSum } from '../../../../rules/rounding.ts';
import { PaymentStatus } from '../../../../rules/shop/billing/billBody.ts';
import { type PendingBill, pendingAmountOf } from '../../../../rules/shop/customers/settlements.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';

export interface PaidSplit {
  /** Null when it is not known. */
  readonly paidAmount: number | null;
  readonly pendingAmount: number | null;
}

export type ProfileOrder = BillHead & PaidSplit;

export interface OrderFilters {
  /** Empty for any. */
  readonly status: '' | '1' | '2';
  readonly paymentStatus: '' | '10' | '11' | '12' | '13';
  /** Date keys, "2024-03-05"; an empty one leaves that end open. */
  readonly from: string;
  readonly to: string;
}

export const NO_ORDER_FILTERS: OrderFilters = Object.freeze({ status: '', paymentStatus: '', from: '', to: '' });

export const isOrderFiltered = (filters: OrderFilters): boolean => Object.values(filters).some((filter) => filter !== '');

/** `owed` is null when it could not be read: the rest of a partly paid bill is then not known. */
export function orderPaidSplit(order: BillHead, owed: readonly PendingBill[] | null, decimals: number): PaidSplit {
  const { netPrice: total, paymentStatus: status } = order;
  if (status === PaymentStatus.Paid) return { paidAmount: total, pendingAmount: 0 };
  if (status !== PaymentStatus.Pending && status !== PaymentStatus.PartiallyPaid) return { paidAmount: 0, pendingAmount: 0 };
  if (owed === null) {
    return status === PaymentStatus.Pending ? { paidAmount: 0, pendingAmount: total } : { paidAmount: null, pendingAmount: null };
  }
  const pendingAmount = Math.min(Math.max(0, pendingAmountOf(owed, order)), total);
  return { paidAmount: cleanSum(total - pendingAmount, decimals), pendingAmount };
}

export function filteredOrders(
  orders: readonly ProfileOrder[],
  { status, paymentStatus, from, to }: OrderFilters,
  isInRange: (value: unknown, from: string, to: string) => boolean,
): readonly ProfileOrder[] {
  return orders.filter(
    (order) =>
      (status === '' || String(order.status) === status) &&
      (paymentStatus === '' || String(order.paymentStatus) === paymentStatus) &&
      (!order.orderedDate || isInRange(order.orderedDate, from, to)),
  );
}
