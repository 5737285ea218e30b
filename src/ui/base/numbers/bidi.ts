// In an Arabic sentence "-₹5.00" would be shown as "₹5.00-". These marks keep the order within an amount or a date.

/**
 * Put before the currency of "1 point = ₹1" or the number of "1.25 kg", which would otherwise change places with their neighbour after
 * Arabic words.
 */
export const LEFT_TO_RIGHT = '\u200e';
const ISOLATE = '\u2066'; // left to right
const POP_ISOLATE = '\u2069';
const MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;

export type BidiIsolate = (text: string) => string;

export const createBidiIsolate =
  (isRightToLeft: () => boolean): BidiIsolate =>
  (text) =>
    text !== '' && isRightToLeft() ? ISOLATE + text + POP_ISOLATE : text;

/** For text from the screen that is parsed, compared or printed. */
export const stripBidiMarks = (value: unknown): string => String(value ?? '').replace(MARKS, '');
