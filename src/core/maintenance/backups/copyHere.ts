// A copy made on the data worker's own connection, for a database that has no maintenance thread. Nothing may move pages from
// the write-ahead log into the file while it is copied: checkpoints are held, and commits don't make their own.

import { setTimeout as sleepFor } from 'node:timers/promises';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import type { Checkpointer } from '../checkpointer.ts';
import { passiveCheckpoint } from '../steps.ts';
import type { BackupFs } from './backupFiles.ts';

export interface CopyHereDeps {
  readonly driver: StorageDriver;
  readonly file: string;
  readonly fs: BackupFs;
  readonly busy?: () => boolean;
  readonly checkpointer?: Pick<Checkpointer, 'hold' | 'release'>;
}

export const WAL_AUTOCHECKPOINT_PAGES = 1000; // restored when the previous setting can't be read

const BILL_POLL_MS = 25;
const BILL_POLLS_MAX = 200; // 5 s: then the copy starts even beside a bill

async function flushFile(fs: BackupFs, file: string): Promise<void> {
  const handle = await fs.promises.open(file, 'r+');
  try {
    await handle.sync();
  } finally {
    await handle.close();
  }
}

/** Returns the number of bytes copied. */
export async function copyHere({ driver, file, fs, busy, checkpointer }: CopyHereDeps, tmp: string): Promise<number> {
  const setAutocheckpoint = (pages: number) => driver.exec(`PRAGMA wal_autocheckpoint = ${pages}`);
  let before: number | null = null;
  checkpointer?.hold();
  try {
    for (let poll = 0; poll < BILL_POLLS_MAX && busy?.(); poll += 1) await sleepFor(BILL_POLL_MS);
    if (!passiveCheckpoint(driver).complete) throw new Error('the database is busy, the backup runs at the next check');
    const pages = driver.get<{ wal_autocheckpoint?: number }>('PRAGMA wal_autocheckpoint')?.wal_autocheckpoint ?? -1;
    before = pages < 0 ? WAL_AUTOCHECKPOINT_PAGES : pages;
    setAutocheckpoint(0);
    const expected = (await fs.promises.stat(file)).size;
    await fs.promises.copyFile(file, tmp);
    const copied = (await fs.promises.stat(tmp)).size;
    if (copied !== expected) throw new Error(`incomplete copy (${copied} of ${expected} bytes)`);
    await flushFile(fs, tmp);
    return copied;
  } finally {
    if (before !== null) setAutocheckpoint(before);
    checkpointer?.release();
  }
}
