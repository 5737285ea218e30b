// A slip that shows whether the chosen printer works: markup for a driver, printer text for a printer that takes raw bytes.

import type { JobEnd } from '../../../rules/printing/escPosCommands.ts';
import { charsFor } from '../../../rules/printing/escPosLines.ts';
import { textSlip } from '../escPos/textSlip.ts';
import type { Paper } from '../printerSettings.ts';
import { escapeHtml } from '../sanitiseHtml.ts';

export interface TestSlipOptions {
  readonly paper?: Paper;
  /** The printer's name, address or share; empty for the system's default printer. */
  readonly printerLabel?: string;
  readonly when?: string;
}

export interface TestSlip {
  readonly html: string;
  escpos(end?: JobEnd): Uint8Array;
}

const STYLE = '.slip{font:12px Consolas,monospace;padding:2mm 3mm}';

export function testSlip({ paper, printerLabel, when }: TestSlipOptions = {}): TestSlip {
  const title = 'Zelmar POS - test print';
  const facts = [
    `Printer: ${printerLabel || 'Windows default printer'}`,
    `Paper: ${paper ?? '80mm'}`,
    ...(when ? [`Time: ${when}`] : []),
    'If you can read this, printing works.',
  ];
  const lines = [title, ...facts].map((line) => `<div>${escapeHtml(line)}</div>`);
  return Object.freeze<TestSlip>({
    html: `<style>${STYLE}</style><div class="slip">${lines.join('')}</div>`,
    escpos: (end) => {
      const slip = textSlip(charsFor(paper)).center(title, { bold: true });
      for (const fact of facts) slip.line(fact);
      return slip.end(end);
    },
  });
}
