import type { IncomingMessage } from 'node:http';
import { isRecord, type JsonRecord } from '../../src/rules/values.ts';

const MAX_BYTES = 64 * 1024 * 1024; // the till accepts as much from the server

export async function readBytes(request: IncomingMessage): Promise<Buffer<ArrayBuffer> | null> {
  const pieces: Buffer[] = [];
  let size = 0;
  for await (const piece of request) {
    if (!Buffer.isBuffer(piece)) continue;
    size += piece.length;
    if (size > MAX_BYTES) return null;
    pieces.push(piece);
  }
  return Buffer.concat(pieces);
}

/** The JSON record in a body; an empty record when there is no body, null when it isn't a JSON record. */
export function recordOfBytes(bytes: Buffer | null): JsonRecord | null {
  if (bytes === null) return null;
  if (bytes.length === 0) return {};
  try {
    const value: unknown = JSON.parse(bytes.toString('utf8'));
    return isRecord(value) ? value : null;
  } catch {
    return null;
  }
}
