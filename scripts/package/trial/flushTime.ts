// Measures how much longer an installation takes because every file is forced onto the disk before the old version is deleted. In
// the trial, Wine's own drive is in memory, so the time is measured on the disk of this checkout.

import { closeSync, cpSync, fsyncSync, openSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';

export function flushTime(program: string, copy: string): { readonly files: number; readonly ms: number } {
  rmSync(copy, { recursive: true, force: true });
  cpSync(program, copy, { recursive: true });
  const files = readdirSync(copy, { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile());
  const began = performance.now();
  for (const { parentPath, name } of files) {
    const file = openSync(join(parentPath, name), 'r+');
    fsyncSync(file);
    closeSync(file);
  }
  const ms = Math.round(performance.now() - began);
  rmSync(copy, { recursive: true });
  return { files: files.length, ms };
}
