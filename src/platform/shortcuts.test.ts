import { expect, test } from 'vitest';
import type { Combination, KeyFate, PressedKey } from './pageScripts/port.ts';
import { fateOfKey } from './shortcuts.ts';

const list: Combination[] = [
  { code: 'KeyU', ctrl: true, shift: true, alt: false, run: 'program' },
  { code: 'F11', ctrl: false, shift: false, alt: false, run: 'browser' },
];

/** "Ctrl+Shift+KeyU", and what the key types where that matters. */
function press(keys: string, key = ''): PressedKey {
  const parts = keys.split('+');
  const has = (name: string) => parts.includes(name);
  return { code: parts.at(-1)!, key, ctrl: has('Ctrl'), shift: has('Shift'), alt: has('Alt'), altGraph: has('AltGraph') };
}

test.each<[string, KeyFate, string?]>([
  ['Ctrl+Shift+KeyU', 0],
  ['Ctrl+KeyU', 'stop'], // the page's source
  ['F11', 'let'],
  ['Ctrl+F11', 'stop'],
  ['F5', 'stop'],
  ['Alt+F4', 'let'], // asks to close
  ['KeyA', 'let', 'a'],
  ['Shift+KeyA', 'let', 'A'],
  ['Ctrl+KeyC', 'let'],
  ['Ctrl+Shift+KeyC', 'stop'], // the browser's inspector
  ['Ctrl+Shift+Delete', 'stop'], // its history
  ['Ctrl+Shift+ArrowLeft', 'let'],
  ['Ctrl+KeyP', 'stop'],
  ['Alt+ArrowLeft', 'stop'], // back in the history
  ['Ctrl+Alt+AltGraph+KeyQ', 'let', '@'], // a letter on many keyboards
  ['Alt+AltLeft', 'stop', 'Alt'],
  ['Ctrl+ControlLeft', 'let', 'Control'],
  ['BrowserBack', 'stop'],
])('%s: %s', (keys, fate, key) => expect(fateOfKey(list, press(keys, key), 1)).toBe(fate));

test('zoom stays between the last steps that keep a page usable', () => {
  const at = (zoom: number) =>
    [press('Ctrl+Minus', '-'), press('Ctrl+BracketRight', '+')].map((key) => fateOfKey(list, key, zoom));
  expect(at(0.667)).toEqual(['stop', 'let']);
  expect(at(0.75)).toEqual(['let', 'let']);
  expect(at(1.75)).toEqual(['let', 'let']);
  expect(at(2)).toEqual(['let', 'stop']);
});
