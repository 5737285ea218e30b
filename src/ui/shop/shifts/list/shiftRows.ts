// Which shifts a list shows, and in which order.

import type { ListedShift } from '../../../../rules/shop/shifts/shiftRecord.ts';
import type { ShopDates } from '../../../base/dates.ts';
import { type Sort, sortedRows } from '../../../base/sorting.ts';

export type ShiftSortKey = 'shiftNumber' | 'shiftOpenedUser' | 'shiftOpenedDate' | 'shiftClosingDate';

export type ShiftSort = Sort<ShiftSortKey>;

export interface ShiftFilters {
  /** A display name; empty for all employees. */
  readonly employee: string;
  readonly status: '' | 'open' | 'closed';
  /** Range for the day of the opening; empty for no limit. */
  readonly from: string;
  readonly to: string;
}

export const NO_FILTERS: ShiftFilters = Object.freeze({ employee: '', status: '', from: '', to: '' });

export const isClosed = ({ closedAt }: ListedShift): boolean => closedAt !== null;

const SORT_VALUES: Readonly<Record<ShiftSortKey, (shift: ListedShift) => unknown>> = {
  shiftNumber: ({ shiftNumber }) => shiftNumber,
  shiftOpenedUser: ({ openedBy }) => openedBy,
  shiftOpenedDate: ({ openedAt }) => openedAt,
  shiftClosingDate: ({ closedAt }) => closedAt,
};

export const isSortKey = (column: string): column is ShiftSortKey => Object.hasOwn(SORT_VALUES, column);

export function shownShifts(
  shifts: readonly ListedShift[],
  { employee, status, from, to }: ShiftFilters,
  sort: ShiftSort | null,
  isInRange: ShopDates['isDateKeyInRange'],
): readonly ListedShift[] {
  const found = shifts.filter(
    (shift) =>
      (employee === '' || shift.openedBy === employee) &&
      (status === '' || isClosed(shift) === (status === 'closed')) &&
      ((from === '' && to === '') || isInRange(shift.openedAt, from || null, to || null)),
  );
  return sort ? sortedRows(found, SORT_VALUES[sort.by], sort.descending) : found;
}
