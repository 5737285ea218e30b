// The style that travels with a receipt: into the window that prints it, and around its preview on the screen, so that both look alike.

import type { PaperSize } from '../../base/receipt/receiptForms.ts';
import paper from '../paper.css?inline';

const PAGES: Readonly<Record<PaperSize['key'], string>> = {
  '80mm': 'size:80mm auto;margin:0',
  '58mm': 'size:58mm auto;margin:0',
  A4: 'size:A4;margin:10mm',
};

/** Tall letters reach beyond their line, so the first and last line need room for them. */
const ROOM = '#receipt-root{padding-block:1.5mm}';

export const receiptPrintCss = ({ key }: PaperSize): string =>
  `@page{${PAGES[key]}}html,body{margin:0;background:#fff}${ROOM}${paper}`;

/** On the screen, the page's fonts for all languages are added; when printing, the main process adds them. */
const SCRIPTS = ['Arabic', 'Devanagari', 'Tamil', 'Telugu', 'Kannada', 'Malayalam', 'Gujarati', 'Bengali'];
const faces = SCRIPTS.map((script) => `"Till ${script}"`).join();

/** The print style with the page's fonts, for a preview on the screen. */
export const screenCssOf = (css: string): string =>
  css.replace(/"?(?:Courier New|Segoe UI|Arial)"?(?=,)/g, (latin) => `${faces},${latin}`);

export const receiptScreenCss: string = screenCssOf(paper);

/** The @font-face rules of the print style. Browsers ignore such rules within a shadow tree, so the page itself has to contain them. */
export const receiptFaces: string = (paper.match(/@font-face\s*\{[^}]*\}/g) ?? []).join('');
