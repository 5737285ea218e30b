// Copies the encrypted database file while the till goes on selling. One big copy flushed at its end would make every bill's own
// flush wait, so the file is copied in chunks of 64 KiB, each flushed, with a pause as soon as there is a bill or a tap. While
// the program closes, the copy runs at full speed. New bills go into the write-ahead log: a read transaction begun right after a
// complete checkpoint keeps the database file itself unchanged until the copy ends.

import { closeSync, fdatasyncSync, fstatSync, fsyncSync, openSync, readSync, rmSync, writeSync } from 'node:fs';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { quietly } from '../quietly.ts';
import { schemaVersion } from '../storage/migrations.ts';
import type { BackupAnswer, BackupOptions, BackupStopReason } from './messages.ts';
import { isQuiet, STEP_WAIT_MS, type StopTest, waitForQuiet } from './quietTill.ts';
import { idleForMs, isClosing, readSaleFlag, setMaintenanceBusy } from './saleFlag.ts';
import { passiveCheckpoint, type StepDeps } from './steps.ts';

export const BACKUP_QUIET_MS = 2_000;
export const BACKUP_CHUNK_BYTES = 64 * 1024;
export const BACKUP_SYNC_BYTES = 64 * 1024; // a flush after every chunk
export const BACKUP_GAP_MS = 2;
export const BACKUP_RATE_MB_S = 8; // a nearly full solid-state drive slows down after a burst of a few hundred megabytes
export const BACKUP_RESUME_IDLE_MS = 2_000;
export const BACKUP_MAX_PAUSE_MS = 30_000;
const CLOSING_SYNC_BYTES = 8 * 1024 * 1024; // a year's database has thousands of chunks, and a flush of each takes longer than copying them
const CLOSING_RESUME_IDLE_MS = 500;
const CLOSING_PAUSE_MS = 2_000; // added to the pauses allowed while selling

const CHUNK_MIN_BYTES = 16 * 1024;
const SNAPSHOT_TRIES = 5;
const SNAPSHOT_RETRY_MS = 30;
const PAUSE_BELOW_IDLE_MS = 250;
const PAUSE_POLL_MS = 10;
const SLEEP_MAX_MS = 1_000;
const MIB = 1024 * 1024;

function writeWhole(target: number, chunk: Uint8Array, position: number): void {
  for (let written = 0; written < chunk.length; ) {
    written += writeSync(target, chunk, written, chunk.length - written, position + written);
  }
}

function flush(target: number): void {
  try {
    fdatasyncSync(target);
  } catch {
    fsyncSync(target); // not every file system supports fdatasync
  }
}

/** A read transaction begun right after a complete checkpoint: while it lasts, the database file doesn't change. */
function createSnapshot(driver: StorageDriver) {
  let held = false;
  const dataVersion = () => driver.get<{ data_version: number }>('PRAGMA data_version')?.data_version;

  function release(): void {
    if (!held) return;
    held = false;
    driver.exec('COMMIT');
  }

  /** Null when the snapshot is held, otherwise the reason why it isn't. */
  function take(): 'wal-busy' | 'changed' | null {
    const version = dataVersion();
    if (!passiveCheckpoint(driver).complete) return 'wal-busy';
    driver.exec('BEGIN');
    held = true;
    driver.get('SELECT count(*) AS n FROM sqlite_master'); // the first read begins the snapshot
    if (dataVersion() === version) return null;
    release();
    return 'changed';
  }

  return { take, release };
}

export async function backupStep(
  deps: StepDeps,
  options: BackupOptions & { readonly tmp: string },
  stopped: StopTest,
): Promise<BackupAnswer> {
  const { driver, flag, clock, sleep, walBytes } = deps;
  const { tmp } = options;
  if (typeof tmp !== 'string' || !tmp.endsWith('.tmp')) throw new TypeError('backup: bad target');

  const startedAt = clock.elapsed();
  const deadlineAt = options.deadlineMs && options.deadlineMs > 0 ? startedAt + options.deadlineMs : Number.POSITIVE_INFINITY;
  const startIdleMs = Math.max(deps.quietMs, options.startIdleMs ?? BACKUP_QUIET_MS);
  const chunkBytes = Math.max(CHUNK_MIN_BYTES, options.chunkBytes ?? BACKUP_CHUNK_BYTES);
  const beside = {
    syncBytes: Math.max(chunkBytes, options.syncBytes ?? BACKUP_SYNC_BYTES),
    gapMs: options.gapMs ?? BACKUP_GAP_MS,
    rate: options.rateMBps ?? BACKUP_RATE_MB_S,
    resumeIdleMs: options.resumeIdleMs ?? BACKUP_RESUME_IDLE_MS,
    maxPauseMs: options.maxPauseMs ?? BACKUP_MAX_PAUSE_MS,
  };
  const atTheEnd: typeof beside = {
    syncBytes: CLOSING_SYNC_BYTES,
    gapMs: 0,
    rate: 0,
    resumeIdleMs: Math.min(beside.resumeIdleMs, CLOSING_RESUME_IDLE_MS),
    maxPauseMs: beside.maxPauseMs + CLOSING_PAUSE_MS,
  };
  /** Read again at each step, because the program may begin to close in the middle of the copy. */
  const pace = () => (isClosing(flag) ? atTheEnd : beside);

  let copied = 0;
  let pauses = 0;
  let pausedMs = 0;
  const snapshot = createSnapshot(driver);

  const pastDeadline = () => clock.elapsed() >= deadlineAt;
  const notMade = (reason: BackupStopReason): BackupAnswer => ({
    ran: false,
    ms: clock.elapsed() - startedAt,
    walBytes: walBytes(),
    reason,
    pauses,
    copied,
    ...(reason === 'billing' && { pausedMs }),
  });

  async function freeze(): Promise<BackupStopReason | null> {
    let reason: BackupStopReason | null = null;
    for (let attempt = 0; attempt < SNAPSHOT_TRIES; attempt += 1) {
      if (attempt > 0) await sleep(SNAPSHOT_RETRY_MS);
      if (stopped()) return 'aborted';
      if (readSaleFlag(flag).inFlight > 0) return 'busy';
      reason = snapshot.take();
      if (!reason) break;
    }
    return reason;
  }

  /** Why the copy must end before its next chunk; null when it may go on. */
  async function waitForCashier(): Promise<BackupStopReason | null> {
    for (;;) {
      if (stopped()) return 'aborted';
      if (pastDeadline()) return 'deadline';
      if (pausedMs > pace().maxPauseMs) return 'billing';
      const { inFlight } = readSaleFlag(flag);
      if (inFlight <= 0 && idleForMs(flag, clock.now()) >= Math.min(pace().resumeIdleMs, PAUSE_BELOW_IDLE_MS)) return null;
      pauses += 1;
      const pausedAt = clock.elapsed();
      const paused = () => clock.elapsed() - pausedAt;
      while (!isQuiet(deps, pace().resumeIdleMs) && !stopped() && !pastDeadline() && pausedMs + paused() <= pace().maxPauseMs) {
        await sleep(PAUSE_POLL_MS);
      }
      pausedMs += paused();
    }
  }

  async function copyFile(source: number, target: number): Promise<BackupStopReason | null> {
    const size = fstatSync(source).size;
    const buffer = Buffer.allocUnsafe(chunkBytes);
    const loopStartedAt = clock.elapsed();
    let unflushed = 0;
    while (copied < size) {
      const reason = await waitForCashier();
      if (reason) return reason;
      setMaintenanceBusy(flag, true);
      try {
        const read = readSync(source, buffer, 0, Math.min(chunkBytes, size - copied), copied);
        if (read === 0) return 'short-copy';
        writeWhole(target, buffer.subarray(0, read), copied);
        copied += read;
        unflushed += read;
        if (unflushed >= pace().syncBytes) {
          flush(target);
          unflushed = 0;
        }
      } finally {
        setMaintenanceBusy(flag, false);
      }
      const { rate, gapMs } = pace();
      const leadMs = rate > 0 ? (copied / (rate * MIB)) * 1000 - (clock.elapsed() - loopStartedAt - pausedMs) : 0;
      await sleep(Math.max(gapMs, Math.min(SLEEP_MAX_MS, Math.ceil(leadMs))));
    }
    fsyncSync(target); // durable before it is reported: the file gets its final name right after
    return null;
  }

  // Closing the till counts as a touch, so a copy at the end can't wait for a quiet till.
  const endsWait = () => stopped() || isClosing(flag);
  const waitMs = Math.min(options.waitMs ?? STEP_WAIT_MS, deadlineAt - startedAt);
  const quiet = (await waitForQuiet(deps, endsWait, waitMs, startIdleMs)) || isClosing(flag);
  if (!quiet || stopped()) return notMade(stopped() ? 'aborted' : 'busy');

  quietly(() => rmSync(tmp, { force: true }));
  let source: number | null = null;
  let target: number | null = null;
  let made = false;
  try {
    setMaintenanceBusy(flag, true);
    let reason: BackupStopReason | null;
    try {
      reason = await freeze();
    } finally {
      setMaintenanceBusy(flag, false);
    }
    if (reason) return notMade(reason);
    source = openSync(driver.file, 'r');
    target = openSync(tmp, 'w');
    reason = await copyFile(source, target);
    if (reason) return notMade(reason);
    closeSync(target);
    target = null;
    const userVersion = schemaVersion(driver);
    made = true;
    return {
      ran: true,
      ms: clock.elapsed() - startedAt,
      walBytes: walBytes(),
      bytes: copied,
      userVersion,
      pauses,
      pausedMs,
      how: 'paced-copy',
    };
  } finally {
    // Leftovers that can't be closed or deleted now do no harm: the next copy begins by deleting them.
    for (const file of [source, target]) if (file !== null) quietly(() => closeSync(file));
    snapshot.release();
    if (!made) quietly(() => rmSync(tmp, { force: true }));
  }
}
