import { expect, test } from 'vitest';
import { matchingOptions, nextRow } from './searchList.ts';

const zones = [
  { value: '1', label: 'India Standard Time', keywords: 'Kolkata Mumbai' },
  { value: '2', label: 'Gulf Standard Time', keywords: 'Dubai' },
  { value: '3', label: 'Nepal Time', keywords: 'Café नेपाल' },
];

test.each([
  ['', '123'],
  ['  ', '123'],
  ['TIME stand', '12'],
  ['kolkata india', '1'],
  ['time dubai', '2'],
  ['kolkata dubai', ''],
  ['cafe', '3'],
  ['CAFÉ', '3'],
  ['नेपाल', '3'],
  ['नपल', ''],
])('the search %j finds the options %j', (search, found) => {
  expect(
    matchingOptions(zones, search)
      .map(({ value }) => value)
      .join(''),
  ).toBe(found);
});

test.each([
  [-1, 1, 3, 0],
  [-1, -1, 3, 2],
  [2, 1, 3, 0],
  [0, -1, 3, 2],
  [1, 1, 3, 2],
  [-1, 1, 0, -1],
] as const)('from row %i, a step of %i in %i rows leads to row %i', (marked, by, rows, next) => {
  expect(nextRow(marked, by, rows)).toBe(next);
});
