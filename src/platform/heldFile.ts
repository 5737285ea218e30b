// Virus scanners and backups read every new file for a moment, and Windows lets nobody else write it meanwhile. So a refused file is
// asked for again; what is refused for longer than they ever take has another reason, and fails.

import { setTimeout } from 'node:timers/promises';

/** As in `src/rules/moveFile.ts`, which this room doesn't know. */
const HELD: ReadonlySet<unknown> = new Set(['EPERM', 'EACCES', 'EBUSY']);
const PAUSES_MS = [10, 20, 40, 80, 150, 300, 400, 500]; // 1.5 s in all

export async function onceFree<T>(act: () => Promise<T>): Promise<T> {
  for (const ms of PAUSES_MS) {
    try {
      return await act();
    } catch (error) {
      if (!(error instanceof Error && 'code' in error && HELD.has(error.code))) throw error;
    }
    await setTimeout(ms);
  }
  return act();
}
