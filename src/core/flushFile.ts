// A renamed file can be empty after a power cut unless its bytes were forced onto the disk first.

import type * as nodeFs from 'node:fs';

export function flushFile(fs: Pick<typeof nodeFs, 'openSync' | 'fsyncSync' | 'closeSync'>, file: string): void {
  const handle = fs.openSync(file, 'r+');
  try {
    fs.fsyncSync(handle);
  } finally {
    fs.closeSync(handle);
  }
}
