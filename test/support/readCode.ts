// Reads barcodes and QR codes from a picture, like a scanner.

import {
  BarcodeFormat,
  BinaryBitmap,
  DecodeHintType,
  HybridBinarizer,
  MultiFormatReader,
  RGBLuminanceSource,
} from '@zxing/library';
import jsQR from 'jsqr';
import type { MonoImage } from '../../src/core/printing/escPos/raster.ts';

/**
 * `light`: one byte per pixel, from the top; 0 is black. Throws when nothing can be read. QR codes are read by two libraries,
 * because each misses some that the other one reads.
 */
export function readCode(light: Uint8ClampedArray, width: number, format = BarcodeFormat.QR_CODE): string {
  const read = () => readByZxing(light, width, format);
  if (format !== BarcodeFormat.QR_CODE) return read();
  const pixels = new Uint8ClampedArray(light.length * 4).map((_, at) => (at % 4 === 3 ? 255 : (light[at >> 2] ?? 0)));
  return jsQR.default(pixels, width, light.length / width)?.data ?? read();
}

function readByZxing(light: Uint8ClampedArray, width: number, format: BarcodeFormat): string {
  const hints = new Map<DecodeHintType, unknown>([
    [DecodeHintType.TRY_HARDER, true],
    [DecodeHintType.POSSIBLE_FORMATS, [format]],
  ]);
  const source = new RGBLuminanceSource(light, width, light.length / width);
  return new MultiFormatReader().decode(new BinaryBitmap(new HybridBinarizer(source)), hints).getText();
}

/** Reads a code from a receipt as it was printed. */
export function readPrintedCode({ width, height, bytesPerRow, data }: MonoImage, format?: BarcodeFormat): string {
  const light = new Uint8ClampedArray(width * height);
  for (let at = 0; at < light.length; at += 1) {
    const [x, y] = [at % width, Math.floor(at / width)];
    light[at] = (data[y * bytesPerRow + (x >> 3)] ?? 0) & (0x80 >> (x & 7)) ? 0 : 255;
  }
  return readCode(light, width, format);
}
