// Decides what each key does. The page script sees every key before the browser does, and stops most of the browser's own
// shortcuts (new window, history, developer tools, printing the screen), which have no use at a till.

import type { Combination, KeyFate, PressedKey } from './pageScripts/port.ts';

/** Also runs inside the page as source text, so it can't use anything outside the function. */
export function fateOfKey(list: readonly Combination[], pressed: PressedKey, zoom: number): KeyFate {
  // The browser's zoom steps are …, 67 %, 75 %, …, 175 %, 200 %, …. With these limits, no step leaves the range of 58 % to 207 %.
  const smallestToShrink = 0.7;
  const largestToGrow = 1.88;
  const editing = ['KeyV', 'KeyZ', 'Home', 'End', 'ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', 'Enter', 'NumpadEnter'];
  // Together with Shift, some of these open the browser's own tools.
  const editingUnshifted = ['KeyA', 'KeyC', 'KeyX', 'KeyY', 'Insert', 'Delete', 'Backspace'];
  const modifiers = ['Control', 'Shift', 'Alt', 'AltGraph', 'Meta', 'CapsLock', 'NumLock'];

  const { code, key, ctrl, shift, alt, altGraph } = pressed;
  if (modifiers.includes(key)) return alt && key === 'Alt' ? 'stop' : 'let'; // Alt alone would open a menu
  if (!altGraph) {
    const place = list.findIndex((s) => s.code === code && s.ctrl === ctrl && s.shift === shift && s.alt === alt);
    if (place !== -1) return list[place]!.run === 'browser' ? 'let' : place;
  }
  if (/^F\d+$/.test(code)) return alt && code === 'F4' ? 'let' : 'stop'; // Alt+F4 closes the window, after a question
  if (altGraph) return 'let';
  if (alt) return /^Numpad\d$/.test(code) ? 'let' : 'stop'; // Alt with digits types a character by its number
  if (!ctrl) return /^(Browser|Launch)/.test(code) ? 'stop' : 'let';
  if (key === '-' || ['Minus', 'NumpadSubtract'].includes(code)) return zoom > smallestToShrink ? 'let' : 'stop';
  if (key === '+' || ['Equal', 'NumpadAdd'].includes(code)) return zoom < largestToGrow ? 'let' : 'stop';
  if (['Digit0', 'Numpad0'].includes(code)) return 'let';
  return editing.includes(code) || (!shift && editingUnshifted.includes(code)) ? 'let' : 'stop';
}
