import { expect, test } from 'vitest';
import { pageNumbers } from './pageNumbers.ts';

test.each([
  [1, 1, [1]],
  [1, 0, [1]], // an empty list still has one page
  [2, 3, [1, 2, 3]],
  [5, 5, [1, 2, 3, 4, 5]],
  [2, 12, [1, 2, 3, 4, 5]],
  [3, 12, [1, 2, 3, 4, 5]],
  [4, 12, [2, 3, 4, 5, 6]],
  [7, 12, [5, 6, 7, 8, 9]],
  [11, 12, [8, 9, 10, 11, 12]],
])('the pager on page %i of %i offers the pages around it', (page, pages, shown) => {
  expect(pageNumbers(page, pages)).toEqual(shown);
});
