// The two URL schemes from which pages load. "app" serves the program's own files and nothing else. "app-img" serves pictures of
// the web from the data worker's cache, so that photos and the logo are there offline too. The type of a picture is read from its
// bytes, not taken from its server.

import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { extname } from 'node:path';
import { APP_ORIGIN } from '../contracts/channels.ts';
import { APP_IMG_PREFIX, MAX_IMAGE_URL } from '../core/net/appImageAddress.ts';
import { IMAGE_MAX_BYTES } from '../core/net/imageCache.ts';
import { faceFileOf } from '../core/printing/faces.ts';
import type { RpcClient } from '../core/rpc.ts';
import type { SchemeHandler } from '../platform/index.ts';
import { isRecord } from '../rules/values.ts';
import { resolveAppPath } from './appPath.ts';
import { MainRpc } from './checks/pageMessages.ts';
import { plainUrl } from './guards/addressKinds.ts';
import { resolvePagePath } from './syncProblems/problemsWindow.ts';

export interface AppSchemeDeps {
  readonly pagesDir: string;
  readonly syncProblemsDir: string;
  /** The policy that every file is served with. */
  readonly policy: string;
}

export interface ImageSchemeDeps {
  readonly origins: readonly string[];
  /** Calls the data worker, which stores the pictures. */
  readonly call: RpcClient['call'];
}

type Answer = Awaited<ReturnType<SchemeHandler>>;

const MIME: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.wasm': 'application/wasm',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
};

/** With these headers, a picture can neither run a script nor be read as another type, and no page keeps a copy. */
const IMAGE_RESPONSE_HEADERS = Object.freeze({
  'x-content-type-options': 'nosniff',
  'content-security-policy': "default-src 'none'; style-src 'unsafe-inline'; sandbox",
  'cache-control': 'no-store',
});

const TOKEN_LENGTH = Math.ceil((MAX_IMAGE_URL * 4) / 3) + 4; // base64 of the longest address
const SVG_LOOK_BYTES = 512;
const IMAGE_WAIT_MS = 20_000; // the worker fetches a picture at most once, within 10 s

const notFound = (headers: Record<string, string> = {}): Answer => ({
  status: 404,
  headers: { 'content-type': 'text/plain', ...headers },
  body: Buffer.from('Not found'),
});

export function mimeOf(file: string): string {
  const extension = extname(file).toLowerCase();
  return (Object.hasOwn(MIME, extension) && MIME[extension]) || 'application/octet-stream';
}

/** The file of a font that the program contains in one of its packages; null for any other address. */
function resolveFace(url: string): string | null {
  const file = url.startsWith(APP_ORIGIN) ? faceFileOf(url.slice(APP_ORIGIN.length)) : null;
  return file === null ? null : createRequire(import.meta.url).resolve(file);
}

export function createAppScheme({ pagesDir, syncProblemsDir, policy }: AppSchemeDeps): SchemeHandler {
  return async ({ url }) => {
    const face = resolveFace(url);
    const file = face ?? resolvePagePath(url, syncProblemsDir) ?? resolveAppPath(url, pagesDir);
    const body = file === null ? null : await readFile(file).catch(() => null);
    if (file === null || !body) return notFound();
    const headers = {
      'content-type': mimeOf(file),
      'content-security-policy': policy,
      'x-content-type-options': 'nosniff',
      // Fonts are kept, so that the next receipt has them at once.
      'cache-control': face ? 'max-age=86400, immutable' : 'no-store',
    };
    return { status: 200, headers, body };
  };
}

/** The web address behind a picture's local one; null for an address that the program didn't make, or of a foreign origin. */
export function remoteOfAppImg(address: string, origins: readonly string[]): string | null {
  if (!address.toLowerCase().startsWith(APP_IMG_PREFIX)) return null;
  const token = address.slice(APP_IMG_PREFIX.length).split(/[?#/]/, 1)[0] ?? '';
  if (token.length > TOKEN_LENGTH || !/^[A-Za-z0-9_-]+$/.test(token)) return null;
  const remote = Buffer.from(token, 'base64url').toString();
  const url = plainUrl(remote);
  if (!url || !/^https?:$/.test(url.protocol) || url.href !== remote) return null;
  return origins.some((origin) => URL.parse(origin)?.origin === url.origin) ? remote : null;
}

export function imageTypeOf(bytes: Uint8Array | null | undefined): string | null {
  if (!bytes || bytes.length < 4 || bytes.length > IMAGE_MAX_BYTES) return null;
  const head = Buffer.from(bytes.buffer, bytes.byteOffset, Math.min(bytes.length, SVG_LOOK_BYTES));
  const begins = (signature: string, at = 0) => head.subarray(at, at + signature.length / 2).toString('hex') === signature;
  if (begins('89504e47')) return 'image/png';
  if (begins('ffd8ff')) return 'image/jpeg';
  if (begins('47494638')) return 'image/gif';
  if (begins('52494646') && begins('57454250', 8)) return 'image/webp';
  if (begins('424d')) return 'image/bmp';
  if (begins('00000100')) return 'image/x-icon';
  const text = head.toString().trimStart().toLowerCase(); // trimStart also removes a byte-order mark
  return text.startsWith('<svg') || (text.startsWith('<?xml') && text.includes('<svg')) ? 'image/svg+xml' : null;
}

export function createImageScheme({ origins, call }: ImageSchemeDeps): SchemeHandler {
  async function bytesOf(url: string): Promise<Uint8Array | null> {
    const answer = await call(MainRpc.ImageGet, { url }, { timeoutMs: IMAGE_WAIT_MS }).catch(() => null);
    return isRecord(answer) && answer.bytes instanceof Uint8Array ? answer.bytes : null;
  }

  return async ({ url }) => {
    const remote = remoteOfAppImg(url, origins);
    const body = remote === null ? null : await bytesOf(remote);
    const type = imageTypeOf(body);
    if (!body || type === null) return notFound(IMAGE_RESPONSE_HEADERS);
    return { status: 200, headers: { 'content-type': type, ...IMAGE_RESPONSE_HEADERS }, body };
  };
}
