import { expect, test } from 'vitest';
import { withOwnLetters } from './faces.ts';

test.each([
  ["font-family: 'Courier New', monospace", "font-family: F, 'Courier New', monospace"],
  ['p{font:12px Consolas,monospace}b{FONT-FAMILY:Arial}', 'p{font:12px F, Consolas,monospace}b{FONT-FAMILY: F,Arial}'],
  ['font: italic 700 1.2em/1.4 "Segoe UI", serif', 'font: italic 700 1.2em/1.4 F, "Segoe UI", serif'],
  [
    '@font-face{font-family:"Paper";src:local("A")}p{font-family:"Paper"}',
    '@font-face{font-family:"Paper";src:local("A")}p{font-family: F,"Paper"}',
  ],
  ['font-family: inherit; font: inherit; --font-family:x; font-size:12px', null],
  ['@font-face{font-family:x', null],
])('the program’s own font comes first wherever style text names a font: %s', (css, expected) => {
  expect(withOwnLetters(css, 'F').replace(/\s+/g, ' ')).toBe(expected ?? css);
});

test('hostile style text does not make the search slow', () => {
  const began = performance.now();
  for (const piece of ['font:', 'font:1px', '@font-face{', 'font-family', ' ', 'font:1px ']) {
    withOwnLetters(piece.repeat(200_000 / piece.length), 'F');
    withOwnLetters(`font:1px${piece.repeat(200_000 / piece.length)}`, 'F');
  }
  expect(performance.now() - began).toBeLessThan(3000); // a search that starts over at each place takes a hundred times as long
});
