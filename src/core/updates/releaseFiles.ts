// Checks an installer against its manifest: in the data worker after the download, and again in the main process right before the
// installer is started. The file is read in pieces, so that the worker can answer the till while it hashes a large one.

import { createHash } from 'node:crypto';
import type * as nodeFs from 'node:fs';
import { join } from 'node:path';
import { noteLoss } from '../quietly.ts';
import { type ManifestFault, type ReleaseManifest, type ReleaseRule, verifyManifest } from './releaseManifest.ts';

export type ReadFs = Pick<typeof nodeFs, 'createReadStream'> & {
  readonly promises: Pick<typeof nodeFs.promises, 'stat' | 'readFile'>;
};

export interface FileDigest {
  readonly size: number;
  /** As base64. */
  readonly sha512: string;
}

export type FileFault = 'size-mismatch' | 'hash-mismatch' | 'unreadable';
export type FileCheck = { readonly ok: true } | { readonly ok: false; readonly reason: FileFault };

export type ReleaseCheck =
  | { readonly ok: true; readonly manifest: ReleaseManifest /** The installer's path. */; readonly file: string }
  | { readonly ok: false; readonly reason: 'missing' | ManifestFault | FileFault };

/** A version's folder is complete when these two stand beside its installer. */
export const RELEASE_FILE = 'release.json';
export const SIGNATURE_FILE = 'release.json.sig';

const READ_BYTES = 256 * 1024;

export async function hashFile(fs: Pick<ReadFs, 'createReadStream'>, file: string): Promise<FileDigest> {
  const hash = createHash('sha512');
  let size = 0;
  for await (const piece of fs.createReadStream(file, { highWaterMark: READ_BYTES })) {
    hash.update(piece);
    size += piece.length;
  }
  return { size, sha512: hash.digest('base64') };
}

export async function verifyFile(fs: ReadFs, file: string, { size, sha512 }: FileDigest): Promise<FileCheck> {
  try {
    if ((await fs.promises.stat(file)).size !== size) return refuse('size-mismatch');
    const found = await hashFile(fs, file);
    if (found.size !== size) return refuse('size-mismatch');
    return found.sha512 === sha512 ? { ok: true } : refuse('hash-mismatch');
  } catch (error) {
    noteLoss(error, 'ENOENT');
    return refuse('unreadable');
  }
}

export async function verifyReleaseDir(fs: ReadFs, dir: string, rule: ReleaseRule): Promise<ReleaseCheck> {
  let checked: ReturnType<typeof verifyManifest>;
  try {
    const [bytes, signature] = await Promise.all([
      fs.promises.readFile(join(dir, RELEASE_FILE)),
      fs.promises.readFile(join(dir, SIGNATURE_FILE), 'utf8'),
    ]);
    checked = verifyManifest(bytes, signature, rule);
  } catch (error) {
    noteLoss(error, 'ENOENT');
    return refuse('missing');
  }
  if (!checked.ok) return checked;
  const { manifest } = checked;
  const file = join(dir, manifest.file);
  const installer = await verifyFile(fs, file, manifest);
  return installer.ok ? { ok: true, manifest, file } : installer;
}

function refuse<Reason extends string>(reason: Reason): { readonly ok: false; readonly reason: Reason } {
  return { ok: false, reason };
}
