// Calculates with days as text keys ("2026-12-30"), so that this computer's time zone can't shift them.

const DAY_MS = 86_400_000;
const dateOf = (day: string) => new Date(`${day}T00:00:00Z`);
const keyOf = (date: Date) => date.toISOString().slice(0, 10);

export const plusDays = (day: string, days: number): string => keyOf(new Date(dateOf(day).getTime() + days * DAY_MS));

/** The same day some months later; the last day of that month when it is shorter. */
export function plusMonths(day: string, months: number): string {
  const date = dateOf(day);
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth() + months];
  const last = new Date(Date.UTC(year, month + 1, 0)).getUTCDate();
  return keyOf(new Date(Date.UTC(year, month, Math.min(date.getUTCDate(), last))));
}

/** Six weeks from the one that holds the month's first day. `weekStart` is 1 for Monday to 7 for Sunday. */
export function weeksOf(month: string, weekStart: number): readonly (readonly string[])[] {
  const first = `${month}-01`;
  const start = plusDays(first, -((dateOf(first).getUTCDay() - weekStart + 7) % 7));
  return [0, 7, 14, 21, 28, 35].map((week) => [0, 1, 2, 3, 4, 5, 6].map((day) => plusDays(start, week + day)));
}

export interface DayWriter {
  /** The full name of a day, for screen readers. */
  readonly full: (day: string) => string;
  readonly month: (day: string) => string;
  readonly monthAndYear: (day: string) => string;
  /** "month" and "year" themselves. */
  readonly monthWord: string;
  readonly yearWord: string;
  readonly weekday: (day: string) => string;
  /** Short enough for its column. */
  readonly weekdayShort: (day: string) => string;
}

const WIDEST_SHORT = 3; // in letters; Arabic and Bengali have no shorter names than the full ones

export function dayWriter(language: string): DayWriter {
  const write = (options: Intl.DateTimeFormatOptions) => {
    const format = new Intl.DateTimeFormat(`${language}-u-ca-gregory-nu-latn`, { timeZone: 'UTC', ...options });
    return (day: string) => format.format(dateOf(day));
  };
  const short = write({ weekday: 'short' });
  const words = new Intl.DisplayNames(language, { type: 'dateTimeField' });
  const letters = new Intl.Segmenter(language);
  const fits = weeksOf('2026-06', 1)[0]?.every((day) => [...letters.segment(short(day).replace('.', ''))].length <= WIDEST_SHORT);
  return {
    full: write({ dateStyle: 'full' }),
    month: write({ month: 'long' }),
    monthAndYear: write({ month: 'long', year: 'numeric' }),
    monthWord: words.of('month') ?? '',
    yearWord: words.of('year') ?? '',
    weekday: write({ weekday: 'long' }),
    weekdayShort: fits ? (day) => short(day).replace('.', '') : write({ weekday: 'narrow' }),
  };
}

interface WeekInfo {
  readonly firstDay: number;
}

/** 1 is Monday. Newer browsers offer it as a function, older ones as a property; TypeScript's types have neither. */
export function weekStartOf(language: string): number {
  const locale: Intl.Locale & { getWeekInfo?: () => WeekInfo; weekInfo?: WeekInfo } = new Intl.Locale(language);
  return (locale.getWeekInfo?.() ?? locale.weekInfo)?.firstDay ?? 1;
}
