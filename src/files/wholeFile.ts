// Writes a file to a place that the user has chosen. An older file with that name stays until the new one is complete: writing
// into it would destroy it if the USB stick is full or pulled out.

import type { promises } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { onceFree } from './heldFile.ts';
import { moveFile } from './moveFile.ts';

export type WritesWhole = Pick<typeof promises, 'open' | 'rename' | 'rm' | 'writeFile'>;

/** Resolves when the file is on the disk, and not only in the system's memory. */
export async function writeWhole(
  fs: WritesWhole,
  target: string,
  content: string | Uint8Array | AsyncIterable<Uint8Array>,
): Promise<void> {
  const beside = join(dirname(target), `.${basename(target)}.part`);
  try {
    await fs.writeFile(beside, content, { flush: true });
    await moveFile(fs, beside, target);
  } catch (error) {
    await fs.rm(beside, { force: true }).catch(() => undefined); // can't be deleted when the stick was pulled out
    throw error;
  }
  const file = await onceFree(() => fs.open(target, 'r+'));
  await file.sync().finally(() => file.close()); // flushes the new name, too
}
