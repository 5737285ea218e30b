// A bill's receipt as the pages draw it and put it into their print window: logo, long names in several scripts, tax lines, loyalty and a
// QR code. Also the way in which a page prints it.

import type { Page } from 'playwright-core';
import type { MonoImage } from '../../src/core/printing/escPos/raster.ts';
import { type JsonRecord, recordsOf } from '../../src/rules/values.ts';

export type ReceiptWidth = '80mm' | '58mm' | 'A4';

export interface SampleReceipt {
  readonly width?: ReceiptWidth;
  /** Bill lines; their names go round a list of the odd ones. */
  readonly lines?: number;
  readonly logo?: string;
  /** The saved bill whose receipt this is; without one the goods are made up. */
  readonly bill?: JsonRecord;
}

interface ReceiptFigures {
  readonly number: string;
  readonly items: readonly { readonly name: string; readonly quantity: number; readonly amount: number }[];
  readonly taxes: readonly { readonly name: string; readonly taxable: number; readonly tax: number }[];
  readonly total: number;
}

export const ORDER_NUMBER = 'A-10482'; // what the QR code says
const QR_ROWS = [
  0x1fd57f, 0x104241, 0x17455d, 0x17595d, 0x17555d, 0x105a41, 0x1fd57f, 0x1f00, 0x117af9, 0xcaf24, 0x46279, 0x1e18d1, 0x1bedcc,
  0x11c1, 0x1fd58d, 0x104b2b, 0x175273, 0x174f0b, 0x174a74, 0x1048e9, 0x1fd1c7,
];

const NAMES = [
  'Milk 1 l',
  'अरहर दाल (तूर) प्रीमियम 1 किलो',
  'தஞ்சாவூர் பொன்னி அரிசி 25 கிலோ',
  'Sri Annapoorna Speciality Filter Coffee, dark roast, 500 g',
  'شاي بالنعناع',
  'Onion',
  'Extra-long-unbroken-code-XKCD-99887766554433221100',
];

const WIDTHS: Readonly<Record<ReceiptWidth, string>> = { '80mm': '72mm', '58mm': '48mm', A4: '210mm' };
const FONTS = { roll: "'Courier New', monospace", A4: "'Segoe UI', Arial, sans-serif" };

const money = (amount: number) => `₹${amount.toLocaleString('en-IN', { minimumFractionDigits: 2 })}`;
const row = (left: string, right: string, style = '') =>
  `<div style="display: flex; justify-content: space-between; ${style}"><span>${left}</span><span>${right}</span></div>`;
const separator = '<div class="receipt-sep" style="border-top: 1px dashed rgb(0, 0, 0); margin: 4px 0px;"></div>';

function qrCode(): string {
  const modules = QR_ROWS.flatMap((bits, y) =>
    Array.from({ length: 21 }, (_, x) => ((bits >> (20 - x)) & 1 ? `M${x} ${y}h1v1H${x}z` : '')),
  ).join('');
  return `<svg height="80" width="80" viewBox="0 0 21 21" role="img"><path fill="#FFFFFF" d="M0,0 h21v21H0z"
    shape-rendering="crispEdges"></path><path fill="#000000" d="${modules}" shape-rendering="crispEdges"></path></svg>`;
}

/** Whether a customer could scan the code of an 80 mm receipt: each of its squares is where it belongs, in its colour. */
export function showsQrCode({ width, height, bytesPerRow, data }: MonoImage): boolean {
  const module = ((80 / 21) * width) / 302; // dots; the roll is 302 px wide
  const isBlack = (x: number, y: number) =>
    ((data[Math.round(y) * bytesPerRow + (Math.round(x) >> 3)] ?? 0) & (0x80 >> (Math.round(x) & 7))) !== 0;
  const isAt = (top: number) =>
    QR_ROWS.every((bits, row) =>
      Array.from({ length: 21 }, (_, column) => column).every(
        (column) =>
          isBlack(width / 2 + (column - 10) * module, top + (row + 0.5) * module) === (((bits >> (20 - column)) & 1) === 1),
      ),
    );
  return Array.from({ length: height }, (_, top) => top).some(isAt);
}

function madeUp(lines: number): ReceiptFigures {
  const items = Array.from({ length: lines }, (_, index) => ({
    name: NAMES[index % NAMES.length] ?? '',
    quantity: 2,
    amount: 80 + index * 25,
  }));
  const subtotal = items.reduce((sum, { amount }) => sum + amount, 0);
  const taxes = ['CGST 2.5%', 'SGST 2.5%'].map((name) => ({
    name,
    taxable: subtotal,
    tax: Math.round(subtotal * 2.5) / 100,
  }));
  return { number: ORDER_NUMBER, items, taxes, total: subtotal + taxes.reduce((sum, { tax }) => sum + tax, 0) };
}

function figuresOf(bill: JsonRecord): ReceiptFigures {
  const lines = recordsOf(bill.listOrderItems);
  return {
    number: String(bill.receiptNumber),
    items: lines.map(({ itemName, quantity, netPrice }) => ({
      name: String(itemName),
      quantity: Number(quantity),
      amount: Number(netPrice),
    })),
    taxes: lines.flatMap(({ taxableAmount, listOrderItemTax }) =>
      recordsOf(listOrderItemTax).map(({ taxName, lineTaxValue }) => ({
        name: String(taxName),
        taxable: Number(taxableAmount),
        tax: Number(lineTaxValue),
      })),
    ),
    total: Number(bill.netPrice),
  };
}

export function receiptElement({ width = '80mm', lines = 8, logo = '', bill }: SampleReceipt = {}): string {
  const isA4 = width === 'A4';
  const text = isA4 ? 11 : 10;
  const { number, items, taxes, total } = bill ? figuresOf(bill) : madeUp(lines);
  const subtotal = items.reduce((sum, { amount }) => sum + amount, 0);
  const itemRows = items.map(
    ({
      name,
      quantity,
      amount,
    }) => `<div style="display: flex; font-size: ${text}px; padding: 1px 0px;"><span style="flex: 1 1 0%;">${name}</span>
      <span style="width: 30px; text-align: center;">${quantity}</span>
      <span style="width: 65px; text-align: right; font-weight: bold;">${money(amount)}</span></div>`,
  );
  return `<div class="receipt" style="width: ${WIDTHS[width]}; font-family: ${isA4 ? FONTS.A4 : FONTS.roll};
      font-size: ${isA4 ? 12 : 11}px; padding: 2mm; line-height: 1; color: rgb(0, 0, 0); background: rgb(255, 255, 255);">
    <div class="receipt-header" style="text-align: center;">
      ${logo ? `<img src="${logo}" alt="" style="max-height: 50px; max-width: 80%;">` : ''}
      <div class="receipt-title" style="font-size: ${isA4 ? 16 : 14}px; font-weight: bold;">TAX INVOICE</div>
      <div style="font-size: ${isA4 ? 14 : 13}px; font-weight: bold;">Banyan Corner Grocery &amp; Café</div>
      <div style="font-size: ${text}px;">080-2345 6789</div>
      <div style="font-size: ${text}px;">12, Temple Road, Malleswaram, Bengaluru</div>
      <div style="font-size: ${text}px;">GSTIN: 29ABCDE1234F1Z5</div></div>
    ${separator}
    ${row('Order #', number)}${row('Date', '05 Jan 2026, 2:30 PM')}${row('Cashier', 'Asha')}
    ${separator}
    <div style="display: flex; font-weight: bold; border-bottom: 1px solid rgb(0, 0, 0);"><span style="flex: 1 1 0%;">Item</span>
      <span style="width: 30px; text-align: center;">Qty</span><span style="width: 65px; text-align: right;">Amount</span></div>
    ${itemRows.join('')}
    ${separator}
    ${row('Subtotal', money(subtotal))}${row('Tax', money(total - subtotal))}
    ${row('GRAND TOTAL', money(total), `font-weight: bold; font-size: ${isA4 ? 15 : 13}px; border-top: 2px solid rgb(0, 0, 0);`)}
    <div style="font-size: 9px;"><div style="font-weight: bold;">GST summary</div>
      ${taxes.map(({ name, taxable, tax }) => row(name, `${money(taxable)} &nbsp; ${money(tax)}`)).join('')}</div>
    ${separator}
    ${row('Cash', money(total))}${row('Points earned', '12.5')}
    ${separator}
    <div style="text-align: center;">${qrCode()}<div style="font-size: 9px;">${ORDER_NUMBER}</div></div>
    ${separator}
    <div style="text-align: center; font-size: 9px; color: rgb(85, 85, 85);">Thank you, come again!<br>धन्यवाद · நன்றி · شكراً</div></div>`;
}

/** A cash slip: rows of text and nothing else. */
export const slipElement =
  '<div class="receipt"><div class="receipt-title">CASH OUT</div><div><span>Amount</span><span>₹500.00</span></div></div>';

/** The style that pages give their print windows. */
function printCss(width: ReceiptWidth): string {
  const isA4 = width === 'A4';
  const paper = WIDTHS[width];
  return `*{margin:0;padding:0;box-sizing:border-box}
    body{font-family:${isA4 ? FONTS.A4 : FONTS.roll};font-size:${isA4 ? 12 : 11}px;-webkit-print-color-adjust:exact}
    .receipt{width:${paper};margin:0 auto;padding:${isA4 ? '10mm' : '2mm'}}
    @media print{@page{size:${isA4 ? 'A4' : `${paper} auto`};margin:${isA4 ? '10mm' : '2mm'}}}`;
}

const headOf = (width: ReceiptWidth, title: string) => `<head><title>${title}</title><style>${printCss(width)}</style></head>`;

/** All of a print window's markup at the moment when the page prints. */
export function printWindowHtml(element: string, width: ReceiptWidth = '80mm', endLines = 0): string {
  const root = `<div id="receipt-root">${element}${'<div class="receipt-end-line">&nbsp;</div>'.repeat(endLines)}</div>`;
  return `<html>${headOf(width, 'Receipt')}<body>${root}</body></html>`;
}

export interface PagePrint {
  readonly width?: ReceiptWidth;
  readonly title?: string;
  readonly copies?: number;
}

/** Prints from a page as its screens do: one window a copy, each half a second after it was opened. Tells when the last one was asked to print. */
export async function printFromPage(
  page: Page,
  element: string,
  { width = '80mm', title = 'Receipt', copies = 1 }: PagePrint = {},
): Promise<number> {
  const start = `<!DOCTYPE html><html>${headOf(width, title)}<body><div id="receipt-root"></div></body></html>`;
  let asked = 0;
  for (let copy = 0; copy < copies; copy += 1) {
    asked = await page.evaluate<number>(`(async () => {
      const popup = window.open('', '_blank');
      popup.document.write(${JSON.stringify(start)});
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
