// How the boxes of a one-time code are filled: one digit per box, with the focus moving on to the next box.

import { plainDigits, typedDigitsOf } from '../../base/plainDigits.ts';

/** One text a box, empty or one digit. */
export type CodeBoxes = readonly string[];

export const emptyBoxes = (digits: number): CodeBoxes => Array.from({ length: digits }, () => '');

export interface CodeChange {
  readonly boxes: CodeBoxes;
  /** The box that gets the focus; null leaves it where it is. */
  readonly focus: number | null;
  /** True when the last box was typed and no digit is missing, so that no button is needed to check the code. */
  readonly complete: boolean;
}

/** Null when the text is not a digit. */
export function typedInBox(boxes: CodeBoxes, at: number, text: string): CodeChange | null {
  const digits = plainDigits(text);
  if (!/^[0-9]*$/.test(digits)) return null;
  const next = boxes.with(at, digits.slice(-1));
  const last = at === boxes.length - 1;
  return { boxes: next, focus: digits && !last ? at + 1 : null, complete: digits !== '' && last && !next.includes('') };
}

/**
 * A code that was pasted from a message ("12-34") fills the boxes from the first. It isn't checked until the button is pressed, since it
 * may come from the wrong message.
 */
export function pastedCode(boxes: CodeBoxes, text: string): CodeChange | null {
  const digits = typedDigitsOf(text).slice(0, boxes.length);
  if (digits === '') return null;
  return { boxes: boxes.map((_, at) => digits[at] ?? ''), focus: Math.min(digits.length, boxes.length - 1), complete: false };
}
