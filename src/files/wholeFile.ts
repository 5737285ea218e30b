// A file where somebody wants it. What stood there under its name stays until the new one is whole: on a stick that is full or pulled out,
// writing into it would cost him the old file, too.

import type { promises } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { onceFree } from './heldFile.ts';
import { moveFile } from './moveFile.ts';

export type WritesWhole = Pick<typeof promises, 'open' | 'rename' | 'rm' | 'writeFile'>;

/** Settles when it lies on the disk, and not merely in the system's memory. */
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
    await fs.rm(beside, { force: true }).catch(() => undefined); // gone with its stick
    throw error;
  }
  const file = await onceFree(() => fs.open(target, 'r+'));
  await file.sync().finally(() => file.close()); // its new name, too
}
