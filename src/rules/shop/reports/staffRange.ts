// The date range of the detailed staff report: a quarter at most, because every employee has a row for each day.

import { addDaysToKey, daysBetweenKeys, leadingKeyOf } from '../../dateKeys.ts';

export const STAFF_RANGE_MAX_DAYS = 92;
export const STAFF_RANGE_DEFAULT_DAYS = 7;

export interface StaffRange {
  /** A key such as "2026-12-30"; both days are included. */
  readonly fromDate: string;
  readonly toDate: string;
}

export type StaffRangeFault = 'error' | 'rangeBackwards' | 'rangeTooLong';

const isDay = (key: string) => leadingKeyOf(key) === key;

/** What is wrong with the range, or null. */
export function checkStaffRange({ fromDate, toDate }: StaffRange): StaffRangeFault | null {
  if (!isDay(fromDate) || !isDay(toDate)) return 'error';
  const days = daysBetweenKeys(fromDate, toDate) + 1;
  if (days < 1) return 'rangeBackwards';
  return days > STAFF_RANGE_MAX_DAYS ? 'rangeTooLong' : null;
}

/** The last seven days, including today. */
export const defaultStaffRange = (today: string): StaffRange => ({
  fromDate: isDay(today) ? addDaysToKey(today, 1 - STAFF_RANGE_DEFAULT_DAYS) : today,
  toDate: today,
});
