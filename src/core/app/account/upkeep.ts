// Maintains the account's database file: checkpoints of its log, the clean-up of delivered rows, backups, and a watch on the free
// disk space. All of it runs while nobody is at the till.

import type * as nodeFs from 'node:fs';
import { dirname } from 'node:path';
import type { BackupFs } from '../../maintenance/backups/backupFiles.ts';
import { type BackupScheduler, createBackupScheduler } from '../../maintenance/backups/backupScheduler.ts';
import { type BackupService, createBackupService } from '../../maintenance/backups/backupService.ts';
import { type Checkpointer, createCheckpointer } from '../../maintenance/checkpointer.ts';
import { quietly } from '../../quietly.ts';
import { MEMORY_DB } from '../../storage/connection.ts';
import { createDiskMonitor, type DiskMonitor, type FolderStatistics, freeBytesOf } from '../../storage/diskMonitor.ts';
import { createHousekeeping, type Housekeeping } from '../background/housekeeping.ts';
import type { AccountBase } from './accountBase.ts';
import { CoreEvent, type EmitCoreEvent } from './coreEvents.ts';

export type CoreFs = BackupFs & Pick<typeof nodeFs, 'statSync'> & { readonly promises: FolderStatistics };

export interface UpkeepDeps {
  readonly base: AccountBase;
  /** Without it there are neither backups nor a watch on the disk. */
  readonly fs?: CoreFs;
  readonly emit: EmitCoreEvent;
  readonly isStopped: () => boolean;
}

export interface Upkeep {
  readonly checkpointer: Checkpointer;
  readonly housekeeping: Housekeeping;
  /** Null for a database in memory; so are the next two. */
  readonly backup: BackupService | null;
  readonly backupScheduler: BackupScheduler | null;
  readonly disk: DiskMonitor | null;
}

const HOUSEKEEPING_RECHECK_MS = 50;

export function createUpkeep({ base, fs, emit, isStopped }: UpkeepDeps): Upkeep {
  const { driver, repos, clock, timers, log, maintenance, activity, turn } = base;
  const file = driver.file && driver.file !== MEMORY_DB ? driver.file : null;

  const checkpointer = createCheckpointer({
    driver,
    timers,
    clock,
    log,
    busy: activity.gateClosed,
    turn,
    thread: maintenance,
    capOk: activity.starveOk,
    ...(maintenance && file && fs && { walBytes: () => quietly(() => fs.statSync(`${file}-wal`).size, 'ENOENT') ?? 0 }),
  });
  checkpointer.init(); // from here on, no bill has to run a checkpoint

  /** Waits for the open gate before joining its queue: the few turns in the gaps between bills are for uploads and downloads. */
  async function pause(): Promise<void> {
    while (!isStopped() && !activity.backgroundGate.isOpen()) await base.sleep(HOUSEKEEPING_RECHECK_MS);
    await turn();
  }

  const housekeeping = createHousekeeping({
    outbox: repos.outbox,
    syncState: repos.syncState,
    clock,
    timers,
    busy: activity.saleBusy,
    log,
    pause,
    checkpoint: checkpointer.requestSoft,
    deleteBatch: maintenance?.cleanupBatch,
  });

  if (!file || !fs) return Object.freeze({ checkpointer, housekeeping, backup: null, backupScheduler: null, disk: null });

  const freeBytes = (dir: string) => freeBytesOf(dir, fs.promises);
  const backup = createBackupService({
    driver,
    file,
    fs,
    now: clock.now,
    freeBytes,
    busy: activity.saleBusy,
    log,
    checkpointer,
    thread: maintenance,
    idleFor: activity.idleFor,
    isDamaged: base.isDamaged,
  });
  return Object.freeze({
    checkpointer,
    housekeeping,
    backup,
    backupScheduler: createBackupScheduler(backup, timers),
    disk: createDiskMonitor({
      dir: dirname(file),
      freeBytes,
      onChange: (status) => emit(CoreEvent.Disk, status),
      timers,
    }),
  });
}
