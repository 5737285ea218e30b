import { deflateSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { decodePng } from './png.ts';

/** Writes picture rows as the PNG format defines it, each row with the filter of the same index. */
function encode(width: number, pixels: Uint8Array, channels: 3 | 4, filters: number[]): Buffer {
  const rowBytes = width * channels;
  const at = (y: number, i: number) => (y < 0 || i < 0 ? 0 : pixels[y * rowBytes + i]!);
  const paeth = (a: number, b: number, c: number) => {
    const p = a + b - c;
    const [pa, pb, pc] = [Math.abs(p - a), Math.abs(p - b), Math.abs(p - c)];
    return pa <= pb && pa <= pc ? a : pb <= pc ? b : c;
  };
  const rows = filters.map((filter, y) => {
    const row = Buffer.alloc(rowBytes + 1, filter);
    for (let i = 0; i < rowBytes; i += 1) {
      const [a, b, c] = [at(y, i - channels), at(y - 1, i), i < channels ? 0 : at(y - 1, i - channels)];
      row[i + 1] = at(y, i) - [0, a, b, (a + b) >> 1, paeth(a, b, c)][filter]!;
    }
    return row;
  });
  const chunk = (name: string, data: Buffer) => {
    const length = Buffer.alloc(4);
    length.writeUInt32BE(data.length);
    return Buffer.concat([length, Buffer.from(name), data, Buffer.alloc(4)]);
  };
  const head = Buffer.alloc(13);
  head.writeUInt32BE(width, 0);
  head.writeUInt32BE(filters.length, 4);
  head.set([8, channels === 3 ? 2 : 6], 8);
  const packed = deflateSync(Buffer.concat(rows));
  const parts = [chunk('IDAT', packed.subarray(0, 20)), chunk('tEXt', Buffer.from('x')), chunk('IDAT', packed.subarray(20))];
  return Buffer.concat([Buffer.alloc(8), chunk('IHDR', head), ...parts, chunk('IEND', Buffer.alloc(0))]);
}

test.each([3, 4] as const)('a PNG with every kind of row filter is decoded correctly, with %d channels', async (channels) => {
  const filters = [1, 4, 3, 2, 0, 4, 3, 1];
  const width = 7;
  const pixels = Uint8Array.from({ length: width * channels * filters.length }, (_, i) => (i * i * 31 + i * 7) % 256);
  const { rgba, height } = await decodePng(encode(width, pixels, channels, filters));
  expect(height).toBe(filters.length);
  const expected = Array.from({ length: width * height }, (_, i) => {
    const pixel = [...pixels.subarray(i * channels, (i + 1) * channels)];
    return channels === 3 ? [...pixel, 255] : pixel;
  });
  expect([...rgba]).toEqual(expected.flat());
});
