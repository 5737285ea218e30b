// The whole state in one file. It is written beside itself and renamed, so a killed sandbox leaves the old state or
// the new one.

import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { isRecord } from '../../src/core/routes/rules/values.ts';
import { type Cloud, type CloudDump, dumpCloud } from './cloud.ts';

export interface SaveFile {
  /** The state of an earlier run, or null. */
  load(): CloudDump | null;
  /** Writes soon, at most once a second. */
  changed(): void;
  /** Writes what is not written yet, and nothing more after it. */
  close(): void;
}

interface Saved extends CloudDump {
  readonly format: number;
}

const FORMAT = 1; // one more with each change of the records; an older shop is set aside, not guessed at
const WRITE_EVERY_MS = 1000;

const isSaved = (value: unknown): value is Saved => isRecord(value) && value.format === FORMAT;

function read(path: string): unknown {
  try {
    return JSON.parse(readFileSync(path, 'utf8'));
  } catch {
    return null;
  }
}

/** Without a path nothing is kept. */
export function createSaveFile(path: string | undefined, cloud: Cloud, log: (line: string) => void): SaveFile {
  let timer: NodeJS.Timeout | null = null;
  let isClosed = false;
  const write = () => {
    timer = null;
    if (path === undefined) return;
    const saved: Saved = { format: FORMAT, ...dumpCloud(cloud) };
    writeFileSync(`${path}.tmp`, JSON.stringify(saved), { mode: 0o600 });
    renameSync(`${path}.tmp`, path);
  };
  return Object.freeze({
    load() {
      if (path === undefined || !existsSync(path)) return null;
      const saved = read(path);
      if (isSaved(saved)) return saved;
      renameSync(path, `${path}.old`);
      log(`the shop in ${path} is from another version: set aside as ${path}.old, starting a fresh one`);
      return null;
    },
    changed() {
      if (path !== undefined && !isClosed) timer ??= setTimeout(write, WRITE_EVERY_MS);
    },
    close() {
      isClosed = true;
      if (timer === null) return;
      clearTimeout(timer);
      write();
    },
  });
}
