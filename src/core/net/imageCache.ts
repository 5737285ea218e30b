// Keeps product photos and the shop's logo on this computer, so that screens and printed receipts have them offline. Each picture
// is one file, named by a hash of its address; the file's time is that of its last use. Pictures are requested without token or
// access pair.

import { createHash } from 'node:crypto';
import type * as nodeFs from 'node:fs';
import { join } from 'node:path';
import type { Log } from '../../contracts/log.ts';
import { moveFile } from '../../files/moveFile.ts';
import { lost, noteLoss } from '../quietly.ts';
import type { HttpClient, HttpResult } from './httpClient.ts';
import { checkUrl } from './originGuard.ts';

export interface ImageCacheDeps {
  readonly dataDir: string;
  readonly fs: Pick<typeof nodeFs, 'promises'>;
  /** The allowed origins, read anew at each call. */
  readonly origins: () => readonly string[];
  readonly isOnline: () => boolean;
  readonly request: HttpClient;
  readonly now?: () => number;
  readonly maxTotalBytes?: number;
  readonly log?: Log;
}

export interface CachedImage {
  readonly bytes: Uint8Array;
  /** Epoch ms when the picture was downloaded just now; null when it was in the cache already. */
  readonly cachedAt: number | null;
}

export interface ImageCache {
  readonly dir: string;
  /** Null = no picture; the screen shows its own fallback. */
  get(image: { readonly url: string }): Promise<CachedImage | null>;
  prune(): Promise<void>;
}

export const IMAGE_CACHE_DIR = 'img-cache';
export const IMAGE_MAX_BYTES = 5 * 1024 * 1024;
export const IMAGE_CACHE_MAX_TOTAL = 200 * 1024 * 1024;
export const IMAGE_FETCH_TIMEOUT_MS = 10_000;
const URL_MAX = 2_048;
/** A clean-up deletes pictures down to this share of the limit, so that not every new picture starts another. */
const PRUNE_TO = 0.9;

export function imageKeyOf(url: string): string {
  return createHash('sha256').update(url).digest('hex');
}

/** The address in its normal form, so that capitals in a host's name make no second file; null when it may not be served. */
export function allowedImageUrl(url: unknown, origins: readonly string[]): string | null {
  if (typeof url !== 'string' || url.length > URL_MAX) return null;
  return checkUrl(url, { allowedOrigins: origins }).allowed ? new URL(url).href : null;
}

export function createImageCache(deps: ImageCacheDeps): ImageCache {
  const { origins, now = Date.now, maxTotalBytes = IMAGE_CACHE_MAX_TOTAL } = deps;
  const files = deps.fs.promises;
  const dir = join(deps.dataDir, IMAGE_CACHE_DIR);
  const underWay = new Map<string, Promise<CachedImage | null>>();
  let pruning = false;

  async function get(image: { readonly url: string }): Promise<CachedImage | null> {
    const url = allowedImageUrl(image?.url, origins());
    if (url === null) return null;
    const key = imageKeyOf(url);
    const running = underWay.get(key);
    if (running) return running;
    const fetching = find(url, key).finally(() => underWay.delete(key));
    underWay.set(key, fetching);
    return fetching;
  }

  async function find(url: string, key: string): Promise<CachedImage | null> {
    const file = join(dir, key);
    const stored = await files.readFile(file).catch(lost(null, 'ENOENT'));
    if (stored) {
      const used = now() / 1000;
      files.utimes(file, used, used).catch(noteLoss);
      return { bytes: stored, cachedAt: null };
    }
    if (!deps.isOnline()) return null;
    const result = await deps.request({
      url,
      headers: { Accept: 'image/*' },
      profile: { allowedOrigins: origins() },
      connectTimeoutMs: IMAGE_FETCH_TIMEOUT_MS,
      totalTimeoutMs: IMAGE_FETCH_TIMEOUT_MS,
      maxBodyBytes: IMAGE_MAX_BYTES,
      binary: true,
    });
    const bytes = imageBytesOf(result);
    if (!bytes) {
      const seen = result.networkError === undefined ? { status: result.httpStatus, networkError: null } : null;
      deps.log?.('image-cache-miss', seen ?? { status: null, networkError: result.networkError });
      return null;
    }
    await store(file, bytes);
    return { bytes, cachedAt: now() };
  }

  /** Moves the finished file into place, so that nobody reads half a picture. One that can't be stored is shown all the same. */
  async function store(file: string, bytes: Uint8Array): Promise<void> {
    const unfinished = `${file}.${process.pid}.tmp`;
    try {
      await files.mkdir(dir, { recursive: true });
      await files.writeFile(unfinished, bytes);
      await moveFile(files, unfinished, file);
      void prune();
    } catch (error) {
      noteLoss(error);
    }
  }

  async function prune(): Promise<void> {
    if (pruning) return;
    pruning = true;
    try {
      const oldestFirst = (await storedImages()).sort((a, b) => a.usedAt - b.usedAt);
      let total = oldestFirst.reduce((sum, { size }) => sum + size, 0);
      if (total <= maxTotalBytes) return;
      for (const { file, size } of oldestFirst) {
        if (total <= maxTotalBytes * PRUNE_TO) return;
        await files.unlink(file).catch(noteLoss);
        total -= size;
      }
    } finally {
      pruning = false;
    }
  }

  async function storedImages(): Promise<{ file: string; size: number; usedAt: number }[]> {
    const names = await files.readdir(dir).catch(lost([], 'ENOENT'));
    const images: { file: string; size: number; usedAt: number }[] = [];
    for (const name of names.filter((candidate) => /^[0-9a-f]{64}$/.test(candidate))) {
      const file = join(dir, name);
      const stat = await files.stat(file).catch(lost(null, 'ENOENT'));
      if (stat) images.push({ file, size: stat.size, usedAt: stat.mtimeMs });
    }
    return images;
  }

  return Object.freeze({ dir, get, prune });
}

function imageBytesOf(result: HttpResult): Uint8Array | null {
  if (result.networkError !== undefined || result.httpStatus !== 200) return null;
  const isImage = String(result.headers['content-type'] ?? '')
    .toLowerCase()
    .startsWith('image/');
  const size = result.bodyBytes?.length ?? 0;
  return isImage && size > 0 && size <= IMAGE_MAX_BYTES ? (result.bodyBytes ?? null) : null;
}
