import { expect, test } from 'vitest';
import { filterBusinessTypes, wrapIndex } from './businessTypes.ts';

test.each([
  [2, 1, 3, 0],
  [0, -1, 3, 2],
  [-1, -1, 3, 2],
  [-1, 1, 3, 0],
  [7, 1, 3, 0], // the list has become shorter
  [0, 1, 0, -1],
] as const)('from row %s, a step of %s in %s rows leads to row %s', (index, step, count, next) =>
  expect(wrapIndex(index, step, count)).toBe(next),
);

test('a search for a business type also lists the chosen one', () => {
  const types = [{ businessTypeId: 1, name: 'Restaurant' }, { businessTypeId: 2, name: 'Grocery' }, { businessTypeId: 3 }];
  const found = (query: string, chosen: number | null) =>
    filterBusinessTypes(types, query, chosen).map((type) => type.businessTypeId);
  expect([found(' ', null), found(' REST ', null), found('rest', 2), found('x', null)]).toEqual([[1, 2, 3], [1], [1, 2], []]);
});
