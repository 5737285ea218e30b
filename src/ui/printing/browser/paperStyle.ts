// The style that travels with a receipt: into the window that prints it, and around its preview on the screen, so that both look alike.

import type { PaperSize } from '../../base/receipt/receiptForms.ts';
import paper from '../paper.css?inline';

const PAGES: Readonly<Record<PaperSize['key'], string>> = {
  '80mm': 'size:80mm auto;margin:0',
  '58mm': 'size:58mm auto;margin:0',
  A4: 'size:A4;margin:10mm',
};

/** Tall letters reach beyond their line; the first and the last one would lose a part of theirs. */
const ROOM = '#receipt-root{padding-block:1.5mm}';

export const receiptPrintCss = ({ key }: PaperSize): string =>
  `@page{${PAGES[key]}}html,body{margin:0;background:#fff}${ROOM}${paper}`;

/** The pages bring the letters of all their languages along; on paper the printing side does. */
const SCRIPTS = ['Arabic', 'Devanagari', 'Tamil', 'Telugu', 'Kannada', 'Malayalam', 'Gujarati', 'Bengali'];
const faces = SCRIPTS.map((script) => `"Till ${script}"`).join();

/** For paper on the screen. */
export const screenCssOf = (css: string): string =>
  css.replace(/"?(?:Courier New|Segoe UI|Arial)"?(?=,)/g, (latin) => `${faces},${latin}`);

export const receiptScreenCss: string = screenCssOf(paper);

/** Those that the paper's style brings along. Within a tree of its own a browser knows no new letters, so the page has to have them. */
export const receiptFaces: string = (paper.match(/@font-face\s*\{[^}]*\}/g) ?? []).join('');
