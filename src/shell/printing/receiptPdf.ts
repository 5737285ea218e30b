// Saves a receipt as a PDF file on this computer, also offline. The document is finished before the user chooses a place for the
// file, so that only writing it can fail afterwards.

import type * as nodeFs from 'node:fs';
import { join } from 'node:path';
import type { Timers } from '../../contracts/clock.ts';
import { htmlFits, pdfFileName, printDocument } from '../../core/printing/receiptDocument.ts';
import { type WritesWhole, writeWhole } from '../../files/wholeFile.ts';
import type { PageWindow } from '../../platform/index.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';
import type { AppDialogs } from '../appDialogs.ts';
import { openHiddenDocument, paperWidthPx, type SystemPrinting, toPdf } from './hiddenPrint.ts';
import type { InForce } from './settingsInForce.ts';

export interface ReceiptPdfDeps {
  readonly printing: Pick<SystemPrinting, 'document'>;
  readonly effective: () => InForce;
  readonly dialogs: Pick<AppDialogs, 'save'>;
  readonly getMainWindow: () => PageWindow | null;
  readonly fs: { readonly promises: Pick<typeof nodeFs.promises, 'mkdir'> & WritesWhole };
  readonly userDataDir: string | null;
  readonly timers: Timers;
}

export type SavedPdf =
  | { readonly ok: true; readonly path: string; readonly message: string }
  | { readonly ok: false; readonly cancelled: true }
  | { readonly ok: false; readonly message: string };

/** Fails when the document can't be laid out or the file can't be written. */
export type SavePdf = (html: unknown, name: unknown) => Promise<SavedPdf>;

export function createSavePdf(deps: ReceiptPdfDeps): SavePdf {
  const { printing, effective, dialogs, getMainWindow, fs, userDataDir, timers } = deps;

  async function pdfOf(html: string): Promise<Uint8Array> {
    const { paper, zoom } = effective();
    const document = await openHiddenDocument(
      printing,
      printDocument(html, { paper, zoom, asFile: true }),
      paperWidthPx(paper),
      timers,
    );
    try {
      return await toPdf(document, paper);
    } finally {
      document.close();
    }
  }

  return async (html, name) => {
    if (!htmlFits(html)) return { ok: false, message: PrintText.pdfNone };
    const bytes = await pdfOf(html);
    const folder = join(userDataDir ?? '.', 'receipts');
    await fs.promises.mkdir(folder, { recursive: true }).catch(() => {}); // the user can choose another one
    const chosen = await dialogs.save(getMainWindow(), {
      title: 'Save receipt as PDF',
      defaultPath: join(folder, pdfFileName(name)),
      filters: [{ name: 'PDF', extensions: ['pdf'] }],
    });
    if (!chosen) return { ok: false, cancelled: true };
    const path = /\.pdf$/i.test(chosen) ? chosen : `${chosen}.pdf`;
    await writeWhole(fs.promises, path, bytes);
    return { ok: true, path, message: PrintText.pdfSaved };
  };
}
