import { describe, expect, test } from 'vitest';
import { openPageShop } from '../../../test/support/pageShop.ts';
import { addDaysToKey, daysBetweenKeys } from '../../rules/dateKeys.ts';

const INDIA = { 'GENERAL.TIMEZONEID': '92' };
const datesOf = (settings: Readonly<Record<string, unknown>> = INDIA) => openPageShop({ settings }).shop.dates;

describe('dates in the shop’s time zone', () => {
  test.each([
    ['2024-03-05 09:30:00', '05-Mar-2024 03:00 PM'],
    ['2024-03-05T09:30:00.1234567+05:30', '05-Mar-2024 09:30 AM'],
    ['2024-03-05 09:30 +0530', '05-Mar-2024 09:30 AM'],
    ['2024-03-05T18:30:00z', '06-Mar-2024 12:00 AM'],
    ['2024-13-05 09:30:00', '2024-13-05 09:30:00'],
    ['soon', 'soon'],
    [null, '—'],
  ])('%s is written %s', (value, written) => {
    expect(datesOf().formatDateTime(value)).toBe(written);
  });

  test('a day without a time is the same day in every zone', () => {
    for (const zone of ['2', '92', '140']) {
      const { formatDate, toDateKey } = datesOf({ 'GENERAL.TIMEZONEID': zone });
      expect(['2024-03-05', '2024-03-05T00:00:00.000'].map(formatDate)).toEqual(['05-Mar-2024', '05-Mar-2024']);
      expect(toDateKey('2024-03-05 00:00:00')).toBe('2024-03-05');
    }
  });

  test('the date 0000-00-00 of an old record is shown as it is', () => {
    const { formatDate, formatShortDate, toDateKey } = datesOf();
    expect([formatDate('0000-00-00'), formatShortDate('0000-00-00'), toDateKey('0000-00-00')]).toEqual(['0000-00-00', '', null]);
  });

  test('a bill belongs to the day in the shop’s time zone', () => {
    const { toDateKey, isDateKeyInRange } = datesOf();
    expect(toDateKey('2024-03-05T22:00:00Z')).toBe('2024-03-06');
    expect(isDateKeyInRange('2024-03-05T22:00:00Z', '2024-03-06', '2024-03-06')).toBe(true);
    expect(isDateKeyInRange('2024-03-05T22:00:00Z', null, '2024-03-05')).toBe(false);
    expect(isDateKeyInRange('abc')).toBe(false);
  });

  test.each([
    [{ 'GENERAL.TIMEZONEID': '999', 'GENERAL.TIMEZONENAME': 'Arab Standard Time' }, 'Asia/Riyadh'],
    [{ 'GENERAL.TIMEZONENAME': 'Asia/Bahrain' }, 'Asia/Bahrain'],
    [{ 'GENERAL.TIMEZONEID': '95' }, 'Asia/Bishkek'],
    [{}, new Intl.DateTimeFormat().resolvedOptions().timeZone],
  ])('the settings %j mean the time zone %s', (settings, zone) => {
    expect(datesOf(settings).businessTimeZone()).toBe(zone);
  });

  test.each([
    ['2:05 pm', '07:35 PM'],
    ['14:05', '07:35 PM'],
    ['12:00 AM', '05:30 AM'],
    ['lunch', 'lunch'],
    [null, ''],
  ])('the server’s time %s is shown as %s', (value, shown) => {
    expect(datesOf().serverTimeToDisplay(value)).toBe(shown);
  });
});

test.each([
  ['India', '92', '2026-03-01T20:15Z', '2026-02-28', '2026-02-27 20:15:00'],
  ['Paris, over the begin of summer time', '54', '2026-03-30T22:10Z', '2026-03-27', '2026-03-26 23:10:00'],
  ['New York, over its end', '22', '2026-11-03T04:30Z', '2026-10-31', '2026-11-01 03:30:00'],
])('an entry for another day keeps the current time of day: %s', (_, zone, now, day, stamp) => {
  const { shop, time } = openPageShop({ settings: { 'GENERAL.TIMEZONEID': zone } });
  time.setWall(Date.parse(now));
  expect([shop.dates.utcStampForDay(day), shop.dates.toDateKey(stamp)]).toEqual([stamp, day]);
});

test('a date in the current year is written without the year', () => {
  const { shop, time } = openPageShop({ settings: INDIA });
  time.setWall(Date.UTC(2026, 2, 1, 20, 15)); // the second of March in India
  expect(shop.dates.todayKey()).toBe('2026-03-02');
  expect([shop.dates.shortDateText('2026-12-01'), shop.dates.shortDateText('2025-12-01')]).toEqual(['1 Dec', '1 Dec 2025']);
});

test('days are added and counted across the ends of months and years', () => {
  expect([addDaysToKey('2024-02-28', 1), addDaysToKey('2026-01-01', -1)]).toEqual(['2024-02-29', '2025-12-31']);
  expect([daysBetweenKeys('2024-03-01', '2024-02-28'), daysBetweenKeys('2024-03-01', 'x')]).toEqual([-2, 0]);
});
