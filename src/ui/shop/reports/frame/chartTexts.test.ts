import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../test/support/pageShop.ts';
import { createChartTexts, cutAxisLabel, formatCompactAmount } from './chartTexts.ts';

test.each([
  [0, '₹0'],
  [999.5, '₹999.5'],
  [1000, '₹1.0K'],
  [-1200, '-₹1.2K'],
  [99_999, '₹100.0K'],
  [150_000, '₹1.5L'],
  [25_000_000, '₹2.5Cr'],
])('on an axis %s is written %s', (amount, written) => {
  expect(formatCompactAmount(amount, '₹')).toBe(written);
});

test('a tooltip writes amounts and days as the tables below it do, and leaves an hour as it is', () => {
  const textsOf = (symbol: string) => {
    const { shop } = openPageShop({ settings: { 'GENERAL.CURRENCYSYMBOL': symbol } });
    return createChartTexts(shop.money, shop.dates);
  };
  const read = (text: string) => text.replace(/[\u2066\u2069]/g, '');
  const rupees = textsOf('₹');
  expect(read(rupees.wholeMoney(1_234_567.891))).toBe('₹12,34,567.89');
  expect(read(textsOf('BHD').wholeMoney(1_234_567.891))).toBe('BHD 1,234,567.891');
  expect(read(rupees.wholeCount(1_234_567.8914))).toBe('12,34,567.891');
  expect(read(rupees.day('2026-03-05'))).toBe('05-Mar-2026');
  expect(rupees.day('09:00')).toBe('09:00');
});

test('a long name is cut after its fifteenth letter', () => {
  expect([cutAxisLabel('Paneer Butter Masala Large'), cutAxisLabel('Filter coffee')]).toEqual([
    'Paneer Butter M...',
    'Filter coffee',
  ]);
});
