import { expect, test } from 'vitest';
import { gridActionOf, type KeyPlace } from './gridKeys.ts';

const plain = { repeat: false, ctrlKey: false, altKey: false, metaKey: false };

test.each<[key: string, place: KeyPlace, action: string | null]>([
  ['F7', 'screen', 'pay'],
  ['F7', 'search', 'pay'],
  ['F7', 'dialog', 'pay'],
  ['F7', 'field', null],
  ['+', 'screen', 'more'],
  ['F10', 'dialog', 'rest'],
  ['+', 'dialog', 'more'],
  ['+', 'search', null],
  ['ArrowDown', 'search', null],
  ['Delete', 'field', null],
  ['Escape', 'screen', 'close'],
  ['Escape', 'dialog', null],
  ['8', 'screen', 'type'],
  ['8', 'dialog', null],
  ['8', 'search', null],
  [' ', 'screen', null],
  ['Enter', 'screen', null],
  ['F5', 'screen', null],
  ['F7', 'question', 'pay'],
  ['F10', 'question', 'rest'],
  ['Delete', 'question', null],
  ['Escape', 'question', null],
  ['8', 'question', null],
  ['F10', 'help', 'rest'],
  ['+', 'help', null],
  ['8', 'help', 'type'],
  ['Escape', 'help', null],
  ['Enter', 'help', null],
  ['F3', 'menu', 'menu'],
  ['F7', 'menu', 'pay'],
  ['Delete', 'menu', null],
  ['Escape', 'menu', 'close'],
  ['8', 'menu', 'type'],
])('%s pressed in a %s: %s', (key, place, action) => expect(gridActionOf({ ...plain, key }, place)).toBe(action));

test('F7, F10 and Delete don’t repeat when held down, and no key acts together with Ctrl, Alt or Meta', () => {
  const press = (part: object, key: string) => gridActionOf({ ...plain, key, ...part }, 'screen');
  expect(['F7', 'F10', 'Delete'].map((key) => press({ repeat: true }, key))).toEqual([null, null, null]);
  expect(press({ repeat: true }, '+')).toBe('more');
  expect([press({ ctrlKey: true }, 'F10'), press({ altKey: true }, 'F4'), press({ metaKey: true }, '8')]).toEqual([
    null,
    null,
    null,
  ]);
});
