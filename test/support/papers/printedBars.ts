// Reads barcodes from a PDF, which is what a printer's driver gets: the exact edges of each bar on the page. A picture of the
// page would round them to pixels.

import { inflateSync } from 'node:zlib';

export interface PrintedBars {
  /** Counted from 0. */
  readonly page: number;
  /** The middle of the code, in millimetres from the page's left and upper edge. */
  readonly middle: readonly [x: number, y: number];
  /** The edges of each bar, in millimetres from the left. */
  readonly bars: readonly (readonly [from: number, to: number])[];
}

type Matrix = readonly [number, number, number, number, number, number];

const MM_PER_POINT = 25.4 / 72;
const FEWEST_BARS = 10; // fewer are borders and backgrounds, which are drawn in the same way
const PLAIN: Matrix = [1, 0, 0, 1, 0, 0];

const within = ([a, b, c, d, e, f]: Matrix, [A, B, C, D, E, F]: Matrix): Matrix => [
  a * A + b * C,
  a * B + b * D,
  c * A + d * C,
  c * B + d * D,
  e * A + f * C + E,
  e * B + f * D + F,
];

/** The drawing commands of each page, in order. */
function drawings(pdf: Buffer): readonly string[] {
  const text = pdf.toString('latin1');
  return [...text.matchAll(/[^d]stream\r?\n/g)].flatMap(({ index, 0: { length } }) => {
    const packed = pdf.subarray(index + length, text.indexOf('endstream', index + length));
    try {
      const drawing = inflateSync(packed).toString('latin1');
      return /^\S+ 0 0 -\S+ 0 \S+ cm\n/.test(drawing) ? [drawing] : [];
    } catch {
      return []; // a font or a picture
    }
  });
}

export function printedBars(pdf: Buffer): readonly PrintedBars[] {
  return drawings(pdf).flatMap((drawing, page) => {
    const found: PrintedBars[] = [];
    const kept: Matrix[] = [];
    let matrix = PLAIN;
    let top = 0;
    let corners: (readonly [x: number, y: number])[] = [];
    let bars: (readonly [x: number, y: number])[][] = [];
    for (const line of drawing.split('\n')) {
      const words = line.split(' ');
      const order = words.pop();
      const [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0] = words.map(Number);
      if (order === 'q') kept.push(matrix);
      else if (order === 'Q') matrix = kept.pop() ?? PLAIN;
      else if (order === 'cm') {
        matrix = within([a, b, c, d, e, f], matrix);
        top ||= f; // the first matrix turns the page upside down
      } else if (order === 'm' || order === 'l') {
        const [, , , , x, y] = within([1, 0, 0, 1, a, b], matrix);
        corners.push([x * MM_PER_POINT, (top - y) * MM_PER_POINT]);
      } else if (order === 'h') {
        bars.push(corners);
        corners = [];
      } else if (order === 'f') {
        const spans = bars.map((bar) => bar.map(([x]) => x)).map((xs) => [Math.min(...xs), Math.max(...xs)] as const);
        const heights = bars.flat().map(([, y]) => y);
        const middleOf = (all: readonly number[]) => (Math.min(...all) + Math.max(...all)) / 2;
        if (bars.length >= FEWEST_BARS) found.push({ page, middle: [middleOf(spans.flat()), middleOf(heights)], bars: spans });
        bars = [];
      }
    }
    return found;
  });
}
