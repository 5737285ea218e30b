// The note of a bill that came in online: the order's number first, what the customer wrote, and where to deliver. A receipt shows the
// address by itself, and of the note what the shop wants on paper.

import type { Fields } from '../../../contracts/records.ts';

export interface SplitNote {
  readonly deliverTo: string;
  readonly note: string;
}

/** What a shop has set for notes on its receipts. */
export interface NoteSettings {
  readonly showOrderComment: boolean;
  readonly printCustomerNote: boolean;
}

const MARKER = 'Deliver to:';
const BETWEEN = ' · ';
const MAX_ADDRESS = 400; // characters
const ONLINE_TAG = /^(Online #\d+)(\s*\S)?/;

/** On one line, without what no printer can print. */
export const cleanLine = (value: unknown, most: number): string =>
  String(value ?? '')
    .replace(/[\0-\x1f\x7f]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, most);

function splitText(text: string): SplitNote {
  const at = text.lastIndexOf(MARKER);
  if (at < 0) return { deliverTo: '', note: text.trim() };
  const after = text.slice(at + MARKER.length);
  const end = after.indexOf(BETWEEN);
  const address = end < 0 ? after : after.slice(0, end);
  const rest = [text.slice(0, at).replace(/[\s·]+$/, ''), end < 0 ? '' : after.slice(end + BETWEEN.length)];
  const note = rest
    .map((part) => part.trim())
    .filter(Boolean)
    .join(BETWEEN);
  return { deliverTo: cleanLine(address, MAX_ADDRESS), note };
}

export function splitDeliverTo({ deliverTo, paymentNote, note }: Fields<'deliverTo' | 'paymentNote' | 'note'>): SplitNote {
  const [written, onBill] = [String(paymentNote ?? '').trim(), String(note ?? '')];
  const split = splitText(written || onBill);
  const address = cleanLine(deliverTo, MAX_ADDRESS) || split.deliverTo || (written && splitText(onBill).deliverTo);
  return { deliverTo: address, note: split.note };
}

/** Empty when nothing of it is printed. */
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
