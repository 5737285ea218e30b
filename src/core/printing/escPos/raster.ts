// Turns a drawn receipt into a picture for the printer, one bit per dot. A picture needs no font in the printer, so Tamil,
// Arabic, the shop's logo and QR codes look as on the screen. It is sent in bands that fit into the memory of a small printer.

import { Align, align, CANCEL_KANJI, concat, INIT, type JobEnd, jobEnd } from '../../../rules/printing/escPosCommands.ts';

export interface MonoImage {
  readonly width: number;
  readonly height: number;
  readonly bytesPerRow: number;
  /** Rows from the top, the leftmost dot in the highest bit, 1 is black. */
  readonly data: Uint8Array;
}

export interface MonoOptions {
  readonly order?: 'bgra' | 'rgba';
  /** Shades from 0 (black) to 255; darker ones than this are printed. */
  readonly threshold?: number;
}

export const RASTER_BAND_ROWS = 128;
const WHITE = 255;
const DEFAULT_THRESHOLD = 160; // keeps thin grey strokes of small letters

/**
 * Thresholds by which coloured dots are printed as a fine pattern: in each square of 16 dots, the darker the colour, the more are
 * black. Otherwise the light colours of a logo would print as white.
 */
const SCREEN = [0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5].map((step) => step * 6);
const COLOURED = 60; // least difference between a colour's red, green and blue; at the edge of a dark red letter it is smaller
const isColoured = (...lights: readonly number[]) => Math.max(...lights) - Math.min(...lights) > COLOURED;

export function toMono(
  pixels: Uint8Array,
  width: number,
  height: number,
  { order = 'bgra', threshold = DEFAULT_THRESHOLD }: MonoOptions = {},
): MonoImage {
  const columns = Math.max(0, Math.trunc(width));
  const rows = Math.max(0, Math.trunc(height));
  if (pixels.length < columns * rows * 4) throw new RangeError('pixel buffer too small');
  const bytesPerRow = Math.ceil(columns / 8);
  const data = new Uint8Array(bytesPerRow * rows);
  const [red, blue] = order === 'bgra' ? [2, 0] : [0, 2];
  const at = (index: number) => pixels[index] ?? 0;
  for (let y = 0, pixel = 0; y < rows; y += 1) {
    for (let x = 0; x < columns; x += 1, pixel += 4) {
      const luminance = (299 * at(pixel + red) + 587 * at(pixel + 1) + 114 * at(pixel + blue)) / 1000;
      const shade = WHITE - ((WHITE - luminance) * at(pixel + 3)) / WHITE; // transparent pixels show the white paper
      const isBlack =
        shade < threshold ||
        (shade < WHITE &&
          shade < threshold + SCREEN[(y & 3) * 4 + (x & 3)]! &&
          isColoured(at(pixel), at(pixel + 1), at(pixel + 2)));
      if (isBlack) data[y * bytesPerRow + (x >> 3)]! |= 0x80 >> (x & 7);
    }
  }
  return { width: columns, height: rows, bytesPerRow, data };
}

/** Removes the white rows at the bottom, which would be blank paper after every receipt; at least one row stays. */
export function trimBottom(image: MonoImage): MonoImage {
  const { bytesPerRow, data } = image;
  let height = image.height;
  const isWhite = (row: number) => data.subarray(row * bytesPerRow, (row + 1) * bytesPerRow).every((byte) => byte === 0);
  while (height > 1 && isWhite(height - 1)) height -= 1;
  return { ...image, height, data: data.subarray(0, height * bytesPerRow) };
}

export function rasterImage({ height, bytesPerRow, data }: MonoImage, bandRows = RASTER_BAND_ROWS): Uint8Array {
  const bands: Uint8Array[] = [];
  for (let top = 0; top < height; top += bandRows) {
    const rows = Math.min(bandRows, height - top);
    const size = [bytesPerRow & 0xff, bytesPerRow >> 8, rows & 0xff, rows >> 8];
    bands.push(Uint8Array.of(0x1d, 0x76, 0x30, 0, ...size), data.subarray(top * bytesPerRow, (top + rows) * bytesPerRow));
  }
  return concat(bands);
}

export function receiptRasterJob(image: MonoImage, end?: JobEnd): Uint8Array {
  return concat([INIT, CANCEL_KANJI, align(Align.Left), rasterImage(image), jobEnd(end)]);
}
