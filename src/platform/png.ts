// Reads the PNG pictures that the browser makes: eight bits per colour, not interlaced. The format allows much more, which we
// never get.

import { setImmediate } from 'node:timers/promises';
import { promisify } from 'node:util';
import { inflate } from 'node:zlib';
import type { Picture } from './types.ts';

const ROWS_AT_ONCE = 100; // takes a few milliseconds; then other work of the till gets its turn
const HEADER = 8; // length of the format's signature
const CHANNELS: Readonly<Record<number, number>> = { 2: 3, 6: 4 }; // bytes per dot by colour type: without and with alpha

export async function decodePng(png: Buffer): Promise<Picture> {
  const width = png.readUInt32BE(16);
  const height = png.readUInt32BE(20);
  const channels = CHANNELS[png[25] ?? -1];
  if (!channels || png[24] !== 8 || png[28] !== 0) throw new Error('This kind of picture is not expected here.');
  const packed: Buffer[] = [];
  for (let at = HEADER; at < png.length; ) {
    const length = png.readUInt32BE(at);
    if (png.toString('latin1', at + 4, at + 8) === 'IDAT') packed.push(png.subarray(at + 8, at + 8 + length));
    at += length + 12; // length, name and checksum take 12 bytes
  }
  const { buffer, byteOffset, length } = await promisify(inflate)(Buffer.concat(packed));
  return { width, height, rgba: await unfilter(new Uint8Array(buffer, byteOffset, length), width, height, channels) };
}

async function unfilter(rows: Uint8Array, width: number, height: number, channels: number): Promise<Uint8Array> {
  const rgba = new Uint8Array(width * height * 4).fill(255);
  const rowBytes = width * channels;
  let above: Uint8Array = new Uint8Array(rowBytes);
  for (let y = 0; y < height; y += 1) {
    if (y % ROWS_AT_ONCE === 0) await setImmediate();
    const start = y * (rowBytes + 1);
    const row = rows.subarray(start + 1, start + 1 + rowBytes);
    addNeighbours(row, above, channels, rows[start]!);
    above = row;
    for (let from = 0, to = y * width * 4; from < rowBytes; from += channels, to += 4) {
      rgba[to] = row[from]!;
      rgba[to + 1] = row[from + 1]!;
      rgba[to + 2] = row[from + 2]!;
      if (channels === 4) rgba[to + 3] = row[from + 3]!;
    }
  }
  return rgba;
}

/**
 * A row holds differences to neighbouring dots, and its first byte says to which. Each kind has its own loop, because a receipt
 * has millions of bytes.
 */
function addNeighbours(row: Uint8Array, above: Uint8Array, channels: number, filter: number): void {
  const { length } = row;
  if (filter === 1) {
    for (let i = channels; i < length; i += 1) row[i]! += row[i - channels]!;
  } else if (filter === 2) {
    for (let i = 0; i < length; i += 1) row[i]! += above[i]!;
  } else if (filter === 3) {
    for (let i = 0; i < channels; i += 1) row[i]! += above[i]! >> 1;
    for (let i = channels; i < length; i += 1) row[i]! += (row[i - channels]! + above[i]!) >> 1;
  } else if (filter === 4) {
    for (let i = 0; i < channels; i += 1) row[i]! += above[i]!;
    for (let i = channels; i < length; i += 1) row[i]! += nearest(row[i - channels]!, above[i]!, above[i - channels]!);
  }
}

function nearest(left: number, up: number, corner: number): number {
  const toLeft = Math.abs(up - corner);
  const toUp = Math.abs(left - corner);
  const toCorner = Math.abs(left + up - 2 * corner);
  if (toLeft <= toUp && toLeft <= toCorner) return left;
  return toUp <= toCorner ? up : corner;
}
