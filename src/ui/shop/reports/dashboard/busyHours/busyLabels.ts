// The names of hours and weekdays in each language.

import type { LanguageCode } from '../../../../locales/languages.ts';
import type { Translate } from '../../../../locales/translate.ts';

const DAY_KEYS = [
  'dashboard.dayMon',
  'dashboard.dayTue',
  'dashboard.dayWed',
  'dashboard.dayThu',
  'dashboard.dayFri',
  'dashboard.daySat',
  'dashboard.daySun',
] as const;

const MONDAY = 5; // 5 January 2026 is a Monday

const ENGLISH = 'en';

const englishHour = (hour: number) => `${hour % 12 || 12} ${hour < 12 ? 'am' : 'pm'}`;

/** The locale with the region of the shops and Latin digits: "hi-IN-u-nu-latn". */
const localeOf = (lang: string) => (lang === 'ar' ? 'ar-u-nu-latn' : `${lang}-IN-u-nu-latn`);

function written(lang: LanguageCode, options: Intl.DateTimeFormatOptions, day: number, hour = 0): string | null {
  try {
    return new Intl.DateTimeFormat(localeOf(lang), { ...options, timeZone: 'UTC' }).format(Date.UTC(2026, 0, day, hour));
  } catch {
    return null; // the browser doesn't know the language
  }
}

export const hourLabel = (hour: number, lang: LanguageCode = ENGLISH): string =>
  (lang === ENGLISH ? null : written(lang, { hour: 'numeric', dayPeriod: 'short' }, MONDAY, hour)) ?? englishHour(hour);

/** `day` 1 is Monday. */
export const weekdayLabel = (day: number, lang: LanguageCode, t: Translate): string =>
  (lang === ENGLISH ? null : written(lang, { weekday: 'short' }, MONDAY + day - 1)) ?? t(DAY_KEYS[day - 1] ?? DAY_KEYS[0]);
