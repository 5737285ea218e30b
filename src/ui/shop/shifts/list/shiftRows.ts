// Which shifts a list shows, and in which order.

import type { ShiftSummary } from '../../../../contracts/records.ts';
import type { ShopDates } from '../../../base/dates.ts';
import { type Sort, sortedRows } from '../../../base/sorting.ts';

export type ShiftSortKey = 'shiftNumber' | 'shiftOpenedUser' | 'shiftOpenedDate' | 'shiftClosingDate';

export type ShiftSort = Sort<ShiftSortKey>;

export interface ShiftFilters {
  /** A display name; empty for everybody. */
  readonly employee: string;
  readonly status: '' | 'open' | 'closed';
  /** Days of the opening; empty for no bound. */
  readonly from: string;
  readonly to: string;
}

export const NO_FILTERS: ShiftFilters = Object.freeze({ employee: '', status: '', from: '', to: '' });

export const isClosed = ({ shiftClosingDate }: ShiftSummary): boolean => Boolean(shiftClosingDate);
export const openTimeOf = (shift: ShiftSummary): unknown => shift.shiftOpenedAtUtc || shift.shiftOpenedDate;
export const closeTimeOf = (shift: ShiftSummary): unknown => shift.shiftClosedAtUtc || shift.shiftClosingDate;

const SORT_VALUES: Readonly<Record<ShiftSortKey, (shift: ShiftSummary) => unknown>> = {
  shiftNumber: ({ shiftNumber }) => shiftNumber,
  shiftOpenedUser: ({ shiftOpenedUser }) => shiftOpenedUser,
  shiftOpenedDate: openTimeOf,
  shiftClosingDate: closeTimeOf,
};

export const isSortKey = (column: string): column is ShiftSortKey => Object.hasOwn(SORT_VALUES, column);

export function shownShifts(
  shifts: readonly ShiftSummary[],
  { employee, status, from, to }: ShiftFilters,
  sort: ShiftSort | null,
  isInRange: ShopDates['isDateKeyInRange'],
): readonly ShiftSummary[] {
  const found = shifts.filter(
    (shift) =>
      (employee === '' || shift.shiftOpenedUser === employee) &&
      (status === '' || isClosed(shift) === (status === 'closed')) &&
      ((from === '' && to === '') || isInRange(openTimeOf(shift), from || null, to || null)),
  );
  return sort ? sortedRows(found, SORT_VALUES[sort.by], sort.descending) : found;
}
