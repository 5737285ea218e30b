// Prints what a page has drawn already: a copy of it goes into a window of its own, which is asked to print. The program never shows that
// window. It knows a receipt by the window's title, takes its markup and prints it on the printer that was chosen for this computer.

import { useMemo } from 'react';
import type { PaperSize } from '../base/receipt/receiptForms.ts';
import { useShop } from '../base/ShopProvider.tsx';
import { receiptPrintCss } from './browser/paperStyle.ts';

export interface PrintResult {
  readonly success: boolean;
  readonly error?: string;
}

export interface ReceiptPrinter {
  /** One window after the other, so that copies come out in order. Done when all are handed over; a failed print is told by the program. */
  printReceiptElement(element: Element | null, paper: PaperSize, copies?: number): Promise<PrintResult>;
}

const MAX_COPIES = 5;
const DRAWN_MS = 500; // pictures of the receipt arrive meanwhile

const failed = (error: string): PrintResult => ({ success: false, error });

export function useReceiptPrinter(): ReceiptPrinter {
  const { display, timers } = useShop();
  return useMemo(() => {
    async function printSingleCopy(element: Element, paper: PaperSize): Promise<PrintResult> {
      const popup = window.open('', '_blank');
      if (!popup) return failed('Popup blocked. Please allow popups for this site.');
      const { document } = popup;
      document.write(
        `<!DOCTYPE html><html><head><title>Receipt</title><style>${receiptPrintCss(paper)}</style></head><body><div id="receipt-root"></div></body></html>`,
      );
      document.close();
      const root = document.getElementById('receipt-root');
      root?.append(document.importNode(element, true));
      for (let line = 0; line < display.getExtraEndLines(); line += 1) {
        const blank = document.createElement('div');
        blank.className = 'receipt-end-line';
        blank.textContent = '\u00a0';
        root?.append(blank);
      }
      await new Promise<void>((done) => void timers.setTimeout(done, DRAWN_MS));
      popup.focus();
      popup.print();
      popup.close();
      return { success: true };
    }

    return {
      async printReceiptElement(element, paper, copies = 1) {
        if (!element) return failed('Receipt content not ready');
        const wanted = Math.min(MAX_COPIES, Math.max(1, Math.trunc(copies) || 1));
        for (let copy = 1; copy < wanted; copy += 1) {
          const printed = await printSingleCopy(element, paper);
          if (!printed.success) return printed;
        }
        return printSingleCopy(element, paper);
      },
    };
  }, [display, timers]);
}
