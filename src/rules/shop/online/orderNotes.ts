// Splits the note of an online order's bill, which holds the order's number, the customer's own words and the delivery address. A
// receipt prints the address separately, and of the rest only what the shop has chosen.

import type { Fields } from '../../../contracts/records.ts';

export interface SplitNote {
  readonly deliverTo: string;
  readonly note: string;
}

/** The shop's settings for notes on its receipts. */
export interface NoteSettings {
  readonly showOrderComment: boolean;
  readonly printCustomerNote: boolean;
}

export const DELIVERY_MARKER = 'Deliver to:';
export const BETWEEN_NOTES = ' · ';
const MAX_ADDRESS = 400; // characters
const MAX_WRAPPED = 2000;
const NARROWEST = 8;
const USUAL_WIDTH = 32;
const ONLINE_TAG = /^(Online #\d+)(\s*\S)?/;

/** The text on one line, without control characters. */
export const cleanLine = (value: unknown, most: number): string =>
  String(value ?? '')
    .replace(/[\0-\x1f\x7f]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, most);

function splitText(text: string): SplitNote {
  const at = text.lastIndexOf(DELIVERY_MARKER);
  if (at < 0) return { deliverTo: '', note: text.trim() };
  const after = text.slice(at + DELIVERY_MARKER.length);
  const end = after.indexOf(BETWEEN_NOTES);
  const address = end < 0 ? after : after.slice(0, end);
  const rest = [text.slice(0, at).replace(/[\s·]+$/, ''), end < 0 ? '' : after.slice(end + BETWEEN_NOTES.length)];
  const note = rest
    .map((part) => part.trim())
    .filter(Boolean)
    .join(BETWEEN_NOTES);
  return { deliverTo: cleanLine(address, MAX_ADDRESS), note };
}

export function splitDeliverTo({ deliverTo, paymentNote, note }: Fields<'deliverTo' | 'paymentNote' | 'note'>): SplitNote {
  const [written, onBill] = [String(paymentNote ?? '').trim(), String(note ?? '')];
  const split = splitText(written || onBill);
  const address = cleanLine(deliverTo, MAX_ADDRESS) || split.deliverTo || (written && splitText(onBill).deliverTo);
  return { deliverTo: address, note: split.note };
}

/** Empty when the shop's settings print none of the note. */
export function printableOrderNote(
  { showOrderComment, printCustomerNote }: NoteSettings,
  { note }: Pick<SplitNote, 'note'>,
): string {
  const text = note.trim();
  const [, tag = '', more] = ONLINE_TAG.exec(text) ?? [];
  if (more && printCustomerNote) return text;
  if (!showOrderComment) return '';
  return more ? tag : text;
}

export const hasPrintableOrderNote = (settings: NoteSettings, split: Pick<SplitNote, 'note'>): boolean =>
  printableOrderNote(settings, split) !== '';

/**
 * Wraps a note for a printer with a fixed number of characters per line: between words where possible, with "..." at
 * the end when lines are left out.
 */
export function wrapNoteLines(text: string, width: number, mostLines = 4): readonly string[] {
  const room = Math.max(NARROWEST, Math.trunc(width) || USUAL_WIDTH);
  const lines: string[] = [];
  let line = '';
  const close = () => {
    if (line !== '') lines.push(line);
    line = '';
  };
  for (const whole of cleanLine(text, MAX_WRAPPED).split(' ')) {
    let word = whole;
    if (word.length > room) close();
    for (; word.length > room; word = word.slice(room)) lines.push(word.slice(0, room));
    if (line !== '' && line.length + 1 + word.length > room) close();
    line = line === '' ? word : `${line} ${word}`;
  }
  close();
  const last = lines[mostLines - 1];
  if (lines.length <= mostLines || last === undefined) return lines;
  return [...lines.slice(0, mostLines - 1), `${last.slice(0, room - 3)}...`];
}
