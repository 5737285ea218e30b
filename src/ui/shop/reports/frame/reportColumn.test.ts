import { expect, test } from 'vitest';
import { isGap } from './reportColumn.ts';

test.each<[string, unknown, { currency?: boolean; gapsShow?: boolean }, boolean]>([
  ['a cost that one business keeps to itself', undefined, { currency: true, gapsShow: true }, true],
  ['a business without any cost', 0, { currency: true, gapsShow: true }, false],
  ['a tax that nobody was given back', undefined, { currency: true }, false],
  ['a tax without a rate', null, {}, true],
])('a table has a dash for %s: %s', (_what, value, column, expected) => {
  expect(isGap(column, value)).toBe(expected);
});
