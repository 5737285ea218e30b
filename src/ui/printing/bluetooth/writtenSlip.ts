import { Align, align, concat, INIT, PARTIAL_CUT } from '../../../rules/printing/escPosCommands.ts';
import type { PrintDocument, SlipRow } from '../printDocument.ts';
import { blankLines, inBold, inLarge, line, pairLine, ruleLine } from './writtenLines.ts';

const MIN_END_LINES = 4;
const LONGEST_TEXT = 3; // in lines; the printer wraps the text itself

const centred = (row: Uint8Array) => concat([align(Align.Center), row, align(Align.Left)]);

function writtenRow([kind, left, right]: SlipRow, width: number): Uint8Array {
  switch (kind) {
    case 'title':
      return centred(inLarge(line(left)));
    case 'center':
      return centred(line(left));
    case 'head':
      return inBold(line(left));
    case 'rule':
      return ruleLine(width);
    case 'text':
      return line(left.slice(0, LONGEST_TEXT * width));
    case 'bold':
      return inBold(pairLine(left, right, width));
    case 'lr':
      return pairLine(left, right, width);
  }
}

/** `width` in characters. */
export const writtenSlip = (rows: PrintDocument, width: number, endLines: number): Uint8Array =>
  concat([INIT, ...rows.map((row) => writtenRow(row, width)), blankLines(Math.max(MIN_END_LINES, endLines)), PARTIAL_CUT]);
