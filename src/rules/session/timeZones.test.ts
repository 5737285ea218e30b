import { expect, it } from 'vitest';
import { ianaZoneOf, TIME_ZONE_ROWS, zoneOfSettings } from './timeZones.ts';

it('every row of the list names a time zone in which dates can be formatted', () => {
  expect(TIME_ZONE_ROWS.map(([id]) => id)).toEqual(Array.from({ length: 139 }, (_, at) => at + 2));
  expect(new Set(TIME_ZONE_ROWS.map(([, name]) => name.toLowerCase())).size).toBe(139);
  for (const [, , iana] of TIME_ZONE_ROWS) expect(() => new Intl.DateTimeFormat('en', { timeZone: iana })).not.toThrow();
});

it.each([
  [73, 'Asia/Riyadh'],
  [' 073 ', 'Asia/Riyadh'],
  ['1', null],
  ['141', null],
  ['arab standard TIME', 'Asia/Riyadh'],
  ['UTC', 'UTC'],
  ['Asia/Bahrain', 'Asia/Bahrain'],
  ['Mars/Olympus', null],
  ['   ', null],
  [null, null],
])('the setting %j means the time zone %s', (value, expected) => {
  expect(ianaZoneOf(value)).toBe(expected);
});

it('the shop’s time zone is read from its id, and from its name when the id is unknown', () => {
  const byName = { name: 'GENERAL.TIMEZONENAME', value: 'India Standard Time' };
  expect(zoneOfSettings([null, { name: 'general.timezoneid', value: 'somewhere' }, byName])).toBe('Asia/Kolkata');
  expect(zoneOfSettings([byName, { name: 'GENERAL.TIMEZONEID', value: 73 }, { name: 'GENERAL.TIMEZONEID', value: 92 }])).toBe(
    'Asia/Riyadh',
  );
  expect(zoneOfSettings({ name: 'GENERAL.TIMEZONEID', value: 73 })).toBeNull();
});
