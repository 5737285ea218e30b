// The shop's customers as the list shows them. There may be ten thousand, and the list changes with every letter that is typed. So whatever a
// search, a filter or a count needs is worked out once for each customer.

import { addDaysToKey, leadingKeyOf } from '../../../../rules/dateKeys.ts';
import { type CollectionState, collectionDueState } from '../../../../rules/shop/customers/collectionsDue.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { numberOf } from '../../../../rules/values.ts';
import { type Sort, sortedRows } from '../../../base/sorting.ts';

export interface CustomerRow {
  /** Stays the same when the upload gives the customer another id. */
  readonly key: string;
  readonly customer: Customer;
  /** Below 0, the customer owes the shop. */
  readonly balance: number;
  readonly due: CollectionState;
  readonly isRecent: boolean;
  readonly searched: string;
}

export interface ShopCalendar {
  todayKey(): string;
  toDateKey(value: unknown): string | null;
}

export interface CustomerSummary {
  readonly total: number;
  readonly toPay: number;
  readonly toReceive: number;
  /** How many customers each filter keeps. */
  readonly counts: Readonly<Record<CustomerFilter, number>>;
}

export type CustomerFilter = keyof typeof FILTERS;

export type SortColumn = 'displayName' | 'totalBalance' | 'totalSpent' | 'totalOrders' | 'lastVisitDate';

const RECENT_DAYS = 30;
const TEXT_COLUMNS: ReadonlySet<SortColumn> = new Set(['displayName', 'lastVisitDate']);

const FILTERS = Object.freeze({
  all: () => true,
  balance: ({ balance }: CustomerRow) => balance !== 0,
  settled: ({ balance }: CustomerRow) => balance === 0,
  recent: ({ isRecent }: CustomerRow) => isRecent,
  dueToday: ({ due }: CustomerRow) => due.state === 'today',
  overdue: ({ due }: CustomerRow) => due.state === 'overdue',
});

export const isCustomerFilter = (filter: string): filter is CustomerFilter => Object.hasOwn(FILTERS, filter);

const lower = (value: unknown) => String(value ?? '').toLowerCase();

/**
 * Tests whether a date is recent. Only one near the border is converted to the shop's time zone: for ten thousand, that would take longer
 * than all the rest.
 */
function recentTest({ todayKey, toDateKey }: ShopCalendar): (date: unknown) => boolean {
  const first = addDaysToKey(todayKey(), -RECENT_DAYS);
  const [surelyBefore, surelySince] = [addDaysToKey(first, -1), addDaysToKey(first, 1)];
  return (date) => {
    const written = leadingKeyOf(date);
    if (written !== null && written < surelyBefore) return false;
    if (written !== null && written > surelySince) return true;
    const day = toDateKey(date);
    return day !== null && day >= first;
  };
}

export function customerRowMaker(calendar: ShopCalendar): (customer: Customer) => CustomerRow {
  const today = calendar.todayKey();
  const isRecent = recentTest(calendar);
  return (customer) => ({
    key: recordKeyOf(customer),
    customer,
    balance: customer.totalBalance,
    due: collectionDueState(customer, today),
    isRecent: isRecent(customer.lastVisitDate),
    searched: `${customer.displayName}\n${customer.mobileNumber}`.toLowerCase(),
  });
}

const FILTER_NAMES = Object.keys(FILTERS).filter(isCustomerFilter);

export function summaryOf(rows: readonly CustomerRow[]): CustomerSummary {
  const counts = { all: 0, balance: 0, settled: 0, recent: 0, dueToday: 0, overdue: 0 };
  let [toPay, toReceive] = [0, 0];
  for (const row of rows) {
    if (row.balance > 0) toPay += row.balance;
    else toReceive -= row.balance;
    for (const filter of FILTER_NAMES) if (FILTERS[filter](row)) counts[filter] += 1;
  }
  return { total: rows.length, toPay, toReceive, counts };
}

/** An unknown filter keeps everyone. */
export function foundRows(rows: readonly CustomerRow[], typed: string, filter: string): readonly CustomerRow[] {
  const sought = typed.toLowerCase();
  const keeps = isCustomerFilter(filter) ? FILTERS[filter] : FILTERS.all;
  if (sought === '' && keeps === FILTERS.all) return rows;
  return rows.filter((row) => row.searched.includes(sought) && keeps(row));
}

export function inOrder(rows: readonly CustomerRow[], order: Sort<SortColumn> | null): readonly CustomerRow[] {
  if (order === null) return rows;
  const { by, descending } = order;
  const read = TEXT_COLUMNS.has(by) ? lower : numberOf;
  return sortedRows(rows, ({ customer }) => read(customer[by]), descending);
}
