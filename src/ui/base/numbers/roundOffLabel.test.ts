import { expect, test } from 'vitest';
import { roundOffLabel } from './roundOffLabel.ts';

test.each([
  ['Nearest ₹0.50', '$', 2, 'Nearest $0.50'],
  ['Nearest ₹0.50', 'KD', 3, 'Nearest KD 0.500'],
  ['Al ₹ 0,5 más cercano', 'Rs', 0, 'Al Rs 0.5 más cercano'],
  ['Always up to ₹1', 'KD', 3, 'Always up to KD 1'],
  ['Always up to ₹1', '', 2, 'Always up to ₹1'],
  ['From ₹100 or ₹1.25', '$', 2, 'From ₹100 or ₹1.25'],
])('the rounding option "%s" in %s with %s decimals reads "%s"', (label, symbol, decimals, shown) => {
  expect(roundOffLabel(label, symbol, decimals)).toBe(shown);
});
