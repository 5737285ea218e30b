import { expect, test } from 'vitest';
import { type KeypadKey, type KeypadRules, keyedText, keypadKeyOf } from './keypadText.ts';

const money: KeypadRules = { decimals: 2 };
const weight: KeypadRules = { decimals: 3, digits: 7 };
const pieces: KeypadRules = { decimals: 0, digits: 4 };

test.each<[string, readonly KeypadKey[], KeypadRules, string]>([
  ['an amount', ['1', '2', '.', '5', '0'], money, '12.50'],
  ['a decimal too many', ['1', '.', '5', '0', '9'], money, '1.50'],
  ['three decimals', ['1', '.', '2', '5', '0', '7'], weight, '1.250'],
  ['a point first', ['.', '5'], money, '0.5'],
  ['two points', ['1', '.', '.', '5'], money, '1.5'],
  ['zeros first', ['0', '0', '7'], money, '7'],
  ['taken back beyond the first', ['1', '2', 'back', 'back', 'back'], money, ''],
  ['begun anew', ['1', '2', 'clear', '3'], money, '3'],
  ['too many digits', ['1', '2', '3', '4', '5'], pieces, '1234'],
  ['half a piece', ['1', '.', '2'], pieces, '1.'],
])('the keypad takes only what fits its field: %s', (_, keys, rules, text) => {
  expect(keys.reduce((before, key) => keyedText(before, key, rules), '')).toBe(text);
});

test.each([
  ['7', '7'],
  [',', '.'],
  ['٣', '3'],
  ['Backspace', 'back'],
  ['F7', null],
  ['e', null],
])('the key %s of the keyboard works as on the keypad, or not at all', (key, onPad) => {
  expect(keypadKeyOf(key)).toBe(onPad);
});
