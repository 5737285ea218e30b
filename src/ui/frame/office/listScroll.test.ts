import { expect, test } from 'vitest';
import { revealScrollTop } from './listScroll.ts';

test.each([
  ['in sight', { top: 120, bottom: 152 }, null],
  ['partly in sight above', { top: 80, bottom: 112 }, null],
  ['partly in sight below', { top: 290, bottom: 322 }, null],
  ['above', { top: 32, bottom: 64 }, 32],
  ['just above', { top: 68, bottom: 100 }, 68],
  ['below', { top: 500, bottom: 532 }, 332],
])('the list scrolls no further than needed to a row that is %s', (_, row, offset) => {
  expect(revealScrollTop(100, 200, row)).toBe(offset);
});

test('a list that is not drawn yet does not scroll', () => {
  expect(revealScrollTop(0, 0, { top: 500, bottom: 532 })).toBeNull();
});
