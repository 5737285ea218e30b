// The whole state in one file. It is written beside itself and renamed, so a killed sandbox leaves the old state or
// the new one.

import * as fs from 'node:fs';
import { moveFileNow } from '../../src/files/moveFile.ts';
import { isRecord } from '../../src/rules/values.ts';
import { type Cloud, type CloudDump, dumpCloud } from './cloud.ts';
import type { TableDump } from './table.ts';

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

const FORMAT = 3; // one more with each change of the records; an older shop is set aside, not guessed at
const WRITE_EVERY_MS = 1000;
const COMMA = Buffer.from(',');

const isSaved = (value: unknown): value is Saved => isRecord(value) && value.format === FORMAT;

function read(path: string): unknown {
  try {
    return JSON.parse(fs.readFileSync(path, 'utf8'));
  } catch {
    return null;
  }
}

/** Without a path nothing is kept. `whole` completes what is still being written into the cloud. */
export function createSaveFile(path: string | undefined, cloud: Cloud, whole: () => void, log: (line: string) => void): SaveFile {
  // Thousands of records stay as they are between two writes; a changed one has other fields.
  const written = new WeakMap<object, { readonly fields: object; readonly bytes: Buffer }>();
  const bytesOf = (item: { readonly fields: object }) => {
    const known = written.get(item);
    if (known?.fields === item.fields) return known.bytes;
    const bytes = Buffer.from(JSON.stringify(item));
    written.set(item, { fields: item.fields, bytes });
    return bytes;
  };
  const listBytes = (items: readonly { readonly fields: object }[]) =>
    items.flatMap((item, index) => (index === 0 ? [bytesOf(item)] : [COMMA, bytesOf(item)]));
  const tableBytes = ([kind, { items, deleted }]: [string, TableDump<object>], index: number) => [
    Buffer.from(`${index === 0 ? '' : ','}"${kind}":{"deleted":${JSON.stringify(deleted)},"items":[`),
    ...listBytes(items),
    Buffer.from(']}'),
  ];

  let timer: NodeJS.Timeout | null = null;
  let isClosed = false;
  const write = () => {
    timer = null;
    if (path === undefined) return;
    whole();
    const { tables, ...others } = dumpCloud(cloud);
    const head = JSON.stringify({ format: FORMAT, ...others }).slice(0, -1);
    const bytes = [Buffer.from(`${head},"tables":{`), ...Object.entries(tables).flatMap(tableBytes), Buffer.from('}}')];
    fs.writeFileSync(`${path}.tmp`, Buffer.concat(bytes), { mode: 0o600 });
    moveFileNow(fs, `${path}.tmp`, path);
  };
  return Object.freeze({
    load() {
      if (path === undefined || !fs.existsSync(path)) return null;
      const saved = read(path);
      if (isSaved(saved)) return saved;
      moveFileNow(fs, path, `${path}.old`);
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
