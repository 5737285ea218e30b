import { expect, test } from 'vitest';
import type { KeypadKey } from '../../../kit/fields/typing/keypadText.ts';
import { keyedQuantity, padWith, quickQuantity, typedQuantity } from './quantityPad.ts';

const press = (pad: ReturnType<typeof padWith>, keys: readonly KeypadKey[], byWeight: boolean) =>
  keys.reduce((before, key) => keyedQuantity(before, key, byWeight), pad);

test.each<[string, number, readonly KeypadKey[], boolean, string, number | null]>([
  ['the first digit begins anew', 1, ['5'], false, '5', 5],
  ['the next ones follow it', 1, ['5', '0'], false, '50', 50],
  ['what is there can be corrected', 125, ['back', '8'], false, '128', 128],
  ['a first point begins anew too', 2.25, ['.', '5'], true, '.5', 0.5],
  ['a part of a piece is none', 1, ['2', '.', '7'], false, '2.', 2],
  ['zero and a digit', 3, ['0', '7'], false, '7', 7],
  ['a fourth decimal', 1, ['1', '.', '2', '3', '4', '5'], true, '1.234', 1.234],
  ['nothing typed', 1.5, [], false, '1.5', null],
  ['a lone point', 1, ['.'], true, '.', null],
  ['nothing left', 7, ['back'], false, '', null],
  ['zero', 7, ['0'], false, '0', null],
])('typing a quantity: %s', (_, quantity, keys, byWeight, text, result) => {
  const pad = press(padWith(quantity), keys, byWeight);
  expect([pad.text, typedQuantity(pad, byWeight)]).toEqual([text, result]);
});

test('a quick quantity can be continued with further digits', () => {
  expect(press(quickQuantity(25), ['0'], false).text).toBe('250');
});
