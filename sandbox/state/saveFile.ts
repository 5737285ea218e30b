// Stores the whole state in one file. It is written under another name and then renamed, so that a killed sandbox leaves either
// the old state or the new one.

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
  /** Writes pending changes; nothing is written afterwards. */
  close(): void;
}

interface Saved extends CloudDump {
  readonly format: number;
}

const FORMAT = 3; // increased when the records change; a file of another format is renamed, and a fresh shop is started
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

/** Without a path nothing is stored. `whole` completes the demo shop's past bills, so that none is missing in the file. */
export function createSaveFile(path: string | undefined, cloud: Cloud, whole: () => void, log: (line: string) => void): SaveFile {
  // Most of the thousands of records don't change between two writes, so their bytes are reused. A changed record has a new
  // `fields` object.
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
