// The browser that lays out receipts for printing, with the program's own fonts and nothing else of the program.

import { join } from 'node:path';
import { root } from '../../../scripts/packages.mjs';
import type { MonoImage } from '../../../src/core/printing/escPos/raster.ts';
import { PAPER_DOTS } from '../../../src/core/printing/printerSettings.ts';
import { printDocument } from '../../../src/core/printing/receiptDocument.ts';
import { type HiddenDocument, openPlatform } from '../../../src/platform/index.ts';
import { cspFor } from '../../../src/shell/guards/contentPolicy.ts';
import { captureMono, paperWidthPx, roomWidthPx, toPdf } from '../../../src/shell/printing/hiddenPrint.ts';
import { createAppScheme } from '../../../src/shell/schemes.ts';
import { bareLayer } from '../../../src/shell/start/refuseStart.ts';
import type { PaperKey } from './papers.ts';

export interface PaperBrowser {
  /** The picture that is sent to a receipt printer. */
  dots(markup: string, paper: PaperKey): Promise<MonoImage>;
  /** The PDF that is sent to a printer's driver. */
  pdf(markup: string, paper: PaperKey): Promise<Uint8Array>;
  /** Lays the receipt out as for a receipt printer, for measuring; the caller must close the document. */
  layOut(markup: string, paper: PaperKey): Promise<HiddenDocument>;
  close(): Promise<void>;
}

const PATIENCE_MS = 60_000; // a till gives up sooner, and tries again

export async function openPaperBrowser(): Promise<PaperBrowser> {
  process.env.ZELMAR_HEADLESS = '1';
  const pagesDir = join(root, 'build/pages');
  const layer = bareLayer(pagesDir);
  const { printing, close } = await openPlatform({
    ...layer,
    schemes: { app: createAppScheme({ pagesDir, syncProblemsDir: '', policy: cspFor() }) },
    rules: { ...layer.rules, request: () => ({ action: 'allow' }) },
  });

  async function layOut(markup: string, paper: PaperKey): Promise<HiddenDocument> {
    const widthPx = roomWidthPx(paper);
    return printing.document(printDocument(markup, { paper, widthPx }), widthPx, PATIENCE_MS);
  }

  async function using<T>(opening: Promise<HiddenDocument>, use: (document: HiddenDocument) => Promise<T>): Promise<T> {
    const document = await opening;
    try {
      return await use(document);
    } finally {
      await document.close();
    }
  }

  return Object.freeze<PaperBrowser>({
    layOut,
    dots: (markup, paper) =>
      using(layOut(markup, paper), (document) => captureMono(document, { widthPx: roomWidthPx(paper), dots: PAPER_DOTS[paper] })),
    pdf: (markup, paper) =>
      using(printing.document(printDocument(markup, { paper }), paperWidthPx(paper), PATIENCE_MS), (document) =>
        toPdf(document, paper),
      ),
    close,
  });
}
