import { expect, test } from 'vitest';
import { moneyDecimalsFor } from './moneyDecimals.ts';

test.each([
  ['INR', '3 ', 3],
  ['INR', '03', 3],
  ['INR', '0', 0],
  ['INR', '9', 3],
  ['BHD', '-2', 3],
  ['bhd', null, 3],
  ['د.ك', '', 3],
  [' ر.ع. ', 'two', 3],
  ['USD', null, 2],
  ['₹', '2.5', 2],
  [null, null, 2],
])('the currency %s with the saved decimals %s has %d decimals', (currency, saved, expected) => {
  expect(moneyDecimalsFor(currency, saved)).toBe(expected);
});
