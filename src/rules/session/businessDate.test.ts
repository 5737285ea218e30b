import { expect, test } from 'vitest';
import { businessDateFormatter } from './businessDate.ts';

const LATE = Date.UTC(2026, 0, 5, 20, 0);

test.each([
  ['Asia/Kolkata', LATE, '2026-01-06'],
  ['America/New_York', LATE, '2026-01-05'],
  ['UTC', 0, ''],
  ['UTC', -1, ''],
  ['UTC', Number.NaN, ''],
])('in %s the time %s is the day "%s"', (zone, ms, day) => {
  expect(businessDateFormatter(zone)?.(ms)).toBe(day);
});

test.each([null, '', '47', 'Nowhere/City'])('"%s" is no time zone', (zone) => {
  expect(businessDateFormatter(zone)).toBeUndefined();
});
