// Lists the customers whom the shop should ask for money today. A customer who buys on credit may have a date on which he means
// to pay; if he owes something on that date, he is called, and overdue customers are called first.

import { daysBetweenKeys } from '../../dateKeys.ts';
import type { Customer } from './customerRecord.ts';

export interface CollectionState {
  readonly state: 'none' | 'today' | 'overdue' | 'upcoming';
  /** The days since the date when overdue, or until the date when upcoming. */
  readonly days: number;
  /** "YYYY-MM-DD" */
  readonly dateKey: string | null;
  readonly amount: number;
}

export interface CollectionDue {
  readonly customer: Customer;
  readonly status: CollectionState;
}

export interface CollectionsSummary {
  /** In the order in which they should be called. */
  readonly rows: readonly CollectionDue[];
  readonly todayCount: number;
  readonly overdueCount: number;
  readonly todayAmount: number;
  readonly overdueAmount: number;
  readonly totalAmount: number;
}

/** What the customer owes: his balance when it is below 0. */
export const amountOwed = ({ totalBalance }: Pick<Customer, 'totalBalance'>): number => Math.max(0, -totalBalance);

export function collectionDueState(
  customer: Pick<Customer, 'totalBalance' | 'nextCollectionDate'>,
  todayKey: string,
): CollectionState {
  const [dateKey, amount] = [customer.nextCollectionDate, amountOwed(customer)];
  if (dateKey === null || amount === 0) return { state: 'none', days: 0, dateKey, amount };
  const days = daysBetweenKeys(todayKey, dateKey);
  if (days === 0) return { state: 'today', days, dateKey, amount };
  return { state: days < 0 ? 'overdue' : 'upcoming', days: Math.abs(days), dateKey, amount };
}

export function collectionsDueSummary(customers: readonly Customer[], todayKey: string): CollectionsSummary {
  const rows = customers
    .map((customer) => ({ customer, status: collectionDueState(customer, todayKey) }))
    .filter(({ status: { state } }) => state === 'today' || state === 'overdue')
    .sort(({ status: a }, { status: b }) => {
      const [dayOfA, dayOfB] = [a.dateKey ?? '', b.dateKey ?? ''];
      return dayOfA === dayOfB ? b.amount - a.amount : dayOfA < dayOfB ? -1 : 1;
    });
  const of = (state: CollectionState['state']) => rows.flatMap(({ status }) => (status.state === state ? status.amount : []));
  const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);
  const [today, overdue] = [of('today'), of('overdue')];
  return {
    rows,
    todayCount: today.length,
    overdueCount: overdue.length,
    todayAmount: sum(today),
    overdueAmount: sum(overdue),
    totalAmount: sum(today) + sum(overdue),
  };
}
