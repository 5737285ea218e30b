// How the boxes of a one-time code fill: one digit a box, the focus a box ahead.

import { plainDigits, typedDigitsOf } from '../../base/plainDigits.ts';

/** One text a box, empty or one digit. */
export type CodeBoxes = readonly string[];

export const emptyBoxes = (digits: number): CodeBoxes => Array.from({ length: digits }, () => '');

export interface CodeChange {
  readonly boxes: CodeBoxes;
  /** The box that gets the focus; null leaves it where it is. */
  readonly focus: number | null;
  /** Whole by its last digit: the code can be checked without a button. */
  readonly complete: boolean;
}

/** Null when the box doesn't take it. */
export function typedInBox(boxes: CodeBoxes, at: number, text: string): CodeChange | null {
  const digits = plainDigits(text);
  if (!/^[0-9]*$/.test(digits)) return null;
  const next = boxes.with(at, digits.slice(-1));
  const last = at === boxes.length - 1;
  return { boxes: next, focus: digits && !last ? at + 1 : null, complete: digits !== '' && last && !next.includes('') };
}

/** A code out of a message ("12-34") fills the boxes from the first; it waits for the button, since it may be the wrong message. */
export function pastedCode(boxes: CodeBoxes, text: string): CodeChange | null {
  const digits = typedDigitsOf(text).slice(0, boxes.length);
  if (digits === '') return null;
  return { boxes: boxes.map((_, at) => digits[at] ?? ''), focus: Math.min(digits.length, boxes.length - 1), complete: false };
}
