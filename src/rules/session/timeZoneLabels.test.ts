import { expect, test } from 'vitest';
import { findTimeZoneById, timeZoneSearchText } from './timeZoneLabels.ts';

test.each([
  ['92', '(UTC+05:30) India', 'Asia/Kolkata', ['bombay', 'utc+05:30 gmt+05:30']],
  [73, '(UTC+03:00) Saudi Arabia, Kuwait, Bahrain, Qatar', 'Asia/Riyadh', ['bahrain', 'arab standard time', 'asia riyadh']],
  [47, '(UTC) Coordinated Universal Time', 'UTC', ['greenwich']],
  [95, '(UTC+06:00) Bishkek', 'Asia/Bishkek', ['bishkek']],
])('the time zone %s is shown as %s', (id, label, iana, words) => {
  const zone = findTimeZoneById(id);
  expect(zone).toMatchObject({ label, iana });
  expect(words.filter((word) => !zone || !timeZoneSearchText(zone).includes(word))).toEqual([]);
});

test('an id that is not in the list finds no time zone', () => {
  expect([1, 141, '', null, '92.0'].map(findTimeZoneById).filter(Boolean)).toEqual([]);
});
