import { expect, test } from 'vitest';
import { dayWriter, plusDays, plusMonths, weeksOf } from './days.ts';

test.each([
  ['2026-01-31', 1, '2026-02-28'],
  ['2028-01-31', 1, '2028-02-29'],
  ['2026-03-31', -1, '2026-02-28'],
  ['2026-12-30', 1, '2027-01-30'],
  ['2028-02-29', -12, '2027-02-28'],
])('%s plus %i months is %s', (day, months, then) => {
  expect(plusMonths(day, months)).toBe(then);
});

test('days are added across the ends of months and years', () => {
  expect(plusDays('2026-12-31', 1)).toBe('2027-01-01');
  expect(plusDays('2028-03-01', -1)).toBe('2028-02-29');
});

test.each([
  ['2026-12', 1, '2026-11-30', '2027-01-10'],
  ['2026-12', 7, '2026-11-29', '2027-01-09'],
  ['2026-06', 1, '2026-06-01', '2026-07-12'],
  ['2026-08', 6, '2026-08-01', '2026-09-11'],
])('the calendar of %s, with weeks from day %i, shows %s to %s', (month, weekStart, first, last) => {
  const days = weeksOf(month, weekStart).flat();
  expect([days[0], days.at(-1), new Set(days).size]).toEqual([first, last, 42]);
});

test('the short names of weekdays fit into their columns in every script', () => {
  const monday = '2026-11-30';
  const shown = ['en', 'fr', 'hi', 'ar', 'bn'].map((language) => dayWriter(language).weekdayShort(monday));
  expect(shown).toEqual(['Mon', 'lun', 'सोम', 'ن', 'সো']);
});
