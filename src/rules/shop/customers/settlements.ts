// Divides a payment among a customer's open bills, so that nobody at the counter has to pick them one by one: amounts ticked by
// hand are kept, the rest goes to the oldest bills first, and what is left is the customer's advance. Everything is counted in
// whole minor units; typed amounts are read as `roundMoney` reads them.

import type { Fields } from '../../../contracts/records.ts';
import { minorUnitsOf, moneyInMinor, wholeMinor } from '../../rounding.ts';
import { numberOf, numberOrNull, utcMsOf } from '../../values.ts';
import { sumOf } from '../billing/linePricing.ts';

export const BillsLoadState = Object.freeze({ LOADING: 'loading', READY: 'ready', FAILED: 'failed' });
export type BillsLoadState = (typeof BillsLoadState)[keyof typeof BillsLoadState];

/** The question to the cashier when the ticked bills don't use up the payment. */
export type ExcessMode = 'settleNext' | 'advance';

/** The server refuses an entry that settles more bills. */
export const MAX_SETTLEMENTS = 50;

type ServerBill = Fields<
  | 'uuid'
  | 'orderUUId'
  | 'salesOrderId'
  | 'receiptNumber'
  | 'orderedDate'
  | 'orderDate'
  | 'createdDate'
  | 'pendingAmount'
  | 'balance'
>;

const NUMBERS_IN_ORDER = new Intl.Collator(undefined, { numeric: true }); // R-9 before R-10

const minorOf = (amount: unknown, decimals: number) => wholeMinor(numberOf(amount) * minorUnitsOf(decimals));
const owedOn = ({ pendingAmount }: PendingBill, decimals: number) => Math.max(0, minorOf(pendingAmount, decimals));
const tickedOn = ({ checked, amount }: PendingBill, decimals: number) => (checked ? minorOf(amount, decimals) : 0);
const stillOpen = (bill: PendingBill, decimals: number) => Math.max(0, owedOn(bill, decimals) - tickedOn(bill, decimals));

/** A bill on which the customer still owes something, as a row that a payment may be put on. */
export type PendingBill = ReturnType<typeof readPendingBill>;
export const readPendingBill = (bill: ServerBill) => ({
  orderUUId: String(bill.uuid ?? bill.orderUUId ?? ''),
  salesOrderId: numberOrNull(bill.salesOrderId),
  receiptNumber: String(bill.receiptNumber ?? ''),
  /** Empty when unknown. */
  orderedDate: String(bill.orderedDate ?? bill.orderDate ?? bill.createdDate ?? ''),
  pendingAmount: numberOf(bill.pendingAmount ?? bill.balance),
  /** The part of the payment that this bill gets. */
  amount: 0,
  checked: false,
});

/** What is still owed on a bill. A bill that is not in the list is paid, so 0. */
export const pendingAmountOf = (
  pending: readonly PendingBill[],
  { salesOrderId, uuid }: { readonly salesOrderId: number | null; readonly uuid: string | null },
): number =>
  pending.find((bill) => (salesOrderId !== null && bill.salesOrderId === salesOrderId) || bill.orderUUId === uuid)
    ?.pendingAmount ?? 0;

function oldestFirst(bills: readonly PendingBill[]): PendingBill[] {
  return bills
    .map((bill) => ({ bill, at: utcMsOf(bill.orderedDate) || Number.POSITIVE_INFINITY }))
    .sort((a, b) => (a.at === b.at ? NUMBERS_IN_ORDER.compare(a.bill.receiptNumber, b.bill.receiptNumber) : a.at - b.at))
    .map(({ bill }) => bill);
}

/** All bills, oldest first, each with its part of the amount. */
export function autoAllocate(bills: readonly PendingBill[], amount: unknown, decimals: number): PendingBill[] {
  let left = Math.max(0, minorOf(amount, decimals));
  return oldestFirst(bills).map((bill) => {
    const taken = Math.min(left, owedOn(bill, decimals));
    left -= taken;
    return { ...bill, amount: taken / minorUnitsOf(decimals), checked: taken > 0 };
  });
}

/** The part of the payment that the ticked bills don't use up. */
export function unallocatedAmount(bills: readonly PendingBill[], amount: unknown, decimals: number): number {
  const ticked = sumOf(bills.map((bill) => tickedOn(bill, decimals)));
  return Math.max(0, moneyInMinor(amount, decimals) - ticked) / minorUnitsOf(decimals);
}

/** Divides only the rest of the payment among the bills: amounts ticked by hand are kept. */
export function settleNextPending(bills: readonly PendingBill[], amount: unknown, decimals: number): PendingBill[] {
  let left = minorOf(unallocatedAmount(bills, amount, decimals), decimals);
  return oldestFirst(bills).map((bill) => {
    const taken = Math.min(left, stillOpen(bill, decimals));
    if (taken <= 0) return bill;
    left -= taken;
    return { ...bill, amount: (tickedOn(bill, decimals) + taken) / minorUnitsOf(decimals), checked: true };
  });
}

/** The settlements in the form that a payment carries; null when it settles no bill. */
export function buildSettlements(
  bills: readonly PendingBill[],
  decimals: number,
): { readonly orderUUId: string; readonly amount: number }[] | null {
  const settled = bills.filter((bill) => tickedOn(bill, decimals) > 0);
  return settled.length > 0 ? settled.map(({ orderUUId, amount }) => ({ orderUUId, amount })) : null;
}

/** How much the payment exceeds `outstanding`, which is all that the customer owes and can be more than his pending bills. */
export const excessOverOutstanding = (amount: unknown, outstanding: unknown, decimals: number): number =>
  Math.max(0, moneyInMinor(amount, decimals) - Math.max(0, moneyInMinor(outstanding, decimals))) / minorUnitsOf(decimals);

/** Null when there is no question. */
export function excessMode(
  state: BillsLoadState,
  bills: readonly PendingBill[],
  amount: unknown,
  outstanding: unknown,
  decimals: number,
): ExcessMode | null {
  if (state === BillsLoadState.FAILED) return minorOf(amount, decimals) > 0 ? 'advance' : null;
  const isAnyOpen = bills.some((bill) => stillOpen(bill, decimals) > 0);
  if (isAnyOpen && unallocatedAmount(bills, amount, decimals) > 0) return 'settleNext';
  return excessOverOutstanding(amount, outstanding, decimals) > 0 ? 'advance' : null;
}

/** When the bills could not be loaded, the payment can't settle any of them, so all of it is an advance. */
export const excessAmount = (state: BillsLoadState, amount: unknown, outstanding: unknown, decimals: number): number =>
  excessOverOutstanding(amount, state === BillsLoadState.FAILED ? 0 : outstanding, decimals);

export const isBillsLoading = (state: BillsLoadState): boolean => state === BillsLoadState.LOADING;
