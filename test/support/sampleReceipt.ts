// A bill's receipt as the pages draw it and put it into their print window: with a logo, long names in several scripts, tax lines and a QR
// code. Also the way in which a page prints it.

import type { Page } from 'playwright-core';
import { readBill } from '../../src/rules/shop/receipts/billRecord.ts';
import { receiptOrderFromStoredOrder } from '../../src/rules/shop/receipts/storedReceipt.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import { openPaperShop, type PaperKey, printWindowHtml, printWindowStart } from './papers/papers.ts';
import { sellLines } from './papers/sales.ts';

export interface SampleReceipt {
  readonly width?: PaperKey;
  /** Number of lines; their names are taken in turn from a list of difficult ones. */
  readonly lines?: number;
  readonly logo?: string;
  /** The saved bill to print; without one, sample products are used. */
  readonly bill?: JsonRecord;
}

const NAMES = [
  'Milk 1 l',
  'अरहर दाल (तूर) प्रीमियम 1 किलो',
  'தஞ்சாவூர் பொன்னி அரிசி 25 கிலோ',
  'Sri Annapoorna Speciality Filter Coffee, dark roast, 500 g',
  'شاي بالنعناع',
  'Onion',
  'Extra-long-unbroken-code-XKCD-99887766554433221100',
];

const shop = await openPaperShop();

const madeUp = (lines: number) =>
  sellLines(
    shop,
    Array.from({ length: lines }, (_, at) => ({
      product: { title: NAMES[at % NAMES.length], sellingPrice: 40 + at * 12.5, taxes: shop.taxes(5, false) },
      quantity: 2,
    })),
  );

export function receiptElement({ width = '80mm', lines = 8, logo = '', bill }: SampleReceipt = {}): string {
  const order = bill ? receiptOrderFromStoredOrder(readBill(bill), 2) : madeUp(lines);
  const settings = { receiptTitle: 'TAX INVOICE', businessLogo: logo, showOrderBarCode: 2 };
  return shop.draw({ order, paper: width, settings });
}

export { printWindowHtml };

/** A cash slip: rows of text and nothing else. */
export const slipElement =
  '<div class="receipt"><div class="receipt-title">CASH OUT</div><div><span>Amount</span><span>₹500.00</span></div></div>';

export interface PagePrint {
  readonly width?: PaperKey;
  readonly title?: string;
  readonly copies?: number;
}

/**
 * Prints from a page like its screens: one window per copy, each of which prints half a second after it was opened. Returns the
 * time at which the last one was told to print.
 */
export async function printFromPage(
  page: Page,
  element: string,
  { width = '80mm', title = 'Receipt', copies = 1 }: PagePrint = {},
): Promise<number> {
  let asked = 0;
  for (let copy = 0; copy < copies; copy += 1) {
    asked = await page.evaluate<number>(`(async () => {
      const popup = window.open('', '_blank');
      popup.document.write(${JSON.stringify(printWindowStart(width, title))});
      popup.document.close();
      const receipt = Object.assign(document.createElement('div'), { innerHTML: ${JSON.stringify(element)} }).firstElementChild;
      popup.document.getElementById('receipt-root').appendChild(receipt.cloneNode(true));
      await new Promise((done) => setTimeout(done, 500));
      popup.focus();
      const asked = Date.now();
      popup.print();
      popup.close();
      return asked;
    })()`);
  }
  return asked;
}
