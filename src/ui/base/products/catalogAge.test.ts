import { expect, test } from 'vitest';
import { isCatalogListStale, isCatalogStale } from './catalogAge.ts';

const MINUTE = 60_000;
const loaded = { version: 3, at: 10 * MINUTE };
const after = (ms: number, version = 3) => ({ version, at: loaded.at + ms });

test.each([
  ['just loaded', after(MINUTE - 1), false],
  ['a minute old', after(MINUTE), true],
  ['changed here', after(1, 4), true],
])('a list that was %s is read again on the return to it only when it is old or changed: %s', (_, now, stale) =>
  expect(isCatalogStale(loaded, now)).toBe(stale),
);

test.each([
  ['young', [after(5 * MINUTE - 1)], false],
  ['old', [after(5 * MINUTE)], true],
  ['changed here', [after(1, 4)], true],
  ['old, while the cashier types', [after(5 * MINUTE), after(5 * MINUTE).at - 14_999], false],
  ['old, and he has stopped typing', [after(5 * MINUTE), after(5 * MINUTE).at - 15_000], true],
  ['old, and out of sight', [after(5 * MINUTE), 0, true], false],
] as const)(
  'an open list that is %s is read again only when it is old or changed, at rest and in sight: %s',
  (_, [now, lastKeyAt, isHidden], stale) => {
    expect(isCatalogListStale(loaded, now, lastKeyAt, isHidden)).toBe(stale);
  },
);

test('a list that was never loaded is read', () => {
  expect([isCatalogStale(null, after(0)), isCatalogListStale(null, after(0))]).toEqual([true, true]);
});
