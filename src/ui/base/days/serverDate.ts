// The server writes its dates in UTC, mostly without saying so, such as "2024-03-05 09:30:00". The browser would read them in this
// computer's time zone.

const DATE_TEXT = /^(\d{4}-\d{2}-\d{2})(?:[T ](\d{2}):(\d{2})(?::(\d{2})(?:\.\d+)?)?)?\s*(Z|[+-]\d{2}:?\d{2})?$/i;
const DAY_ALONE = /^(\d{4}-(?:0[1-9]|1[0-2])-\d{2})(?:[T ]00:00(?::00(?:\.0+)?)?)?$/;

const valid = (date: Date): Date | null => (Number.isNaN(date.getTime()) ? null : date);

export const isEmpty = (value: unknown): value is null | undefined | '' => value == null || value === '';

/** The day of a text that holds no time of day; such a day is the same in every time zone. */
export const dayAloneOf = (value: unknown): string | null =>
  typeof value === 'string' ? (DAY_ALONE.exec(value.trim())?.[1] ?? null) : null;

export const isDateOnlyText = (value: unknown): boolean => dayAloneOf(value) !== null;

export function parseServerDate(value: unknown): Date | null {
  if (isEmpty(value)) return null;
  if (value instanceof Date) return valid(value);
  if (typeof value === 'number') return valid(new Date(value));
  const [, day, hour = '00', minute = '00', second = '00', zone = 'Z'] = DATE_TEXT.exec(String(value).trim()) ?? [];
  if (day === undefined) return null;
  return valid(new Date(`${day}T${hour}:${minute}:${second}${zone.toUpperCase().replace(/^(...)(\d\d)$/, '$1:$2')}`));
}
