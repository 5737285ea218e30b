// The built pages, read from the disk for each request: they are few and small, and the system keeps them in its memory.

import { readFile } from 'node:fs/promises';
import { extname, join, normalize } from 'node:path';
import type { SchemeHandler } from '../platform/index.ts';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
};

const POLICY =
  "default-src 'none'; script-src 'self'; style-src 'self'; img-src 'self' data:; font-src 'self'; connect-src 'self'; base-uri 'none'; form-action 'none'";

export function createPageFiles(folder: string): SchemeHandler {
  return async ({ url }) => {
    // Leading ".." are dropped from a rooted path, so nothing outside the folder can be named.
    const path = normalize(decodeURIComponent(new URL(url).pathname));
    const type = TYPES[extname(path)];
    const body = type ? await readFile(join(folder, path)).catch(() => null) : null;
    return type && body ? answer(200, type, body) : answer(404, 'text/plain', Buffer.from('Not found'));
  };
}

const answer = (status: number, type: string, body: Uint8Array) => ({
  status,
  headers: { 'content-type': type, 'content-security-policy': POLICY },
  body,
});
