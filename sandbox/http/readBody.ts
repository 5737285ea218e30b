import type { IncomingMessage } from 'node:http';
import { isRecord, type JsonRecord } from '../../src/rules/values.ts';

const MAX_BYTES = 64 * 1024 * 1024; // as much as the till takes from the server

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

/** The JSON record of a body: an empty one for no body, null for anything that is none. */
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
