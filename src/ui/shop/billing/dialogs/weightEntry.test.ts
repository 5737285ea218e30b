import { expect, test } from 'vitest';
import type { KeypadKey } from '../../../kit/fields/typing/keypadText.ts';
import {
  addToWeightText,
  convertWeightText,
  editWeightText,
  NO_WEIGHT,
  type WeightEntry,
  weightTextToQuantity,
} from './weightEntry.ts';

const typed = (keys: string, unit: WeightEntry['unit'] = 'kg') =>
  [...keys].reduce((entry, key) => editWeightText(entry, key as KeypadKey), { ...NO_WEIGHT, unit });

test.each([
  ['12345678', 'kg', '1234567'],
  ['12345678.9', 'kg', '1234567.'],
  ['12.3456', 'kg', '12.345'],
  ['05', 'kg', '5'],
  ['.5', 'kg', '0.5'],
  ['7.50', 'g', '7.'],
] as const)('%s typed in %s reads %s', (keys, unit, text) => {
  expect(typed(keys, unit).text).toBe(text);
});

test('a weight stays the same when its unit is changed', () => {
  const grams = typed('750', 'g');
  const kilograms = convertWeightText(grams, 'kg');
  expect([weightTextToQuantity(grams), kilograms.text, convertWeightText(kilograms, 'g').text]).toEqual([0.75, '0.75', '750']);
  expect(convertWeightText(typed('0'), 'g').text).toBe('');
});

test.each([
  ['kg', '0.5', '0.8'],
  ['g', '500', '800'],
] as const)('adding quarters and tenths in %s leaves no rounding error', (unit, half, more) => {
  const twice = addToWeightText(addToWeightText({ ...NO_WEIGHT, unit }, 0.25), 0.25);
  expect(twice.text).toBe(half);
  expect([0.1, 0.1, 0.1].reduce(addToWeightText, twice).text).toBe(more);
});

test.each(['', '.', '0', '0.0004', '0.'])('"%s" counts as a weight of 0', (text) => {
  expect(weightTextToQuantity({ text, unit: 'kg' })).toBe(0);
});

test('a barcode scanned into the weight field is recognised as a code', () => {
  expect([typed('89012345').isCode, typed('1234567').isCode, typed('89012345' + '.').isCode]).toEqual([true, false, false]);
});
