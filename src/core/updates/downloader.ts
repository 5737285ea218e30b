// Downloads an installer in small pieces while the cashier is idle, so that a bill waits for one piece at most. The pieces are
// kept through lost connections and restarts. The file gets its name only when it matches the signed manifest, and the manifest
// is written beside it last.

import type * as nodeFs from 'node:fs';
import { join } from 'node:path';
import type { Clock } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import { moveFile } from '../../files/moveFile.ts';
import { errorCodeOf } from '../errorCode.ts';
import { lost, noteLoss, quietly } from '../quietly.ts';
import { isDiskFullError } from '../storage/diskMonitor.ts';
import type { FetchRange, RangeAnswer } from './httpRange.ts';
import { RELEASE_FILE, type ReadFs, SIGNATURE_FILE, verifyFile } from './releaseFiles.ts';
import type { ReleaseManifest } from './releaseManifest.ts';

export type DownloadFs = ReadFs & {
  readonly promises: Pick<typeof nodeFs.promises, 'access' | 'appendFile' | 'mkdir' | 'rename' | 'rm' | 'writeFile'>;
};

/** The manifest exactly as it was fetched. */
export interface SignedManifest {
  readonly bytes: Uint8Array;
  readonly sig: string;
}

export interface DownloadProgress {
  readonly done: number;
  readonly size: number;
}

export type DownloadResult =
  | { readonly ok: true; readonly dir: string }
  /** `reason`: stopped, offline, network, disk, bad-file or http-<status>. */
  | { readonly ok: false; readonly reason: string; readonly done: number };

export interface DownloaderDeps {
  readonly fs: DownloadFs;
  /** Holds a folder for each version. */
  readonly dir: string;
  readonly fetchRange: FetchRange;
  readonly isOnline: () => boolean;
  readonly isPaused: () => boolean;
  readonly sleep: (ms: number) => Promise<unknown>;
  readonly clock: Pick<Clock, 'elapsed'>;
  readonly chunkBytes?: number;
  readonly bytesPerSec?: number;
  readonly log: Log;
}

export interface Downloader {
  /** The version's folder when it is complete and its installer whole. */
  readyDir(manifest: ReleaseManifest): Promise<string | null>;
  download(
    manifest: ReleaseManifest,
    signed: SignedManifest,
    url: string,
    onProgress: (progress: DownloadProgress) => void,
  ): Promise<DownloadResult>;
  /** Ends every download, also later ones. */
  stop(): void;
}

export const DOWNLOAD_CHUNK_BYTES = 256 * 1024;
export const DOWNLOAD_BYTES_PER_SEC = 1024 * 1024; // the shop's line carries bills and card payments too
export const DOWNLOAD_PAUSE_POLL_MS = 250;
const LEAST_BYTES = 16 * 1024;
const CODE_MAX = 40; // characters

export function createDownloader(deps: DownloaderDeps): Downloader {
  const { fs, dir, fetchRange, isOnline, isPaused, sleep, clock, log } = deps;
  const chunkBytes = Math.max(LEAST_BYTES, deps.chunkBytes ?? DOWNLOAD_CHUNK_BYTES);
  const bytesPerSec = Math.max(LEAST_BYTES, deps.bytesPerSec ?? DOWNLOAD_BYTES_PER_SEC);
  let stopped = false;

  const sizeOf = (file: string) => fs.promises.stat(file).then((stats) => stats.size, lost(0, 'ENOENT'));

  async function readyDir(manifest: ReleaseManifest): Promise<string | null> {
    const folder = join(dir, manifest.version);
    const installer = join(folder, manifest.file);
    try {
      for (const file of [installer, join(folder, RELEASE_FILE), join(folder, SIGNATURE_FILE)]) await fs.promises.access(file);
    } catch (error) {
      noteLoss(error, 'ENOENT');
      return null;
    }
    return (await verifyFile(fs, installer, manifest)).ok ? folder : null;
  }

  /** Null = go on; a reason ends the download. */
  async function waitForTurn(): Promise<string | null> {
    while (!stopped && isPaused()) await sleep(DOWNLOAD_PAUSE_POLL_MS);
    if (stopped) return 'stopped';
    return isOnline() ? null : 'offline';
  }

  /** Adds the missing pieces to the file; null when it has its full size. */
  async function fetchRest(
    part: string,
    size: number,
    url: string,
    onProgress: (progress: DownloadProgress) => void,
  ): Promise<string | null> {
    const allowedOrigin = URL.parse(url)?.origin ?? '';
    let done = await sizeOf(part);
    while (done < size) {
      const reason = await waitForTurn();
      if (reason !== null) return reason;

      const startedAt = clock.elapsed();
      const end = Math.min(size, done + chunkBytes) - 1;
      const length = end - done + 1;
      let answer: RangeAnswer;
      try {
        answer = await fetchRange({ url, allowedOrigin, start: done, end, maxBytes: length });
      } catch (error) {
        log('update.download', { result: 'network', code: errorCodeOf(error)?.slice(0, CODE_MAX) ?? null });
        return 'network';
      }
      const { status, bytes } = answer;
      // A small file in one answer, from a server without range requests.
      const isWhole = status === 200 && done === 0 && bytes.length === size;
      if (!isWhole && !(status === 206 && bytes.length === length)) {
        log('update.download', { result: 'http', status });
        return `http-${status}`;
      }
      await fs.promises.appendFile(part, bytes);
      done += bytes.length;
      quietly(() => onProgress({ done, size }));
      const restMs = (length / bytesPerSec) * 1000 - (clock.elapsed() - startedAt);
      if (done < size && restMs > 0) await sleep(restMs);
    }
    return null;
  }

  async function complete(
    folder: string,
    part: string,
    { file }: ReleaseManifest,
    { bytes, sig }: SignedManifest,
  ): Promise<void> {
    const [release, signature] = [join(folder, RELEASE_FILE), join(folder, SIGNATURE_FILE)];
    await moveFile(fs.promises, part, join(folder, file));
    await fs.promises.writeFile(`${signature}.tmp`, sig);
    await fs.promises.writeFile(`${release}.tmp`, bytes);
    await moveFile(fs.promises, `${signature}.tmp`, signature);
    await moveFile(fs.promises, `${release}.tmp`, release);
  }

  return Object.freeze({
    readyDir,
    async download(manifest, signed, url, onProgress) {
      const { version, file, size } = manifest;
      const readyFolder = await readyDir(manifest);
      if (readyFolder !== null) return { ok: true, dir: readyFolder };

      const folder = join(dir, version);
      const part = join(folder, `${file}.part`);
      const failed = async (reason: string): Promise<DownloadResult> => ({ ok: false, reason, done: await sizeOf(part) });
      try {
        await fs.promises.mkdir(folder, { recursive: true });
        // When a version is published again, its old manifest must not stand beside the new installer.
        await fs.promises.rm(join(folder, RELEASE_FILE), { force: true });
        if ((await sizeOf(part)) > size) await fs.promises.rm(part, { force: true });
        const reason = await fetchRest(part, size, url, onProgress);
        if (reason !== null) return await failed(reason);
        if (!(await verifyFile(fs, part, manifest)).ok) {
          await fs.promises.rm(part, { force: true });
          log('update.download', { result: 'bad-file', version });
          return { ok: false, reason: 'bad-file', done: 0 };
        }
        await complete(folder, part, manifest, signed);
      } catch (error) {
        // On a full disk, the last free space is left to the bills.
        if (isDiskFullError(error)) await fs.promises.rm(part, { force: true }).catch(noteLoss);
        log('update.download', { result: 'disk', code: errorCodeOf(error) });
        return failed('disk');
      }
      log('update.download', { result: 'ready', version });
      return { ok: true, dir: folder };
    },
    stop() {
      stopped = true;
    },
  } satisfies Downloader);
}
