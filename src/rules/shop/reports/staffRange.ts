// The days of the detailed staff report: a quarter at most, since every employee has a row for each of them.

import { addDaysToKey, daysBetweenKeys, leadingKeyOf } from '../../dateKeys.ts';

export const STAFF_RANGE_MAX_DAYS = 92;
export const STAFF_RANGE_DEFAULT_DAYS = 7;

export interface StaffRange {
  /** "2026-12-30"; both days count. */
  readonly fromDate: string;
  readonly toDate: string;
}

export type StaffRangeFault = 'error' | 'rangeBackwards' | 'rangeTooLong';

const isDay = (key: string) => leadingKeyOf(key) === key;

/** What is wrong with it, or null. */
export function checkStaffRange({ fromDate, toDate }: StaffRange): StaffRangeFault | null {
  if (!isDay(fromDate) || !isDay(toDate)) return 'error';
  const days = daysBetweenKeys(fromDate, toDate) + 1;
  if (days < 1) return 'rangeBackwards';
  return days > STAFF_RANGE_MAX_DAYS ? 'rangeTooLong' : null;
}

/** The last week, today among it. */
export const defaultStaffRange = (today: string): StaffRange => ({
  fromDate: isDay(today) ? addDaysToKey(today, 1 - STAFF_RANGE_DEFAULT_DAYS) : today,
  toDate: today,
});
