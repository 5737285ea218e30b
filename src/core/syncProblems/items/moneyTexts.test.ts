import { expect, test } from 'vitest';
import { currencySymbolOf, moneyDiffText, moneyText } from './moneyTexts.ts';

test.each([
  [1250, '₹', 2, '₹1,250.00'],
  [1234567.891, 'INR', 2, 'INR 12,34,567.89'],
  [1234567.891, '$', 0, '$1,234,568'],
  [1.925, 'BHD', 3, 'BHD 1.925'],
  [1234.5, 'Rs.', 2, 'Rs. 1,234.50'],
  [1.005, '₹', 2, '₹1.01'],
  [-5, '₹', 2, '-₹5.00'],
  [-0.004, '₹', 2, '₹0.00'],
  [null, '₹', 2, ''],
])('%d in %s with %d decimals is "%s"', (amount, symbol, decimals, text) => {
  expect(moneyText(amount, { symbol, decimals })).toBe(text);
});

test.each([
  ['inr', '₹'],
  ['BHD', 'BHD'],
  [' Rs. ', 'Rs.'],
  ['', '₹'],
  [null, '₹'],
])('a currency saved as "%s" is shown as %s', (saved, symbol) => {
  expect(currencySymbolOf(saved)).toBe(symbol);
});

test('a difference is shown with the decimals of the shop, and never as "-0.00"', () => {
  expect([moneyDiffText(0.125, 3), moneyDiffText(-2.5, 2), moneyDiffText(-0.001, 2)]).toEqual(['0.125', '-2.50', '0.00']);
});
