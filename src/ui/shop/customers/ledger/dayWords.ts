import { leadingKeyOf, MONTHS } from '../../../../rules/dateKeys.ts';

/** "05 Mar"; empty for no day. */
export function formatDayMonth(key: unknown): string {
  const [, month, day] = leadingKeyOf(key)?.split('-') ?? [];
  return day === undefined ? '' : `${day} ${MONTHS[Number(month) - 1]}`;
}

/** "05 Mar 2024"; empty for no day. */
export function formatDayMonthYear(key: unknown): string {
  const day = formatDayMonth(key);
  return day === '' ? '' : `${day} ${leadingKeyOf(key)?.slice(0, 4)}`;
}
