// Writes the few small settings files of the main process. A reader finds the old text or the new one, never a part.

import * as fs from 'node:fs';
import { dirname } from 'node:path';
import { moveFileNow } from '../files/moveFile.ts';

export function writeSmallFile(file: string, text: string): void {
  fs.mkdirSync(dirname(file), { recursive: true });
  fs.writeFileSync(`${file}.tmp`, text, { flush: true });
  moveFileNow(fs, `${file}.tmp`, file);
}
