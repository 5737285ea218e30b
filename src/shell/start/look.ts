// The colours and fonts of the pages, for the boxes and strips that the platform layer draws by itself: a question about a
// printer should look as if the till itself had asked.

import { OWN_LETTERS, OWN_LETTERS_CSS, TILL_LETTERS, TILL_LETTERS_CSS } from '../../core/printing/faces.ts';
import type { Look } from '../../platform/index.ts';

/** The same values as in the pages' style sheet. */
export const COLOURS: Readonly<Record<string, string>> = Object.freeze({
  text: '#0f1d26',
  'text-2': '#3b4b56',
  paper: '#ffffff',
  well: '#f4f7f8',
  line: '#c5ced5',
  rim: '#6f7e89',
  edge: '#b4c0c9',
  next: '#008069',
  'next-lip': '#005446',
  'on-next': '#ffffff',
  warn: '#6b4a00',
  bad: '#b3261e',
  info: '#1d4f82',
  focus: '#0b63ce',
});

export const look: Look = Object.freeze({
  family: `${TILL_LETTERS}, ${OWN_LETTERS}`,
  css: TILL_LETTERS_CSS + OWN_LETTERS_CSS,
  colours: Object.entries(COLOURS)
    .map(([name, colour]) => `--${name}:${colour};`)
    .join(''),
});
