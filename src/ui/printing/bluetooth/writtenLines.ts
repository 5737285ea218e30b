// Builds lines in the printer's own font, for a printer that the page writes to directly. Sending text takes much less time over Bluetooth
// than a picture of the receipt would.

import { bold, concat, LF, textSize } from '../../../rules/printing/escPosCommands.ts';
import { lineLR } from '../../../rules/printing/escPosLines.ts';
import { stripBidiMarks } from '../../base/numbers/bidi.ts';
import type { PaperSize } from '../../base/receipt/receiptForms.ts';

/** In characters. */
export interface PaperColumns {
  readonly lineWidth: number;
  readonly name: number;
  readonly qty: number;
  readonly price: number;
}

const WIDE: PaperColumns = Object.freeze({ lineWidth: 48, name: 30, qty: 4, price: 14 });

export const PAPER_COLUMNS: Readonly<Record<PaperSize['key'], PaperColumns>> = Object.freeze({
  '80mm': WIDE,
  '58mm': Object.freeze({ lineWidth: 32, name: 16, qty: 3, price: 9 }),
  A4: WIDE,
});

export const printerBytes = (text: string): Uint8Array => new TextEncoder().encode(stripBidiMarks(text));

export const line = (text: string): Uint8Array => concat([printerBytes(text), LF]);

/** The left text is cut when there is too little room; the invisible direction marks of Arabic texts are removed first. */
export const pairLine = (left: string, right: string, width: number): Uint8Array =>
  line(lineLR(stripBidiMarks(left), stripBidiMarks(right), width));

export const ruleLine = (width: number): Uint8Array => line('-'.repeat(width));

export const inBold = (...parts: readonly Uint8Array[]): Uint8Array => concat([bold(true), ...parts, bold(false)]);

/** Bold, and twice as high. */
export const inLarge = (...parts: readonly Uint8Array[]): Uint8Array => inBold(textSize(1, 2), ...parts, textSize());

export const blankLines = (count: number): Uint8Array => concat(Array.from({ length: count }, () => LF));
