// Days and times on the shop's own clock. The server stores UTC and this computer may be in any time zone, but a bill of half past eleven
// at night belongs to the day that the shop's clock shows.

import { dateToKey, daysBetweenKeys, keyOfParts, leadingKeyOf, MONTHS } from '../../rules/dateKeys.ts';
import { ianaZoneOf } from '../../rules/session/timeZones.ts';
import { utcStamp } from '../../rules/values.ts';
import { dayAloneOf, isEmpty, parseServerDate } from './days/serverDate.ts';
import type { BidiIsolate } from './numbers/bidi.ts';
import type { BusinessSettings } from './settings/businessSettings.ts';

export interface DatesDeps {
  readonly settings: Pick<BusinessSettings, 'readBusinessSetting'>;
  /** Epoch ms. */
  readonly now: () => number;
  readonly isolate: BidiIsolate;
}

/** A moment on the shop's clock; months from 1, hours from 0. */
export interface WallTime {
  readonly year: number;
  readonly month: number;
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
  readonly second: number;
}

/**
 * The functions named "…Text" return plain text for lists that are searched, printed or exported; the others add marks that keep the order
 * of date and time in an Arabic sentence.
 */
export interface ShopDates {
  /** "05-Mar-2024 02:30 PM", or "—". */
  formatDateTime(value: unknown): string;
  formatDateTimeText(value: unknown): string;
  /** "05-Mar-2024", or "—". */
  formatDate(value: unknown): string;
  formatDateText(value: unknown): string;
  /** "02:30 PM", or an empty text. */
  formatTime(value: unknown): string;
  formatTimeText(value: unknown): string;
  /** "5 Mar", with the year when it is another one. */
  formatShortDate(value: unknown): string;
  shortDateText(value: unknown): string;
  /** Converts a UTC time of day, "14:05" or "2:05 pm", to the shop's clock. */
  serverTimeToDisplay(value: unknown): string;
  businessTimeZone(): string;
  toBusinessParts(instant: Date): WallTime;
  /** The shop's day on which the value falls, as "YYYY-MM-DD". */
  toDateKey(value: unknown): string | null;
  todayKey(): string;
  /** A missing bound is open. */
  isDateKeyInRange(value: unknown, from?: string | Date | null, to?: string | Date | null): boolean;
  /** The time stamp of every record that the page sends. */
  nowUtcStamp(): string;
  /** The time stamp of an entry for another day: that day, at the current time of day. */
  utcStampForDay(key?: string | null): string;
}

export const DISPLAY_DATE_FORMAT = 'dd-MMM-yyyy';

const DEFAULT_TIME_ZONE = 'Asia/Kolkata';
const DASH = '—';
const TIME_OF_DAY = /^(\d{1,2}):(\d{2})(?::(\d{2}))?\s*(AM|PM)?$/i;

const twoDigits = (value: number) => String(value).padStart(2, '0');
const dayText = ({ year, month, day }: Pick<WallTime, 'year' | 'month' | 'day'>) =>
  `${twoDigits(day)}-${MONTHS[month - 1]}-${String(year).padStart(4, '0')}`;
const timeText = ({ hour, minute }: WallTime) => `${twoDigits(hour % 12 || 12)}:${twoDigits(minute)} ${hour < 12 ? 'AM' : 'PM'}`;

const localParts = (date: Date): WallTime => ({
  year: date.getFullYear(),
  month: date.getMonth() + 1,
  day: date.getDate(),
  hour: date.getHours(),
  minute: date.getMinutes(),
  second: date.getSeconds(),
});

/** Parses values that are not in the server's usual form, as the browser understands them. */
function looseDate(value: unknown): Date | null {
  const date = new Date(String(value));
  return Number.isNaN(date.getTime()) ? null : date;
}

export function createDates({ settings, now, isolate }: DatesDeps): ShopDates {
  const clocks = new Map<string, Intl.DateTimeFormat>(); // cached, because creating one takes longer than drawing a screen

  const businessTimeZone = () =>
    ianaZoneOf(settings.readBusinessSetting('GENERAL.TIMEZONEID')) ??
    ianaZoneOf(settings.readBusinessSetting('GENERAL.TIMEZONENAME')) ??
    systemTimeZone();

  function clockIn(zone: string): Intl.DateTimeFormat {
    const known = clocks.get(zone);
    if (known) return known;
    const clock = new Intl.DateTimeFormat('en-US-u-ca-gregory-nu-latn', {
      timeZone: zone,
      hourCycle: 'h23',
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
      hour: 'numeric',
      minute: 'numeric',
      second: 'numeric',
    });
    clocks.set(zone, clock);
    return clock;
  }

  function toBusinessParts(instant: Date): WallTime {
    const parts = clockIn(businessTimeZone()).formatToParts(instant);
    const part = (wanted: string) => Number(parts.find(({ type }) => type === wanted)?.value);
    return {
      year: part('year'),
      month: part('month'),
      day: part('day'),
      hour: part('hour'),
      minute: part('minute'),
      second: part('second'),
    };
  }

  /** What the shop's clock shows at that moment, as if it were UTC. */
  function shownClock(ms: number): number {
    const { year, month, day, hour, minute, second } = toBusinessParts(new Date(ms));
    return Date.UTC(year, month - 1, day, hour, minute, second);
  }

  function partsOf(value: unknown): WallTime | null {
    const instant = parseServerDate(value);
    if (instant) return toBusinessParts(instant);
    const loose = looseDate(value);
    return loose && localParts(loose);
  }

  function formatDateTimeText(value: unknown): string {
    if (isEmpty(value)) return DASH;
    const parts = partsOf(value);
    return parts ? `${dayText(parts)} ${timeText(parts)}` : String(value);
  }

  function formatDateText(value: unknown): string {
    if (isEmpty(value)) return DASH;
    const alone = dayAloneOf(value);
    if (alone !== null) return keyText(alone);
    const parts = partsOf(value);
    return parts ? dayText(parts) : String(value);
  }

  function formatTimeText(value: unknown): string {
    const instant = parseServerDate(value);
    return instant ? timeText(toBusinessParts(instant)) : String(value ?? '');
  }

  function toDateKey(value: unknown): string | null {
    if (isEmpty(value)) return null;
    const alone = dayAloneOf(value);
    if (alone !== null) return alone;
    const parts = partsOf(value);
    return parts && keyOfParts(parts.year, parts.month, parts.day);
  }

  function todayKey(): string {
    const { year, month, day } = toBusinessParts(new Date(now()));
    return keyOfParts(year, month, day);
  }

  function shortDateText(value: unknown): string {
    const key = leadingKeyOf(value);
    if (key === null) return '';
    const [year, month, day] = key.split('-');
    const short = `${Number(day)} ${MONTHS[Number(month) - 1]}`;
    return year === todayKey().slice(0, 4) ? short : `${short} ${year}`;
  }

  function serverTimeToDisplay(value: unknown): string {
    const written = String(value ?? '').trim();
    const [, hourText, minute, second = '00', half] = TIME_OF_DAY.exec(written) ?? [];
    if (hourText === undefined) return String(value ?? '');
    const hour = half ? (Number(hourText) % 12) + (half.toUpperCase() === 'PM' ? 12 : 0) : Number(hourText);
    const today = utcStamp(now()).slice(0, 10);
    const shown = parseServerDate(`${today} ${twoDigits(hour)}:${minute}:${second}`);
    return shown ? isolate(timeText(toBusinessParts(shown))) : written;
  }

  const isolated = (write: (value: unknown) => string) => (value: unknown) => {
    const written = write(value);
    return written === DASH ? written : isolate(written);
  };

  return Object.freeze<ShopDates>({
    formatDateTime: isolated(formatDateTimeText),
    formatDateTimeText,
    formatDate: isolated(formatDateText),
    formatDateText,
    formatTime: isolated(formatTimeText),
    formatTimeText,
    formatShortDate: isolated(shortDateText),
    shortDateText,
    serverTimeToDisplay,
    businessTimeZone,
    toBusinessParts,
    toDateKey,
    todayKey,
    isDateKeyInRange(value, from, to) {
      const key = toDateKey(value);
      const boundOf = (bound?: string | Date | null) => (bound instanceof Date ? dateToKey(bound) : bound) || null;
      const [first, last] = [boundOf(from), boundOf(to)];
      return key !== null && (first === null || first <= key) && (last === null || key <= last);
    },
    nowUtcStamp: () => utcStamp(now()),
    utcStampForDay(key) {
      const days = key ? daysBetweenKeys(todayKey(), key) * DAY_MS : 0;
      const then = now() + days;
      return utcStamp(then + shownClock(now()) + days - shownClock(then)); // summer time may begin or end on the way
    },
  });
}

const DAY_MS = 86_400_000;

function keyText(key: string): string {
  const [year = '', month, day = ''] = key.split('-');
  return `${day}-${MONTHS[Number(month) - 1]}-${year}`;
}

/** The browser returns an empty one when it was started without a time zone. */
const systemTimeZone = (): string => new Intl.DateTimeFormat().resolvedOptions().timeZone || DEFAULT_TIME_ZONE;
