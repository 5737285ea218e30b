// The whole state in one file. It is written beside itself and renamed, so a killed sandbox leaves the old state or
// the new one.

import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { type Cloud, type CloudDump, dumpCloud } from './cloud.ts';

export interface SaveFile {
  /** The state of an earlier run, or null. */
  load(): CloudDump | null;
  /** Writes soon, at most once a second. */
  changed(): void;
  /** Writes now what is not written yet. */
  close(): void;
}

const WRITE_EVERY_MS = 1000;

/** Without a path nothing is kept. */
export function createSaveFile(path: string | undefined, cloud: Cloud): SaveFile {
  let timer: NodeJS.Timeout | null = null;
  const write = () => {
    timer = null;
    if (path === undefined) return;
    writeFileSync(`${path}.tmp`, JSON.stringify(dumpCloud(cloud)), { mode: 0o600 });
    renameSync(`${path}.tmp`, path);
  };
  return Object.freeze({
    load: () => (path !== undefined && existsSync(path) ? (JSON.parse(readFileSync(path, 'utf8')) as CloudDump) : null),
    changed() {
      if (path !== undefined) timer ??= setTimeout(write, WRITE_EVERY_MS);
    },
    close() {
      if (timer === null) return;
      clearTimeout(timer);
      write();
    },
  });
}
