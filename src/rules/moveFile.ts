// Windows moves no file that another program reads, and virus scanners and backups read every new one for a moment. So a refused
// move is tried again; what is refused for longer than they ever take has another reason, and fails.

import { isRecord } from './values.ts';

export interface MovesNow {
  renameSync(from: string, to: string): void;
}

export interface Moves {
  rename(from: string, to: string): Promise<void>;
}

/** As in `src/platform/heldFile.ts`, which knows no rules. */
const HELD: ReadonlySet<unknown> = new Set(['EPERM', 'EACCES', 'EBUSY']);
const PAUSES_MS = [10, 20, 40, 80, 150, 300, 400, 500]; // 1.5 s in all: most readers are gone after the first few

const isHeld = (error: unknown) => isRecord(error) && HELD.has(error.code);

/** Holds the thread while it waits. */
export function moveFileNow(fs: MovesNow, from: string, to: string, pause: (ms: number) => void = holdThread): void {
  for (const ms of PAUSES_MS) {
    try {
      fs.renameSync(from, to);
      return;
    } catch (error) {
      if (!isHeld(error)) throw error;
    }
    pause(ms);
  }
  fs.renameSync(from, to);
}

export async function moveFile(
  fs: Moves,
  from: string,
  to: string,
  pause: (ms: number) => Promise<unknown> = sleep,
): Promise<void> {
  for (const ms of PAUSES_MS) {
    try {
      await fs.rename(from, to);
      return;
    } catch (error) {
      if (!isHeld(error)) throw error;
    }
    await pause(ms);
  }
  await fs.rename(from, to);
}

const holdThread = (ms: number) => void Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ms);
const sleep = (ms: number) => new Promise((done) => setTimeout(done, ms));
