import { expect, test } from 'vitest';
import { figureWidth, moneyParts } from './moneyParts.ts';

test.each([
  ['₹1234567.89', 'lakhs', ['', '₹', '12 34 567', '.89', '']],
  ['₹999999999.99', 'lakhs', ['', '₹', '99 99 99 999', '.99', '']],
  ['KWD 1234567.146', 'thousands', ['', 'KWD ', '1 234 567', '.146', '']],
  ['₹100000', 'lakhs', ['', '₹', '1 00 000', '', '']],
  ['₹999.00', 'lakhs', ['', '₹', '999', '.00', '']],
  ['₹0.00', 'lakhs', ['', '₹', '0', '.00', '']],
  ['₹12,34,567.89', 'thousands', ['', '₹', '12,34,567', '.89', '']], // commas that were written stay
  ['\u2066-₹1012.40\u2069', 'lakhs', ['-', '₹', '1 012', '.40', '']],
  ['−₹0.25', 'lakhs', ['−', '₹', '0', '.25', '']],
  ['+AED 0.40', 'thousands', ['+', 'AED ', '0', '.40', '']],
  ['د.ك 1234.500', 'thousands', ['', 'د.ك ', '1 234', '.500', '']], // a point in the currency is no decimal point
  ['120.00', 'lakhs', ['', '', '120', '.00', '']],
  ['24.1%', 'lakhs', ['', '', '24', '.1', '%']],
  ['—', 'lakhs', ['', '', '', '', '—']],
] as const)('the amount %s is split into its parts, with digits grouped in %s', (amount, digitGroups, expected) => {
  const { sign, currency, groups, decimals, unit } = moneyParts(amount, digitGroups);
  expect([sign, currency, groups.join(' '), decimals, unit]).toEqual(expected);
});

test('the width of an amount is estimated with smaller decimals and a smaller currency', () => {
  const widthOf = (amount: string) => figureWidth(moneyParts(amount, 'lakhs'));
  expect(widthOf('₹999999.99')).toBeCloseTo(5.33, 1); // at 50 px it fills the 266 px that a cart of 400 px has for it
  expect(widthOf('₹9999.99')).toBeCloseTo(3.88, 1);
});
