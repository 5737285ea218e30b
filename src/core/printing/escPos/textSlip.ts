// Builds a slip in the printer's own font, which prints sharp and at once. Only for slips that shop staff read in English:
// receipts must print every script, and are sent as pictures.

import {
  Align,
  align,
  bold,
  CANCEL_KANJI,
  concat,
  INIT,
  type JobEnd,
  jobEnd,
  LF,
  textSize,
} from '../../../rules/printing/escPosCommands.ts';
import { encodeText, linesLR } from '../../../rules/printing/escPosLines.ts';

export interface TextSlip {
  /** Characters per line. */
  readonly width: number;
  center(text: string, options?: { readonly bold?: boolean; readonly big?: boolean }): TextSlip;
  line(text?: string): TextSlip;
  lr(left: string, right: string, options?: { readonly bold?: boolean }): TextSlip;
  rule(): TextSlip;
  /** Returns the whole job; the slip must not be used afterwards. */
  end(options?: JobEnd): Uint8Array;
}

const MAX_LINES_OF_A_TEXT = 4; // the printer wraps by itself, and a note may be a page long

export function textSlip(width: number): TextSlip {
  const parts: Uint8Array[] = [INIT, CANCEL_KANJI];
  const add = (...more: Uint8Array[]): TextSlip => {
    parts.push(...more);
    return slip;
  };
  const when = (isWanted: boolean | undefined, command: Uint8Array) => (isWanted ? [command] : []);

  const slip = Object.freeze<TextSlip>({
    width,
    center: (text, { bold: isBold, big } = {}) =>
      add(
        align(Align.Center),
        ...when(isBold, bold(true)),
        ...when(big, textSize(1, 2)),
        encodeText(text),
        LF,
        ...when(big, textSize()),
        ...when(isBold, bold(false)),
        align(Align.Left),
      ),
    line: (text = '') => add(encodeText(text.slice(0, MAX_LINES_OF_A_TEXT * width)), LF),
    lr: (left, right, { bold: isBold } = {}) =>
      add(
        ...when(isBold, bold(true)),
        ...linesLR(left, right, width).flatMap((line) => [encodeText(line), LF]),
        ...when(isBold, bold(false)),
      ),
    rule: () => add(encodeText('-'.repeat(width)), LF),
    end: (options) => concat([...parts, jobEnd(options)]),
  });
  return slip;
}
