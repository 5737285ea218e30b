// Stores a few texts in one small file: what this computer knows about newer versions, which belongs to no account's database.
// Nothing waits for a write, and a failed one is no error, since the next one writes everything again.

import type * as nodeFs from 'node:fs';
import { moveFile } from '../../files/moveFile.ts';
import { parseRecord } from '../../rules/values.ts';
import { noteLoss } from '../quietly.ts';

export interface TextStore {
  get(key: string): string | null;
  set(key: string, value: string): void;
}

export interface JsonFileStore extends TextStore {
  whenWritten(): Promise<void>;
}

export type StoreFs = Pick<typeof nodeFs, 'readFileSync'> & {
  readonly promises: Pick<typeof nodeFs.promises, 'writeFile' | 'rename'>;
};

export function createJsonFileStore(fs: StoreFs, file: string): JsonFileStore {
  const values = new Map(
    Object.entries(read()).flatMap(([key, value]) => (typeof value === 'string' ? [[key, value] as const] : [])),
  );
  let written = Promise.resolve();

  function read(): Record<string, unknown> {
    try {
      return parseRecord(fs.readFileSync(file, 'utf8'));
    } catch (error) {
      noteLoss(error, 'ENOENT');
      return {};
    }
  }

  async function write(json: string): Promise<void> {
    try {
      await fs.promises.writeFile(`${file}.tmp`, json);
      await moveFile(fs.promises, `${file}.tmp`, file);
    } catch (error) {
      noteLoss(error); // the next set writes again
    }
  }

  return Object.freeze({
    get: (key: string) => values.get(key) ?? null,
    set(key: string, value: string) {
      values.set(key, value);
      const json = JSON.stringify(Object.fromEntries(values));
      written = written.then(() => write(json));
    },
    whenWritten: () => written,
  } satisfies JsonFileStore);
}
