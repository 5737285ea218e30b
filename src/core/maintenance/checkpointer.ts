// By default, SQLite moves the write-ahead log into the database during the commit that exceeds its limit: usually a bill, which
// then waits for thousands of pages. Here a commit never checkpoints. This file asks for all checkpoints, after the writes and
// while no bill is being paid, and at the latest in a short gap between bills once the log has grown by 8 MiB.

import { setImmediate as nextTurn } from 'node:timers/promises';
import { type Clock, systemClock, type TimerHandle, type Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { errorTextOf } from '../errorCode.ts';
import { noteLoss } from '../quietly.ts';
import { durability } from '../storage/durability.ts';
import type { MaintenanceThread } from './maintenanceThread.ts';
import type { CheckpointMode } from './messages.ts';

export interface CheckpointerDeps {
  /** The connection on which bills are saved. */
  readonly driver: Pick<StorageDriver, 'exec' | 'get'>;
  /** Whether the data worker's background writes must wait now. */
  readonly busy?: () => boolean;
  /** Resolves when it is this job's turn among the data worker's background jobs. */
  readonly turn?: () => Promise<unknown>;
  readonly timers?: Timers;
  readonly clock?: Clock;
  readonly log?: Log;
  readonly idleMs?: number;
  readonly thread?: Pick<MaintenanceThread, 'checkpoint' | 'lastWalBytes'> | null;
  readonly walBytes?: () => number;
  readonly capBytes?: number;
  /** Whether now is a gap between two bills. */
  readonly capOk?: () => boolean;
}

export interface Checkpointer {
  /** Call once, right after creation; false when the database has no write-ahead log. */
  init(): boolean;
  /** True when a checkpoint ran. A request made during a run shares that run's result. */
  request(mode?: CheckpointMode): Promise<boolean>;
  /** Call after a background batch; the batch has to wait only while the log grows faster than checkpoints empty it. */
  requestSoft(): Promise<boolean>;
  /** Call after each answered write request; cheap, never blocks. */
  noteWrite(): void;
  /** Call before copying the database file on this connection: no checkpoint starts until `release()`. */
  hold(): void;
  release(): void;
  readonly holding: boolean;
  readonly enabled: boolean;
  readonly capSteps: number;
  readonly count: number;
  start(): void;
  stop(): Promise<void>;
}

const MIB = 1024 * 1024;

export const CHECKPOINT_IDLE_MS = 5_000; // with ordinary selling the log stays at a few hundred kilobytes
export const JOURNAL_SIZE_LIMIT = 64 * MIB;
export const WAL_BACKPRESSURE_BYTES = 4 * MIB;
export const SOFT_BACKPRESSURE_BATCHES = 16; // counted too, because a log that starts over grows without its file getting longer
export const SOFT_MIN_GAP_MS = 1_000; // every checkpoint flushes the disk
export const CHECKPOINT_RETRY_MS = 50;
export const WAL_CAP_BYTES = 8 * MIB;
export const WAL_CAP_QUIET_MS = 100;
export const WAL_CAP_WAIT_MS = 2_000; // the thread's other jobs never wait long for a gap between two bills

type Step = 'normal' | 'cap';

export function createCheckpointer(deps: CheckpointerDeps): Checkpointer {
  const { driver, thread = null, idleMs = CHECKPOINT_IDLE_MS, log = () => {} } = deps;
  const { busy = () => false, capOk = () => false, turn = nextTurn } = deps;
  const { timers = backgroundTimers, clock = systemClock } = deps;
  const { walBytes = () => thread?.lastWalBytes ?? 0 } = deps;
  const capBytes = deps.capBytes !== undefined && deps.capBytes > 0 ? deps.capBytes : WAL_CAP_BYTES;

  let enabled = false;
  let stopped = false;
  let holds = 0;
  let wanted = false;
  let run: Promise<boolean> | null = null;
  let endWait = () => {}; // ends the wait of the current run early, for a stop
  let idleTimer: TimerHandle | null = null;
  let lastAt = 0;
  let baseBytes = 0; // the log's size right after the last checkpoint
  let batches = 0; // background batches since then
  let waitingBatches = 0; // of those, the ones that wait for a checkpoint
  let count = 0;
  let capSteps = 0;

  const grownBytes = () => walBytes() - baseBytes;

  function betweenBills(): boolean {
    try {
      return capOk();
    } catch (error) {
      noteLoss(error);
      return false;
    }
  }

  function possibleStep(): Step | null {
    if (holds > 0) return null;
    if (!busy()) return 'normal';
    // A waiting batch may hold up the uploads, and at a till that sells without a pause it would wait for ever.
    const isDue = waitingBatches > 0 || grownBytes() > capBytes;
    return thread && isDue && betweenBills() ? 'cap' : null;
  }

  const untilStopped = (wait: Promise<unknown>) =>
    new Promise<void>((resolve, reject) => {
      endWait = resolve;
      wait.then(() => resolve(), reject);
    });

  const sleep = (ms: number) => new Promise<void>((resolve) => timers.setTimeout(resolve, ms));

  /** Null when stopped. Checks before it takes a turn, because turns are rare while bills come without a pause. */
  async function nextStep(): Promise<Step | null> {
    while (!stopped) {
      if (possibleStep()) {
        await untilStopped(turn());
        const step = stopped ? null : possibleStep();
        if (step) return step;
      }
      if (!stopped) await untilStopped(sleep(CHECKPOINT_RETRY_MS));
    }
    return null;
  }

  async function checkpointOnThread(client: NonNullable<typeof thread>, step: Step, mode: CheckpointMode): Promise<boolean> {
    const isCap = step === 'cap';
    const answer = await client.checkpoint(
      isCap ? { mode: 'PASSIVE', quietMs: WAL_CAP_QUIET_MS, waitMs: WAL_CAP_WAIT_MS } : { mode },
    );
    if (!answer.ran) return false;
    count += 1;
    if (isCap) capSteps += 1;
    lastAt = clock.elapsed();
    // A cap step resets the counts even when a bill was added meanwhile; otherwise one cap step would follow another.
    if (answer.complete || isCap) {
      baseBytes = answer.walBytes || walBytes();
      batches = 0;
    }
    return true;
  }

  function checkpointHere(): boolean {
    driver.get('PRAGMA wal_checkpoint(PASSIVE)');
    count += 1;
    lastAt = clock.elapsed();
    return true;
  }

  async function runOnce(mode: CheckpointMode): Promise<boolean> {
    const step = await nextStep();
    wanted = false;
    if (!step) return false;
    return thread ? checkpointOnThread(thread, step, mode) : checkpointHere();
  }

  function failed(error: unknown): false {
    log('wal-checkpoint-failed', { message: errorTextOf(error).slice(0, 120) });
    return false;
  }

  function request(mode: CheckpointMode = 'PASSIVE'): Promise<boolean> {
    if (!enabled || stopped) return Promise.resolve(false);
    wanted = true;
    run ??= runOnce(mode)
      .catch(failed)
      .finally(() => {
        run = null;
        if (wanted) request();
      });
    return run;
  }

  function armIdleTimer(): void {
    idleTimer = timers.setTimeout(() => {
      armIdleTimer();
      request('TRUNCATE');
    }, idleMs);
  }

  return Object.freeze({
    init(): boolean {
      try {
        if (durability(driver).journalMode !== 'wal') return false;
        driver.exec('PRAGMA wal_autocheckpoint = 0');
        driver.exec(`PRAGMA journal_size_limit = ${JOURNAL_SIZE_LIMIT}`);
      } catch (error) {
        noteLoss(error);
        return false;
      }
      enabled = true;
      lastAt = clock.elapsed();
      return true;
    },
    request,
    async requestSoft(): Promise<boolean> {
      if (!thread) return request();
      batches += 1;
      if (grownBytes() > WAL_BACKPRESSURE_BYTES || batches > SOFT_BACKPRESSURE_BATCHES) {
        waitingBatches += 1;
        try {
          return await request();
        } finally {
          waitingBatches -= 1;
        }
      }
      if (run || clock.elapsed() - lastAt >= SOFT_MIN_GAP_MS) request();
      return true;
    },
    noteWrite(): void {
      if (!enabled || stopped || run) return;
      if (clock.elapsed() - lastAt >= idleMs || (thread && grownBytes() > capBytes)) request();
    },
    hold(): void {
      holds += 1;
    },
    release(): void {
      holds = Math.max(0, holds - 1);
    },
    get holding() {
      return holds > 0;
    },
    get enabled() {
      return enabled;
    },
    get capSteps() {
      return capSteps;
    },
    get count() {
      return count;
    },
    start(): void {
      stopped = false;
      if (enabled && idleTimer === null) armIdleTimer();
    },
    async stop(): Promise<void> {
      stopped = true;
      if (idleTimer !== null) timers.clearTimeout(idleTimer);
      idleTimer = null;
      endWait();
      await run;
    },
  });
}
