// Which shifts a list shows, and in which order.

import type { ShiftDetail } from '../../../../contracts/records.ts';
import type { ShopDates } from '../../../base/dates.ts';

export type ShiftSortKey = 'shiftNumber' | 'shiftOpenedUser' | 'shiftOpenedDate' | 'shiftClosingDate';

export interface ShiftSort {
  readonly by: ShiftSortKey;
  readonly descending: boolean;
}

export interface ShiftFilters {
  /** A display name; empty for everybody. */
  readonly employee: string;
  readonly status: '' | 'open' | 'closed';
  /** Days of the opening; empty for no bound. */
  readonly from: string;
  readonly to: string;
}

export const NO_FILTERS: ShiftFilters = Object.freeze({ employee: '', status: '', from: '', to: '' });

export const isClosed = ({ shiftClosingDate }: ShiftDetail): boolean => Boolean(shiftClosingDate);
export const openTimeOf = (shift: ShiftDetail): unknown => shift.shiftOpenedAtUtc || shift.shiftOpenedDate;
export const closeTimeOf = (shift: ShiftDetail): unknown => shift.shiftClosedAtUtc || shift.shiftClosingDate;

const SORT_VALUES: Readonly<Record<ShiftSortKey, (shift: ShiftDetail) => unknown>> = {
  shiftNumber: ({ shiftNumber }) => shiftNumber,
  shiftOpenedUser: ({ shiftOpenedUser }) => shiftOpenedUser,
  shiftOpenedDate: openTimeOf,
  shiftClosingDate: closeTimeOf,
};

export const isSortKey = (column: string): column is ShiftSortKey => Object.hasOwn(SORT_VALUES, column);

/** Ascending, descending, and back to the order in which they came. */
export function nextSort(sort: ShiftSort | null, by: ShiftSortKey): ShiftSort | null {
  if (sort?.by !== by) return { by, descending: false };
  return sort.descending ? null : { by, descending: true };
}

export function shownShifts(
  shifts: readonly ShiftDetail[],
  { employee, status, from, to }: ShiftFilters,
  sort: ShiftSort | null,
  isInRange: ShopDates['isDateKeyInRange'],
): readonly ShiftDetail[] {
  const found = shifts.filter(
    (shift) =>
      (employee === '' || shift.shiftOpenedUser === employee) &&
      (status === '' || isClosed(shift) === (status === 'closed')) &&
      ((from === '' && to === '') || isInRange(openTimeOf(shift), from || null, to || null)),
  );
  if (!sort) return found;
  const sorted = SORT_VALUES[sort.by];
  const way = sort.descending ? -1 : 1;
  return found.toSorted((a, b) => way * compare(sorted(a) ?? '', sorted(b) ?? ''));
}

function compare(a: unknown, b: unknown): number {
  if (typeof a === 'number' && typeof b === 'number') return a - b;
  const [first, second] = [String(a).toLowerCase(), String(b).toLowerCase()];
  return first < second ? -1 : first > second ? 1 : 0;
}
