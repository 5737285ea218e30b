// The days for which a product's history is shown, as keys such as "2026-12-05".

import { addDaysToKey, MONTHS } from '../../../rules/dateKeys.ts';

export interface DayRange {
  readonly fromKey: string;
  readonly toKey: string;
}

export const TimelineRange = Object.freeze({ TODAY: 'today', WEEK: 'week', MONTH: 'month', CUSTOM: 'custom' });
export type TimelineRange = (typeof TimelineRange)[keyof typeof TimelineRange];

export interface TimelineRangeValue extends DayRange {
  readonly range: TimelineRange;
}

const DAYS = Object.freeze({ today: 1, week: 7, month: 30 });

export const presetRange = (range: Exclude<TimelineRange, 'custom'>, todayKey: string): TimelineRangeValue => ({
  range,
  fromKey: addDaysToKey(todayKey, 1 - DAYS[range]),
  toKey: todayKey,
});

/** Takes two days in either order; a day in the future becomes today. */
export function customRange(keyA: string, keyB: string, todayKey: string): TimelineRangeValue {
  const [earlier = '', later = ''] = [keyA, keyB].sort();
  const [toKey = ''] = [later, todayKey].sort();
  const [fromKey = ''] = [earlier, toKey].sort();
  return { range: TimelineRange.CUSTOM, fromKey, toKey };
}

/** One day more on both sides, because the server's midnight may be hours before or after the shop's. */
export const rangeRequestDates = ({ fromKey, toKey }: DayRange) => ({
  fromDate: addDaysToKey(fromKey, -1),
  toDate: addDaysToKey(toKey, 1),
});

const dayAndMonth = (key: string) => ({
  day: String(Number(key.slice(8, 10))),
  month: MONTHS[Number(key.slice(5, 7)) - 1] ?? '',
});

/** "05 Dec", from the key of a day. */
export const dayMonthText = (key: string | null): string => (key ? `${key.slice(8, 10)} ${dayAndMonth(key).month}` : '');

/** "5 Dec", "1–20 Dec" or "28 Nov – 3 Dec". */
export function rangeLabel(fromKey: string, toKey: string): string {
  const [from, to] = [dayAndMonth(fromKey), dayAndMonth(toKey)];
  if (fromKey === toKey) return `${to.day} ${to.month}`;
  if (fromKey.slice(0, 7) === toKey.slice(0, 7)) return `${from.day}–${to.day} ${to.month}`;
  return `${from.day} ${from.month} – ${to.day} ${to.month}`;
}
