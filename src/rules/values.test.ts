import { expect, test } from 'vitest';
import { utcMsOf } from './values.ts';

const HALF_PAST_FOUR = Date.UTC(2026, 11, 5, 4, 30);
test.each([
  [' 2026-12-05 04:30:00 ', HALF_PAST_FOUR],
  ['2026-12-05T04:30', HALF_PAST_FOUR],
  ['2026-12-05T04:30:00.0000000Z', HALF_PAST_FOUR],
  ['2026-12-05T10:00:00+05:30', HALF_PAST_FOUR],
  ['2026-12-05', Date.UTC(2026, 11, 5)],
  // `Date.parse` would accept most of these, and read them in the computer's own time zone.
  ['05-Dec-2026', 0],
  ['Table 4', 0],
  [12, 0],
  ['2026-12-05 04:30 pm', 0],
  [null, 0],
])('reads the stored date %j as %s', (text, ms) => expect(utcMsOf(text)).toBe(ms));
