import { expect, test } from 'vitest';
import type { Combination, KeyFate, PressedKey } from './pageScripts/port.ts';
import { fateOfKey } from './shortcuts.ts';

const list: Combination[] = [
  { code: 'KeyU', ctrl: true, shift: true, alt: false, run: 'program' },
  { code: 'F11', ctrl: false, shift: false, alt: false, run: 'browser' },
];

/** `keys` like "Ctrl+Shift+KeyU"; `key` is the character typed, where it matters. */
function press(keys: string, key = ''): PressedKey {
  const parts = keys.split('+');
  const has = (name: string) => parts.includes(name);
  return { code: parts.at(-1)!, key, ctrl: has('Ctrl'), shift: has('Shift'), alt: has('Alt'), altGraph: has('AltGraph') };
}

test.each<[string, KeyFate, string?]>([
  ['Ctrl+Shift+KeyU', 0],
  ['Ctrl+KeyU', 'stop'], // would show the page's source
  ['F11', 'let'],
  ['Ctrl+F11', 'stop'],
  ['F5', 'stop'],
  ['Alt+F4', 'let'], // closes the window, after a question
  ['KeyA', 'let', 'a'],
  ['Shift+KeyA', 'let', 'A'],
  ['Ctrl+KeyC', 'let'],
  ['Ctrl+Shift+KeyC', 'stop'], // would open the browser's inspector
  ['Ctrl+Shift+Delete', 'stop'], // would open the browser's history
  ['Ctrl+Shift+ArrowLeft', 'let'],
  ['Ctrl+KeyP', 'stop'],
  ['Alt+ArrowLeft', 'stop'], // would go back in the history
  ['Ctrl+Alt+AltGraph+KeyQ', 'let', '@'], // types a character on many keyboards
  ['Alt+AltLeft', 'stop', 'Alt'],
  ['Ctrl+ControlLeft', 'let', 'Control'],
  ['BrowserBack', 'stop'],
])('the key %s is run by the program, stopped or let through: %s', (keys, fate, key) =>
  expect(fateOfKey(list, press(keys, key), 1)).toBe(fate),
);

test('the zoom keys stop at the smallest and at the largest step', () => {
  const at = (zoom: number) =>
    [press('Ctrl+Minus', '-'), press('Ctrl+BracketRight', '+')].map((key) => fateOfKey(list, key, zoom));
  expect(at(0.667)).toEqual(['stop', 'let']);
  expect(at(0.75)).toEqual(['let', 'let']);
  expect(at(1.75)).toEqual(['let', 'let']);
  expect(at(2)).toEqual(['let', 'stop']);
});
