// Which bills a payment pays. Nobody at a counter picks bills one by one: the money goes to the oldest first, what was ticked by hand stays, and
// the rest is the customer's advance. All of it is counted in whole minor units. What somebody typed is read as `roundMoney` reads it.

import type { Fields } from '../../../contracts/records.ts';
import { minorUnitsOf, moneyInMinor, wholeMinor } from '../../rounding.ts';
import { numberOf, numberOrNull, utcMsOf } from '../../values.ts';
import { sumOf } from '../billing/linePricing.ts';

export const BillsLoadState = Object.freeze({ LOADING: 'loading', READY: 'ready', FAILED: 'failed' });
export type BillsLoadState = (typeof BillsLoadState)[keyof typeof BillsLoadState];

/** What to ask before money is kept that no ticked bill takes. */
export type ExcessMode = 'settleNext' | 'advance';

/** The server refuses an entry with more. */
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

/** 0 for a bill that they lack: it is paid. */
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

/** All of them, oldest first, each with its part of the amount. */
export function autoAllocate(bills: readonly PendingBill[], amount: unknown, decimals: number): PendingBill[] {
  let left = Math.max(0, minorOf(amount, decimals));
  return oldestFirst(bills).map((bill) => {
    const taken = Math.min(left, owedOn(bill, decimals));
    left -= taken;
    return { ...bill, amount: taken / minorUnitsOf(decimals), checked: taken > 0 };
  });
}

/** What of the payment no ticked bill takes. */
export function unallocatedAmount(bills: readonly PendingBill[], amount: unknown, decimals: number): number {
  const ticked = sumOf(bills.map((bill) => tickedOn(bill, decimals)));
  return Math.max(0, moneyInMinor(amount, decimals) - ticked) / minorUnitsOf(decimals);
}

/** Puts only the rest of the payment on further bills: what was ticked by hand is kept. */
export function settleNextPending(bills: readonly PendingBill[], amount: unknown, decimals: number): PendingBill[] {
  let left = minorOf(unallocatedAmount(bills, amount, decimals), decimals);
  return oldestFirst(bills).map((bill) => {
    const taken = Math.min(left, stillOpen(bill, decimals));
    if (taken <= 0) return bill;
    left -= taken;
    return { ...bill, amount: (tickedOn(bill, decimals) + taken) / minorUnitsOf(decimals), checked: true };
  });
}

/** As a payment carries them; null when it settles none. */
export function buildSettlements(
  bills: readonly PendingBill[],
  decimals: number,
): { readonly orderUUId: string; readonly amount: number }[] | null {
  const settled = bills.filter((bill) => tickedOn(bill, decimals) > 0);
  return settled.length > 0 ? settled.map(({ orderUUId, amount }) => ({ orderUUId, amount })) : null;
}

/** `outstanding`: all that the customer owes, which can be more than his pending bills. */
export const excessOverOutstanding = (amount: unknown, outstanding: unknown, decimals: number): number =>
  Math.max(0, moneyInMinor(amount, decimals) - Math.max(0, moneyInMinor(outstanding, decimals))) / minorUnitsOf(decimals);

/** Null when there is nothing to ask. */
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

/** Without the bills, no payment can be put on any: all of it is an advance. */
export const excessAmount = (state: BillsLoadState, amount: unknown, outstanding: unknown, decimals: number): number =>
  excessOverOutstanding(amount, state === BillsLoadState.FAILED ? 0 : outstanding, decimals);

export const isBillsLoading = (state: BillsLoadState): boolean => state === BillsLoadState.LOADING;
