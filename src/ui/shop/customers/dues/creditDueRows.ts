// Which unpaid bills the page shows, and how much is open on them.

import { cleanSum } from '../../../../rules/rounding.ts';
import { sumOf } from '../../../../rules/shop/billing/linePricing.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { filterBillsBySource } from '../../../base/bills/billSource.ts';

export interface DueFilters {
  /** Empty for any state. */
  readonly paymentStatus: string;
  /** Empty for any source. */
  readonly source: string;
  readonly typed: string;
}

/** By the bill's id. When a bill is missing here, its open amount is not known. */
export type OpenAmounts = ReadonlyMap<number | null, number>;

export const NO_FILTERS: DueFilters = Object.freeze({ paymentStatus: '', source: '', typed: '' });
const DUE_PAGE_SIZE = 25;

export const openAmountOf = (open: OpenAmounts, { salesOrderId }: BillHead): number | null => open.get(salesOrderId) ?? null;

export function dueBills(bills: readonly BillHead[], open: OpenAmounts, filters: DueFilters): readonly BillHead[] {
  const sought = filters.typed.trim().toLowerCase();
  const names = ({ receiptNumber, customerName, customerMobile }: BillHead) =>
    [receiptNumber, customerName, customerMobile].some((value) => value?.toLowerCase().includes(sought));
  return filterBillsBySource(bills, filters.source).filter((bill) => {
    const owed = openAmountOf(open, bill);
    if (owed !== null && owed <= 0) return false; // paid meanwhile
    const isAsked = filters.paymentStatus === '' || String(bill.paymentStatus) === filters.paymentStatus;
    return isAsked && names(bill);
  });
}

/** Null when there are bills, but no open amount is known. */
export function totalToCollect(bills: readonly BillHead[], open: OpenAmounts, decimals: number): number | null {
  const known = bills.map((bill) => openAmountOf(open, bill)).filter((amount) => amount !== null);
  return bills.length > 0 && known.length === 0 ? null : cleanSum(sumOf(known), decimals);
}

export interface DuePage {
  readonly rows: readonly BillHead[];
  /** How many bills stand on the pages before this one. */
  readonly before: number;
  readonly page: number;
  readonly pages: number;
}

/** When paid bills have left the list and the wanted page no longer exists, returns the last one. */
export function duePage(bills: readonly BillHead[], wanted: number): DuePage {
  const pages = Math.max(1, Math.ceil(bills.length / DUE_PAGE_SIZE));
  const page = Math.min(wanted, pages);
  const before = (page - 1) * DUE_PAGE_SIZE;
  return { rows: bills.slice(before, before + DUE_PAGE_SIZE), before, page, pages };
}
