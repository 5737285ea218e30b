// Prints an element that the page has already rendered: a copy of it goes into a new window, which is asked to print. The desktop program
// never shows that window; it recognises a receipt by the window's title, and prints its markup on the printer chosen for this computer. A
// page with a printer of its own over Bluetooth writes to that one instead.

import { useMemo } from 'react';
import { type PaperSize, paperSizeByKey } from '../base/receipt/receiptForms.ts';
import { useShop } from '../base/ShopProvider.tsx';
import { taxNumberLabel } from '../locales/taxWording.ts';
import { useBluetoothPrinter } from './bluetooth/BluetoothProvider.tsx';
import { PAPER_COLUMNS } from './bluetooth/writtenLines.ts';
import { type SoldReceipt, writtenReceipt } from './bluetooth/writtenReceipt.ts';
import { receiptPrintCss } from './browser/paperStyle.ts';
import { failed, type PrintResult } from './printResult.ts';

export interface ReceiptPrinter {
  /** Prints the number of copies in the receipt's settings. `drawn` is the same receipt as rendered on the page. */
  printReceipt(receipt: SoldReceipt, drawn: Element | null): Promise<PrintResult>;
  /**
   * Opens one window after the other, to keep the copies in order. Resolves when all are handed over; the program reports a failed print
   * itself.
   */
  printReceiptElement(element: Element | null, paper: PaperSize, copies?: number): Promise<PrintResult>;
}

const MAX_COPIES = 5;
const DRAWN_MS = 500; // time for the pictures of the receipt to load

export function useReceiptPrinter(): ReceiptPrinter {
  const { display, settings, money, dates, taxWord, clock, timers } = useShop();
  const bluetooth = useBluetoothPrinter();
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

    async function printReceiptElement(element: Element | null, paper: PaperSize, copies = 1): Promise<PrintResult> {
      if (!element) return failed('Receipt content not ready');
      const wanted = Math.min(MAX_COPIES, Math.max(1, Math.trunc(copies) || 1));
      for (let copy = 1; copy < wanted; copy += 1) {
        const printed = await printSingleCopy(element, paper);
        if (!printed.success) return printed;
      }
      return printSingleCopy(element, paper);
    }

    return {
      printReceiptElement,
      async printReceipt(receipt, drawn) {
        const { receiptWidth, numberOfCopies } = receipt.settings;
        const paper = paperSizeByKey(receiptWidth);
        if (bluetooth.view().status !== 'connected') return printReceiptElement(drawn, paper, numberOfCopies);
        const write = () =>
          writtenReceipt(receipt, {
            columns: PAPER_COLUMNS[paper.key],
            money,
            formatDateTime: dates.formatDateTime,
            taxNumberLabel: taxNumberLabel(taxWord.getTaxMode()),
            showsDining: settings.isDiningOptionEnabled(),
            endLines: display.getExtraEndLines(),
            now: new Date(clock.now()).toISOString(),
          });
        return bluetooth.print(write, numberOfCopies);
      },
    };
  }, [display, settings, money, dates, taxWord, clock, timers, bluetooth]);
}
