// Codes for paper, drawn in dots. A thermal head prints a dot or none: a bar that is two and a half dots wide comes out with two here and
// three there, and no scanner reads it. So one bar, or one square, is always a whole number of dots.

import JsBarcode from 'jsbarcode';
import { encode } from 'uqr';

export interface PrintedCode {
  /** In CSS pixels. */
  readonly width: number;
  readonly height: number;
  readonly viewBox: string;
  /** What is black, in units of one bar or square. */
  readonly path: string;
}

const DOTS_PER_MM = 8; // of the usual heads, 203 to the inch
const PX_PER_MM = 96 / 25.4;

/** Receipts are laid out for a head in whole pixels, so a dot is a little narrower than on the ruler. */
const dotPxOn = (paperMm: number) => Math.floor(paperMm * PX_PER_MM) / (paperMm * DOTS_PER_MM);

const THINNEST_BAR = 2; // dots: of one alone the head's heat makes two here and none there
const WIDEST_BAR = 3;
const QUIET_BARS = 10; // white on each side, or scanners don't find the first bar
const QUIET_SQUARES = 2; // the paper around is white too
const QR_PX = 80;

/** One blank dot more where needed: in the middle of a head, whose dots are even, an odd picture would begin at half a dot. */
const evenDots = (dots: number) => dots + (dots % 2);

export type BarFormat = 'CODE128' | 'EAN13' | 'UPC' | 'EAN8';

interface Bars {
  encodings?: readonly { readonly data: string }[];
}

/** Whole codes only: to a shorter one the drawing would add a digit, and no product has that number. Nor does it know any letter beyond ASCII. */
const WRITABLE: Readonly<Record<BarFormat, RegExp>> = {
  CODE128: /^[ -~]+$/,
  EAN13: /^\d{13}$/,
  UPC: /^\d{12}$/,
  EAN8: /^\d{8}$/,
};

/** A bar or its gap, each a sign; empty for a text that the format can't write. */
function barsOf(text: string, format: BarFormat): string {
  if (!WRITABLE[format].test(text)) return '';
  const drawn: Bars = {};
  JsBarcode(drawn, text, { format, flat: true, valid: () => undefined });
  return (drawn.encodings ?? []).map(({ data }) => data).join('');
}

const pathOf = (bars: string) =>
  [...bars.matchAll(/1+/g)].map(({ index, 0: { length } }) => `M${index} 0h${length}v1h-${length}z`).join('');

/** `room`: what the paper's margins leave of its width. Null for a text that the bars can't write, or not within that room. */
export function barcodeFor(text: string, paperMm: number, room: number, height: number): PrintedCode | null {
  const bars = barsOf(text, 'CODE128');
  const dots = Math.min(WIDEST_BAR, Math.floor((room * DOTS_PER_MM) / (bars.length + 2 * QUIET_BARS)));
  if (bars === '' || dots < THINNEST_BAR) return null;
  const across = evenDots(bars.length * dots);
  return { width: across * dotPxOn(paperMm), height, viewBox: `0 0 ${across / dots} 1`, path: pathOf(bars) };
}

export interface LabelBars {
  readonly format: BarFormat;
  /** Of the label, in CSS pixels; the white on both sides lies within. */
  readonly room: number;
  /** Of the printer, in CSS pixels. */
  readonly dot: number;
  readonly height: number;
}

const WIDEST_LABEL_BAR = 4; // dots

/** Of a product. Null for a text that the bars can't write, or not within that room. */
export function labelBarcode(text: string, { format, room, dot, height }: LabelBars): PrintedCode | null {
  const bars = barsOf(text, format);
  const dots = Math.min(WIDEST_LABEL_BAR, Math.floor(room / dot / (bars.length + 2 * QUIET_BARS)));
  if (bars === '' || dots < THINNEST_BAR) return null;
  const bar = dots * dot;
  const width = Math.ceil(bars.length * bar); // a browser cuts a picture at whole pixels, and the last bar with it
  return { width, height, viewBox: `0 0 ${width / bar} 1`, path: pathOf(bars) };
}

export function qrCodeFor(text: string, paperMm: number): PrintedCode {
  const { data, size } = encode(text, { ecc: 'M', border: QUIET_SQUARES });
  const dotPx = dotPxOn(paperMm);
  const dots = Math.round(QR_PX / dotPx / size);
  const path = data.flatMap((row, y) => row.map((isBlack, x) => (isBlack ? `M${x} ${y}h1v1h-1z` : ''))).join('');
  const across = evenDots(size * dots);
  const side = across * dotPx;
  return { width: side, height: side, viewBox: `0 0 ${across / dots} ${across / dots}`, path };
}
