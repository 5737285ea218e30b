import { expect, test } from 'vitest';
import { heardKeyOf, type KeyPlace, type PressedKey } from './counterKeys.ts';

const keyOf = (text: string): PressedKey => ({
  key: text.replace(/^(ctrl|alt|held)\+/g, '').replace(/^alt\+/, ''),
  code: text === 'з' ? 'KeyP' : text === '@' ? 'KeyQ' : '',
  shiftKey: false,
  repeat: text.startsWith('held+'),
  ctrlKey: text.startsWith('ctrl+'),
  altKey: text.includes('alt+'),
  metaKey: false,
});
const PLACES: readonly KeyPlace[] = ['screen', 'field', 'dialog', 'dialogField'];
const actionAt = (key: string) => (place: KeyPlace) => heardKeyOf(keyOf(key), place)?.action ?? null;

test.each([
  // on the screen, in a field, in a dialog, in its field
  ['F1', 'search', 'search', 'search', 'search'],
  ['F2', 'discount', 'discount', 'discount', 'discount'],
  ['F3', 'charges', 'charges', 'charges', 'charges'],
  ['F4', 'search', 'search', 'search', 'search'],
  ['F5', 'customer', 'customer', 'customer', 'customer'],
  ['F6', 'saveAndPrint', 'saveAndPrint', 'saveAndPrint', 'saveAndPrint'],
  ['F7', 'save', 'save', 'save', 'save'],
  ['F11', 'newTab', 'newTab', 'newTab', 'newTab'],
  ['ctrl+i', 'search', 'search', 'search', 'search'],
  ['ctrl+S', 'settings', 'settings', 'settings', 'settings'],
  ['ctrl+Escape', 'exit', 'exit', 'exit', 'exit'],
  ['ctrl+c', 'clear', 'clear', null, null], // there it copies a phone number
  ['q', 'quantity', null, null, null],
  ['P', 'price', null, null, null],
  ['ctrl+p', 'price', null, null, null],
  ['з', 'price', null, null, null], // the same key in Russian
  ['Delete', 'removeLine', null, null, null],
  ['ArrowUp', 'lineAbove', null, null, null],
  ['Escape', 'close', null, null, null],
  ['8', 'type', null, null, null],
  ['ctrl+v', null, null, null, null],
  ['ctrl+alt+q', null, null, null, null], // AltGr writes an @
  ['@', 'type', null, null, null], // and comes alone from some computers
  ['Tab', null, null, null, null],
  ['F8', null, null, null, null],
])('what the key %s does on the screen, in a field, in a dialog and in a dialog’s field', (key, ...expected) => {
  expect(PLACES.map(actionAt(key))).toEqual(expected);
});

test('a closed list that has the focus keeps arrows and Enter, and leaves scanned codes to the bill', () => {
  expect(['8', 'P', 'ArrowDown', 'Enter', 'F2'].map((key) => actionAt(key)('closedList'))).toEqual([
    'type',
    'type',
    null,
    null,
    'discount',
  ]);
});

test('holding a key down repeats neither its action nor the browser’s; only arrows repeat', () => {
  expect(['F6', 'F7', 'F11', 'F5', 'Delete'].map((key) => heardKeyOf(keyOf(`held+${key}`), 'screen'))).toEqual(
    Array(5).fill({ action: null, isTaken: true }),
  );
  expect(actionAt('held+ArrowDown')('screen')).toBe('lineBelow');
});

test('Ctrl with a digit opens the tab at that place', () => {
  expect(actionAt('ctrl+3')('field')).toEqual({ tab: 3 });
  expect(actionAt('ctrl+0')('field')).toBeNull();
});
