// Finds the file behind an address of the program's own scheme, or null. The raw text is checked before anything is decoded: a
// URL parser silently resolves ".." and some escapes, so an address that looks harmless afterwards may have named another folder.

import { isAbsolute, resolve, sep } from 'node:path';
import { APP_ORIGIN } from '../contracts/channels.ts';

const INDEX_FILE = 'index.html';
const DISGUISED = /%(?:2e|2f|5c|00)|\\|^\/\/|[\u0000-\u001f\u007f]/i;
const DECODED = /\\|\u0000|^\/\/|^\/?[a-z]:/i;

function decode(path: string): string | null {
  try {
    return decodeURIComponent(path);
  } catch {
    return null;
  }
}

const isRefused = (segment: string) => segment === '' || segment === '.' || segment === '..' || segment.includes(':');

export function resolveAppPath(address: unknown, folder: string): string | null {
  if (typeof address !== 'string' || !isAbsolute(folder)) return null;
  const lowered = address.toLowerCase();
  if (lowered !== APP_ORIGIN && !lowered.startsWith(`${APP_ORIGIN}/`)) return null;
  const named = address.slice(APP_ORIGIN.length).replace(/[?#].*$/s, '');
  const raw = named === '' || named === '/' ? `/${INDEX_FILE}` : named;
  if (DISGUISED.test(raw)) return null;
  const path = decode(raw);
  if (path === null || DECODED.test(path)) return null;
  const segments = path.split('/').slice(1);
  if (segments.some(isRefused)) return null;
  const root = resolve(folder);
  const file = resolve(root, ...segments);
  return file.startsWith(root.endsWith(sep) ? root : root + sep) ? file : null;
}
