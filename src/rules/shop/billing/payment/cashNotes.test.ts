import { expect, test } from 'vitest';
import { denominationsFor } from './cashNotes.ts';

test.each([
  ['', 2000],
  ['Rs.', 2000],
  ['aed', 1000],
  ['Dhs', 1000],
  ['\u062f.\u0643', 20],
  ['S$', 100],
  ['CHF', 500],
])('the biggest note of a shop that sells in "%s" is %d', (currency, biggest) => {
  expect(denominationsFor(currency).at(-1)).toBe(biggest);
});
