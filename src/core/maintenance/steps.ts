// The three short steps on the maintenance thread's own connection: checkpointing the write-ahead log, deleting a batch of old
// uploaded rows, writing a chunk of a full pull. On this connection a write never waits for a bill: when one holds the write
// lock, the step is skipped.

import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { deleteDoneBatch } from '../db/outbox/outboxStore.ts';
import { noteLoss } from '../quietly.ts';
import type { PullChunkAnswer, PullChunkJob, PullChunkReport } from '../sync/pull/pullChunk.ts';
import type { CheckpointAnswer, CheckpointOptions, CleanupAnswer, CleanupOptions } from './messages.ts';
import { inMaintenance, isQuiet, type QuietTill, STEP_WAIT_MS, type StopTest, waitForQuiet } from './quietTill.ts';
import { readSaleFlag } from './saleFlag.ts';

export interface StepDeps extends QuietTill {
  readonly driver: StorageDriver;
  /** The size of the log file; 0 when there is none. */
  readonly walBytes: () => number;
}

export type WriteChunk = (job: Omit<PullChunkJob, 'quietMs' | 'waitMs'>) => PullChunkReport;

export interface CheckpointRow {
  readonly busy: number;
  /** `log`: frames in the log; `checkpointed`: those already written to the database file. */
  readonly log: number;
  readonly checkpointed: number;
}

const TRUNCATE_MIN_BYTES = 4 * 1024 * 1024; // a smaller log is used again from its beginning
const TRUNCATE_AFTER_PASSIVE_MAX_MS = 30; // after a slower passive part the drive still writes: truncate in the next step
const CLEANUP_ROWS = 200;

export function passiveCheckpoint(driver: StorageDriver): CheckpointRow & { readonly complete: boolean } {
  const row = driver.get<CheckpointRow>('PRAGMA wal_checkpoint(PASSIVE)') ?? { busy: 1, log: 0, checkpointed: 0 };
  return { ...row, complete: row.busy === 0 && row.checkpointed >= row.log };
}

/** Cuts the log file to nothing once all its frames are in the database file; false when a bill is in the way. */
function truncateLog(driver: StorageDriver): boolean {
  try {
    return driver.get<CheckpointRow>('PRAGMA wal_checkpoint(TRUNCATE)')?.busy === 0;
  } catch (error) {
    noteLoss(error, 'SQLITE_BUSY');
    return false; // the passive part has done the work; the next idle step truncates
  }
}

const billInFlight = (till: QuietTill) => readSaleFlag(till.flag).inFlight > 0;

export async function checkpointStep(deps: StepDeps, options: CheckpointOptions, stopped: StopTest): Promise<CheckpointAnswer> {
  const { driver, clock, walBytes } = deps;
  const { idleMs = 0, minBytes = TRUNCATE_MIN_BYTES, passiveMaxMs = TRUNCATE_AFTER_PASSIVE_MAX_MS } = options;
  const asked = options.quietMs !== undefined && options.quietMs >= 0 ? options.quietMs : deps.quietMs;
  const quietMs = Math.min(asked, deps.quietMs);
  const wantsTruncate = options.mode === 'TRUNCATE' && quietMs >= deps.quietMs; // never in a short gap between two bills

  const quiet = await waitForQuiet(deps, stopped, options.waitMs ?? STEP_WAIT_MS, quietMs);
  if (!quiet || billInFlight(deps)) return { ran: false, reason: 'busy', walBytes: walBytes() };

  return inMaintenance(deps, () => {
    const startedAt = clock.elapsed();
    const { busy, log, checkpointed, complete } = passiveCheckpoint(driver);
    const passiveMs = clock.elapsed() - startedAt;
    const quick = passiveMs <= passiveMaxMs;
    const truncated =
      wantsTruncate &&
      complete &&
      quick &&
      walBytes() >= minBytes &&
      isQuiet(deps, Math.max(deps.quietMs, idleMs)) &&
      truncateLog(driver);
    return {
      ran: true,
      ms: clock.elapsed() - startedAt,
      log,
      checkpointed,
      busy,
      complete,
      truncated,
      walBytes: walBytes(),
      passiveMs,
      truncateDeferred: wantsTruncate && complete && !quick,
    };
  });
}

type WriteOutcome<T> =
  { readonly done: true; readonly value: T; readonly ms: number } | { readonly done: false; readonly ms: number };

/** One write transaction; not done when a bill holds the write lock. */
function writeStep<T>(deps: StepDeps, write: () => T): WriteOutcome<T> {
  const startedAt = deps.clock.elapsed();
  return inMaintenance(deps, () => {
    try {
      return { done: true, value: write(), ms: deps.clock.elapsed() - startedAt };
    } catch (error) {
      if (!(error instanceof Error) || !/busy|locked/i.test(error.message)) throw error;
      return { done: false, ms: deps.clock.elapsed() - startedAt };
    }
  });
}

export async function cleanupStep(deps: StepDeps, options: CleanupOptions, stopped: StopTest): Promise<CleanupAnswer> {
  const { cutoffMs, limit = CLEANUP_ROWS, waitMs = STEP_WAIT_MS } = options;
  if (!Number.isFinite(cutoffMs)) throw new TypeError('cleanupBatch: cutoffMs required');
  const quiet = await waitForQuiet(deps, stopped, waitMs, deps.quietMs);
  if (!quiet || billInFlight(deps)) return { ran: false, reason: 'busy', deleted: 0 };
  const outcome = writeStep(deps, () => deleteDoneBatch(deps.driver, cutoffMs, limit));
  return outcome.done
    ? { ran: true, deleted: outcome.value, ms: outcome.ms }
    : { ran: false, reason: 'locked', deleted: 0, ms: outcome.ms };
}

export async function pullChunkStep(
  deps: StepDeps,
  job: PullChunkJob,
  stopped: StopTest,
  writeChunk: WriteChunk,
): Promise<PullChunkAnswer> {
  const { quietMs, waitMs = STEP_WAIT_MS, ...chunk } = job;
  const ownQuietMs = quietMs !== undefined && quietMs >= 0 ? quietMs : deps.quietMs;
  const quiet = await waitForQuiet(deps, stopped, waitMs, ownQuietMs);
  if (!quiet || billInFlight(deps)) return { ran: false, reason: 'busy' };
  const outcome = writeStep(deps, () => writeChunk(chunk));
  return outcome.done ? { ran: true, ms: outcome.ms, ...outcome.value } : { ran: false, reason: 'locked', ms: outcome.ms };
}
