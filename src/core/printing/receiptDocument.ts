// Makes a whole document from receipt markup, for the paper in use. It is laid out in a hidden window, and becomes a page for a
// driver, a picture for a receipt printer or a PDF. Its content policy forbids scripts and all loading from the network.

import { OWN_LETTERS, OWN_LETTERS_CSS, withOwnLetters } from './faces.ts';
import type { Paper } from './printerSettings.ts';
import { MAX_END_LINES } from './printerSettings.ts';
import { escapeHtml, sanitiseHtml } from './sanitiseHtml.ts';

export const MAX_HTML_BYTES = 1_500_000; // a receipt with an inline logo needs a small part of it

export const PRINT_CSP =
  "default-src 'none'; style-src 'unsafe-inline'; img-src data: app-img:; font-src app://zelmar; script-src 'none'; object-src 'none'; base-uri 'none'; form-action 'none'; frame-src 'none'";

const NO_INK = '*{-webkit-text-stroke:0!important}';
const NAME_READ = 1000; // characters; a bill's name has a dozen
const MM_PER_INCH = 25.4;
const PX_PER_INCH = 96;
const SHORTEST_PAGE_MM = 100;
const LONGEST_PAGE_MM = 2000; // many drivers accept no longer pages
const SPARE_MM = 10;
const LEFT_FREE_MM = 20; // at the end of a page, when the next item no longer fits

export interface PrintDocumentOptions {
  readonly paper?: Paper;
  readonly title?: string;
  /** Blank lines at the end. */
  readonly endLines?: number;
  /** Below 1: shrinks a receipt that was drawn for a wider roll. */
  readonly zoom?: number;
  /** The page's width; when left out, that of the paper. */
  readonly widthPx?: number;
  /**
   * For a PDF that is kept and searched. It leaves out the outline that only printers need around thin letters, because the
   * outline would turn text into drawings.
   */
  readonly asFile?: boolean;
}

/** A long item name without spaces wraps within its column, so that quantity and amount stay on the paper. */
export function pageCss(paper: Paper, widthPx?: number): string {
  const plain = 'margin:0;padding:0;background:#fff';
  if (paper === 'A4') return `@page{size:A4;margin:10mm}html,body{${plain}}`;
  const width = paper === '58mm' ? '58mm' : '80mm';
  return [
    `@page{size:${width} auto;margin:0}`,
    `html,body{${plain};width:${widthPx === undefined ? width : `${widthPx}px`}}`,
    '.receipt-end-line{height:1em}',
    '.receipt span{overflow-wrap:anywhere;word-break:break-word;min-width:0}',
  ].join('');
}

export function printDocument(
  markup: unknown,
  { paper = '80mm', title = 'Receipt', endLines = 0, zoom = 1, widthPx, asFile = false }: PrintDocumentOptions = {},
): string {
  const isShrunk = zoom > 0 && zoom < 1;
  const lines = Math.min(MAX_END_LINES, Math.max(0, Math.trunc(endLines) || 0));
  const receipt = sanitiseHtml(markup, { mapStyle: (css) => withOwnLetters(css, OWN_LETTERS) });
  return [
    '<!DOCTYPE html><html><head><meta charset="utf-8">',
    `<meta http-equiv="Content-Security-Policy" content="${escapeHtml(PRINT_CSP)}">`,
    `<title>${escapeHtml(title)}</title>`,
    `<style>${OWN_LETTERS_CSS}html{font-family:${OWN_LETTERS},serif}${pageCss(paper, widthPx)}${isShrunk ? `.dsk-fit{zoom:${zoom}}` : ''}${asFile ? NO_INK : ''}</style></head><body>`,
    isShrunk ? `<div class="dsk-fit">${receipt}</div>` : receipt,
    '<div class="receipt-end-line">&nbsp;</div>'.repeat(lines),
    '</body></html>',
  ].join('');
}

/** Whether markup may be printed at all. */
export function htmlFits(markup: unknown): markup is string {
  return typeof markup === 'string' && markup !== '' && Buffer.byteLength(markup) <= MAX_HTML_BYTES;
}

export interface PdfPage {
  readonly widthIn: number;
  readonly heightIn: number;
  readonly marginIn: number;
}

const inches = (mm: number) => Number((mm / MM_PER_INCH).toFixed(3));

/**
 * The page size: A4, or one page as long as the receipt. A receipt that is too long for one page gets several of equal length,
 * because a full page and a short rest would end in blank paper.
 */
export function pdfOptions(paper: Paper, contentHeightPx: number): PdfPage {
  if (paper === 'A4') return { widthIn: inches(210), heightIn: inches(297), marginIn: inches(10) };
  const heightPx = contentHeightPx > 0 ? contentHeightPx : 1100;
  const heightMm = (heightPx / PX_PER_INCH) * MM_PER_INCH + SPARE_MM;
  const pages = Math.ceil(heightMm / (LONGEST_PAGE_MM - LEFT_FREE_MM));
  const pageMm = pages === 1 ? heightMm : heightMm / pages + LEFT_FREE_MM;
  return {
    widthIn: inches(paper === '58mm' ? 58 : 80),
    heightIn: inches(Math.max(SHORTEST_PAGE_MM, pageMm)),
    marginIn: 0,
  };
}

export function pdfFileName(name: unknown): string {
  const safe = String(name ?? '')
    .slice(0, NAME_READ) // before the ends are trimmed, which takes very long for a long row of spaces
    .replace(/[^A-Za-z\d _.-]/g, '')
    .replace(/\.+/g, '.')
    .replace(/^[ .]+|[ .]+$/g, '')
    .slice(0, 60);
  return `${safe || 'Receipt'}.pdf`;
}
