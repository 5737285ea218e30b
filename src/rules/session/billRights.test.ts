import { expect, test } from 'vitest';
import { billRightsOf, checkQuantityChange } from './billRights.ts';

test.each([
  ['fewer', 2, false, { quantity: 3, denied: true }],
  ['fewer, with the right to remove', 2, true, { quantity: 2, denied: false }],
  ['as many', 3, false, { quantity: 3, denied: false }],
  ['more', 4, false, { quantity: 4, denied: false }],
])('only fewer pieces need the right to remove: three become %s', (_, to, canRemoveLine, expected) => {
  expect(checkQuantityChange(to, 3, canRemoveLine)).toEqual(expected);
});

test('each right on a bill has its own permission code', () => {
  const rights = billRightsOf((code) => code === 'ACCESS_BILL_ITEM_REMOVE');
  expect(Object.entries(rights).filter(([, may]) => may)).toEqual([['canRemoveLine', true]]);
});
