// The current log file and its older ones. A flush that crosses the size cap fills the current file, moves every file one
// place on and goes on in a new one, so that the log as a whole never outgrows its share of the disk. The same steps serve
// the background flush and the last, synchronous one at quit.

import * as nodeFs from 'node:fs';
import { join } from 'node:path';
import { moveFile, moveFileNow } from '../../files/moveFile.ts';

export type LogFileSystem = Pick<
  typeof nodeFs,
  'appendFileSync' | 'statSync' | 'renameSync' | 'rmSync' | 'mkdirSync' | 'existsSync'
> & {
  readonly promises: Pick<typeof nodeFs.promises, 'appendFile' | 'stat' | 'rename' | 'rm' | 'mkdir'>;
};

export interface LogFilesDeps {
  readonly dir: string;
  readonly name: string;
  readonly fs?: LogFileSystem;
  readonly maxBytes: number;
  /** The current file included. */
  readonly count: number;
}

export interface LogFiles {
  /** The current file. */
  readonly file: string;
  /** Bytes of the current file; -1 before the first write. */
  size(): number;
  makeFolder(): Promise<void>;
  write(lines: readonly string[]): Promise<void>;
  makeFolderNow(): void;
  writeNow(lines: readonly string[]): void;
}

/** One disk operation that can run synchronously or asynchronously. */
interface DiskCall {
  now(): void;
  later(): Promise<unknown>;
}

type Steps = Generator<DiskCall, void, void>;

const UNKNOWN_SIZE = -1;

export function createLogFiles({ dir, name, fs = nodeFs, maxBytes, count }: LogFilesDeps): LogFiles {
  const file = join(dir, name);
  let size = UNKNOWN_SIZE;

  /** The current file is number 0. */
  const numbered = (number: number) => (number === 0 ? file : `${file}.${number}`);

  const append = (text: string): DiskCall => ({
    now: () => fs.appendFileSync(file, text),
    later: () => fs.promises.appendFile(file, text),
  });
  const move = (from: string, to: string): DiskCall => ({
    now: () => moveFileNow(fs, from, to),
    later: () => moveFile(fs.promises, from, to),
  });
  const remove = (path: string): DiskCall => ({
    now: () => fs.rmSync(path, { force: true }),
    later: () => fs.promises.rm(path, { force: true }),
  });
  const readSize: DiskCall = {
    now() {
      size = fs.existsSync(file) ? fs.statSync(file).size : 0;
    },
    async later() {
      size = fs.existsSync(file) ? (await fs.promises.stat(file)).size : 0;
    },
  };

  function* rotate(): Steps {
    const oldest = count - 1;
    for (let number = oldest; number >= 1; number -= 1) {
      const from = numbered(number - 1);
      if (!fs.existsSync(from)) continue;
      const to = numbered(number);
      if (number === oldest && fs.existsSync(to)) yield remove(to);
      yield move(from, to);
    }
    size = 0;
  }

  function* writing(lines: readonly string[]): Steps {
    if (size === UNKNOWN_SIZE) yield readSize;
    for (let next = 0; next < lines.length; ) {
      const first = next;
      let bytes = 0;
      for (let line = lines[next]; line !== undefined; line = lines[next]) {
        const length = Buffer.byteLength(line);
        const hasFile = size + bytes > 0; // an empty file takes any line, even one longer than the cap
        if (hasFile && size + bytes + length > maxBytes) break;
        bytes += length;
        next += 1;
      }
      if (next > first) {
        yield append(lines.slice(first, next).join(''));
        size += bytes;
      }
      if (next < lines.length) yield* rotate();
    }
  }

  return Object.freeze({
    file,
    size: () => size,
    async makeFolder() {
      await fs.promises.mkdir(dir, { recursive: true });
    },
    async write(lines) {
      for (const call of writing(lines)) await call.later();
    },
    makeFolderNow() {
      fs.mkdirSync(dir, { recursive: true });
    },
    writeNow(lines) {
      for (const call of writing(lines)) call.now();
    },
  } satisfies LogFiles);
}
