// A day is written as a key such as "2024-03-05". Keys sort as text, and daylight saving time doesn't matter when days are added.

export const MONTHS = Object.freeze(['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']);

const LEADING_KEY = /^(\d{4})-(0[1-9]|1[0-2])-(\d{2})/;
const DAY_MS = 86_400_000;

const twoDigits = (value: number) => String(value).padStart(2, '0');

export const keyOfParts = (year: number, month: number, day: number): string =>
  `${String(year).padStart(4, '0')}-${twoDigits(month)}-${twoDigits(day)}`;

export const leadingKeyOf = (value: unknown): string | null => LEADING_KEY.exec(String(value ?? ''))?.[0] ?? null;

const utcMidnight = (key: string) => Date.parse(`${key}T00:00:00Z`);

/** The day that this computer's own calendar shows. */
export function dateToKey(date: unknown): string | null {
  if (!(date instanceof Date) || Number.isNaN(date.getTime())) return null;
  return keyOfParts(date.getFullYear(), date.getMonth() + 1, date.getDate());
}

/** Midnight on this computer. */
export function keyToLocalDate(key: unknown): Date | null {
  const [, year, month, day] = LEADING_KEY.exec(String(key ?? '')) ?? [];
  return year === undefined ? null : new Date(Number(year), Number(month) - 1, Number(day));
}

export const addDaysToKey = (key: string, days: number): string =>
  new Date(utcMidnight(key) + days * DAY_MS).toISOString().slice(0, 10);

/** Negative when the second day is earlier; 0 when either key is not a date. */
export function daysBetweenKeys(fromKey: unknown, toKey: unknown): number {
  const [from, to] = [leadingKeyOf(fromKey), leadingKeyOf(toKey)];
  return from === null || to === null ? 0 : Math.round((utcMidnight(to) - utcMidnight(from)) / DAY_MS);
}
