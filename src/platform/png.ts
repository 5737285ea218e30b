// Reads the pictures that the browser makes: eight bits a colour, not interlaced. That is a small part of what the format
// can be, and all that we ever get.

import { promisify } from 'node:util';
import { inflate } from 'node:zlib';
import type { Picture } from './types.ts';

const HEADER = 8; // the format's own first bytes
const CHANNELS: Readonly<Record<number, number>> = { 2: 3, 6: 4 }; // by colour type: without and with alpha

export async function decodePng(png: Buffer): Promise<Picture> {
  const width = png.readUInt32BE(16);
  const height = png.readUInt32BE(20);
  const channels = CHANNELS[png[25] ?? -1];
  if (!channels || png[24] !== 8 || png[28] !== 0) throw new Error('This kind of picture is not expected here.');
  const packed: Buffer[] = [];
  for (let at = HEADER; at < png.length; ) {
    const length = png.readUInt32BE(at);
    if (png.toString('latin1', at + 4, at + 8) === 'IDAT') packed.push(png.subarray(at + 8, at + 8 + length));
    at += length + 12; // with length, name and check sum
  }
  const rows: Buffer = await promisify(inflate)(Buffer.concat(packed));
  return { width, height, rgba: unfilter(rows, width, height, channels) };
}

/** Each row tells in its first byte from which neighbours its bytes are counted. */
function unfilter(rows: Buffer, width: number, height: number, channels: number): Uint8Array {
  const rgba = new Uint8Array(width * height * 4).fill(255);
  const rowBytes = width * channels;
  let above = new Uint8Array(rowBytes);
  let row = new Uint8Array(rowBytes);
  for (let y = 0; y < height; y += 1) {
    const start = y * (rowBytes + 1);
    const filter = rows[start];
    for (let i = 0; i < rowBytes; i += 1) {
      const left = i < channels ? 0 : row[i - channels]!;
      const up = above[i]!;
      const corner = i < channels ? 0 : above[i - channels]!;
      let from = 0;
      if (filter === 1) from = left;
      else if (filter === 2) from = up;
      else if (filter === 3) from = (left + up) >> 1;
      else if (filter === 4) from = nearest(left, up, corner);
      row[i] = rows[start + 1 + i]! + from;
    }
    for (let x = 0, from = 0, to = y * width * 4; x < width; x += 1, from += channels, to += 4) {
      rgba[to] = row[from]!;
      rgba[to + 1] = row[from + 1]!;
      rgba[to + 2] = row[from + 2]!;
      if (channels === 4) rgba[to + 3] = row[from + 3]!;
    }
    [above, row] = [row, above];
  }
  return rgba;
}

function nearest(left: number, up: number, corner: number): number {
  const toLeft = Math.abs(up - corner);
  const toUp = Math.abs(left - corner);
  const toCorner = Math.abs(left + up - 2 * corner);
  if (toLeft <= toUp && toLeft <= toCorner) return left;
  return toUp <= toCorner ? up : corner;
}
