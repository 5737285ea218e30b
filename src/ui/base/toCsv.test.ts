import { expect, test } from 'vitest';
import { toCsv } from './toCsv.ts';

test.each([
  ['=SUM(A1)', `"'=SUM(A1)"`],
  ['@here', `"'@here"`],
  ['-12.50', '"-12.50"'],
  ['-12.50 due', `"'-12.50 due"`],
  ['+91 98', `"'+91 98"`],
  [-3, '"-3"'],
  [null, '""'],
  ['6" pan, blue', '"6"" pan, blue"'],
])('the CSV cell for %s is quoted and runs no formula', (value, cell) => {
  expect(toCsv([['a', value], ['b']])).toBe(`"a",${cell}\n"b"`);
});
