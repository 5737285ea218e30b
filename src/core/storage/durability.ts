// A committed bill survives a power cut only when the database has a write-ahead log that is flushed at each commit. An account
// whose database has other settings is not opened.

import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { MEMORY_DB } from './connection.ts';
import { DbNotDurable } from './storageErrors.ts';

export interface Durability {
  /** In lower case; empty when the answer lacks it. */
  readonly journalMode: string;
  /** The number that SQLite reports; -1 when the answer lacks it. */
  readonly synchronous: number;
}

export const SYNCHRONOUS_FULL = 2;

export function durability(driver: Pick<StorageDriver, 'get'>): Durability {
  const journalMode = driver.get<{ journal_mode?: unknown }>('PRAGMA journal_mode')?.journal_mode;
  const synchronous = driver.get<{ synchronous?: unknown }>('PRAGMA synchronous')?.synchronous;
  return {
    journalMode: typeof journalMode === 'string' ? journalMode.toLowerCase() : '',
    synchronous: typeof synchronous === 'number' ? synchronous : -1,
  };
}

export function assertDurable(driver: Pick<StorageDriver, 'get' | 'file'>): Durability {
  const found = durability(driver);
  if (driver.file !== MEMORY_DB && found.journalMode !== 'wal') {
    throw new DbNotDurable(`journal_mode=${found.journalMode || '?'}`);
  }
  if (found.synchronous < SYNCHRONOUS_FULL) throw new DbNotDurable(`synchronous=${found.synchronous}`);
  return found;
}
