// Barcodes and QR codes for printing. A thermal printer prints whole dots only: a bar of two and a half dots would be two dots wide in one
// place and three in another, and no scanner could read it. So every bar and every square is a whole number of dots wide.

import JsBarcode from 'jsbarcode';
import { encode } from 'uqr';

export interface PrintedCode {
  /** In CSS pixels. */
  readonly width: number;
  readonly height: number;
  readonly viewBox: string;
  /** The black parts; the unit is one bar or square. */
  readonly path: string;
}

const DOTS_PER_MM = 8; // common thermal printers have 203 dots per inch
const PX_PER_MM = 96 / 25.4;

/**
 * The width of a dot in CSS pixels. Receipts are laid out in whole pixels for the width of the print head, so a dot is slightly narrower
 * than its real size.
 */
const dotPxOn = (paperMm: number) => Math.floor(paperMm * PX_PER_MM) / (paperMm * DOTS_PER_MM);

const THINNEST_BAR = 2; // in dots; bars of a single dot get uneven widths from the heat of the print head
const WIDEST_BAR = 3;
const QUIET_BARS = 10; // the white margin on each side that scanners need to find the first bar
const QUIET_SQUARES = 2; // enough, because the paper around is white too
const QR_PX = 80;

/** Rounds up to an even number of dots: the print head has one too, so a centred picture with an odd number would begin at half a dot. */
const evenDots = (dots: number) => dots + (dots % 2);

export type BarFormat = 'CODE128' | 'EAN13' | 'UPC' | 'EAN8';

interface Bars {
  encodings?: readonly { readonly data: string }[];
}

/**
 * Accepts complete codes only: the library would add a check digit to a shorter one, which would be another product's number. It can't
 * represent anything beyond ASCII either.
 */
const WRITABLE: Readonly<Record<BarFormat, RegExp>> = {
  CODE128: /^[ -~]+$/,
  EAN13: /^\d{13}$/,
  UPC: /^\d{12}$/,
  EAN8: /^\d{8}$/,
};

/** The bars and gaps as a text with one character per unit of width; empty when the format can't represent the text. */
function barsOf(text: string, format: BarFormat): string {
  if (!WRITABLE[format].test(text)) return '';
  const drawn: Bars = {};
  JsBarcode(drawn, text, { format, flat: true, valid: () => undefined });
  return (drawn.encodings ?? []).map(({ data }) => data).join('');
}

const pathOf = (bars: string) =>
  [...bars.matchAll(/1+/g)].map(({ index, 0: { length } }) => `M${index} 0h${length}v1h-${length}z`).join('');

/** `room` is the paper's width without its margins. Null when the bars can't represent the text, or when it doesn't fit. */
export function barcodeFor(text: string, paperMm: number, room: number, height: number): PrintedCode | null {
  const bars = barsOf(text, 'CODE128');
  const dots = Math.min(WIDEST_BAR, Math.floor((room * DOTS_PER_MM) / (bars.length + 2 * QUIET_BARS)));
  if (bars === '' || dots < THINNEST_BAR) return null;
  const across = evenDots(bars.length * dots);
  return { width: across * dotPxOn(paperMm), height, viewBox: `0 0 ${across / dots} 1`, path: pathOf(bars) };
}

export interface LabelBars {
  readonly format: BarFormat;
  /** The width of the label in CSS pixels, including the white margins of the code. */
  readonly room: number;
  /** The size of a printer's dot in CSS pixels. */
  readonly dot: number;
  readonly height: number;
}

const WIDEST_LABEL_BAR = 4; // dots

/** The barcode of a product. Null when the bars can't represent the text, or when it doesn't fit. */
export function labelBarcode(text: string, { format, room, dot, height }: LabelBars): PrintedCode | null {
  const bars = barsOf(text, format);
  const dots = Math.min(WIDEST_LABEL_BAR, Math.floor(room / dot / (bars.length + 2 * QUIET_BARS)));
  if (bars === '' || dots < THINNEST_BAR) return null;
  const bar = dots * dot;
  const width = Math.ceil(bars.length * bar); // browsers cut a picture off at whole pixels, which would shorten the last bar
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
