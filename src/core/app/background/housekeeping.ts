// Deletes delivered rows from the outbox: every bill leaves one, and each read of the outbox would grow slower by the day. They
// go a week after their delivery, and only when a full pull has started since: until then the shown stock still counts them.
// Nothing here is urgent, so it runs in small batches while the cashier pauses.

import { setImmediate as nextTurn } from 'node:timers/promises';
import { type Clock, systemClock, type TimerHandle, type Timers } from '../../../contracts/clock.ts';
import type { SyncStateStore } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import type { OutboxStore } from '../../../contracts/outbox.ts';
import { backgroundTimers } from '../../clock/backgroundTimers.ts';
import { PULL_STARTED_KEY } from '../../db/syncStateStore.ts';
import { errorTextOf } from '../../errorCode.ts';
import type { MaintenanceThread } from '../../maintenance/maintenanceThread.ts';

export interface HousekeepingDeps {
  readonly outbox: Pick<OutboxStore, 'deleteDoneOlderThan'>;
  /** Deletes one batch on the maintenance thread; without it all batches run here. */
  readonly deleteBatch?: MaintenanceThread['cleanupBatch'];
  readonly syncState: Pick<SyncStateStore, 'get'>;
  readonly clock?: Clock;
  readonly timers?: Timers;
  /** Whether a bill is being paid. */
  readonly busy?: () => boolean;
  /** Awaited before each batch. */
  readonly pause?: () => Promise<unknown>;
  readonly checkpoint: () => Promise<unknown>;
  readonly log?: Log;
  readonly keepMs?: number;
  readonly everyMs?: number;
  readonly batch?: number;
}

export interface CleanUp {
  readonly deleted: number;
  readonly batches: number;
}

export interface Housekeeping {
  /** Starts a run, or returns the one in progress; never fails. `cutoffMs` replaces the usual cutoff. */
  cleanDone(options?: { readonly cutoffMs?: number }): Promise<CleanUp>;
  /** Starts a run when one is due. */
  maybeRun(): Promise<CleanUp> | undefined;
  /** Rows delivered before this time may be deleted; null = none may. */
  cutoffNow(): number | null;
  start(): void;
  stop(): Promise<void>;
  readonly running: boolean;
}

const KEEP_DONE_MS = 7 * 24 * 60 * 60_000;
const CLEANUP_EVERY_MS = 60 * 60_000;
const CLEANUP_BATCH = 500;
const CLEANUP_MIN_ROWS = 50;
const CLEANUP_TARGET_MS = 25; // a bill waits for the write lock no longer than that
const THREAD_FIRST_ROWS = 50; // small, since a cashier who comes back may have to wait for the first batch
const THREAD_RETRY_MS = 250;
const BUSY_RECHECK_MS = 25;
const FIRST_RUN_MS = 60_000; // not while the start of the program still reads

interface Batch {
  readonly deleted: number;
  readonly ms: number;
}

export function createHousekeeping(deps: HousekeepingDeps): Housekeeping {
  const { outbox, deleteBatch, syncState, clock = systemClock, timers = backgroundTimers, log = () => {} } = deps;
  const { busy = () => false, pause = nextTurn, checkpoint } = deps;
  const { keepMs = KEEP_DONE_MS, everyMs = CLEANUP_EVERY_MS, batch = CLEANUP_BATCH } = deps;

  let run: Promise<CleanUp> | null = null;
  let lastEndAt = Number.NEGATIVE_INFINITY;
  let stopped = false;
  let interval: TimerHandle | null = null;
  let first: TimerHandle | null = null;

  const sleep = (ms: number) => new Promise<void>((resolve) => timers.setTimeout(resolve, ms));

  function cutoffNow(): number | null {
    const byAge = clock.now() - keepMs;
    const pullStartedAt = Number(syncState.get(PULL_STARTED_KEY) || Number.NaN);
    return Number.isFinite(pullStartedAt) ? Math.min(byAge, pullStartedAt) : null;
  }

  async function quietTurn(): Promise<void> {
    await pause();
    while (!stopped && busy()) await sleep(BUSY_RECHECK_MS);
  }

  function deleteHere(cutoffMs: number, limit: number): Batch {
    const startedAt = clock.elapsed();
    const deleted = outbox.deleteDoneOlderThan(cutoffMs, { limit });
    return { deleted, ms: clock.elapsed() - startedAt };
  }

  /** A slow disk makes the next transaction smaller, never longer. */
  function nextSize(size: number, ms: number): number {
    if (ms > CLEANUP_TARGET_MS) return Math.max(Math.min(CLEANUP_MIN_ROWS, batch), Math.floor(size / 2));
    return ms < CLEANUP_TARGET_MS / 3 ? Math.min(batch, size * 2) : size;
  }

  async function deleteAll(cutoffMs: number, done: { deleted: number; batches: number }): Promise<void> {
    let thread = deleteBatch;
    let size = thread ? Math.min(batch, THREAD_FIRST_ROWS) : batch;
    for (;;) {
      await quietTurn();
      if (stopped) return;
      const answer = thread ? await thread({ cutoffMs, limit: size }) : { ran: true as const, ...deleteHere(cutoffMs, size) };
      if (thread && stopped) return;
      if (!answer.ran) {
        const isMoment = answer.reason === 'busy' || answer.reason === 'locked';
        if (isMoment) await sleep(THREAD_RETRY_MS);
        else thread = undefined;
        continue;
      }
      const asked = size;
      size = nextSize(asked, answer.ms);
      done.deleted += answer.deleted;
      done.batches += 1;
      if (answer.deleted > 0) await checkpoint();
      if (answer.deleted < asked) return;
    }
  }

  async function clean(given: number | undefined): Promise<CleanUp> {
    const done = { deleted: 0, batches: 0 };
    try {
      const cutoffMs = given !== undefined && Number.isFinite(given) ? given : cutoffNow();
      if (cutoffMs !== null) await deleteAll(cutoffMs, done);
      if (done.deleted > 0) log('outbox-cleanup', { ...done });
    } catch (error) {
      log('outbox-cleanup-failed', { message: errorTextOf(error) });
    }
    return done;
  }

  function cleanDone({ cutoffMs }: { readonly cutoffMs?: number } = {}): Promise<CleanUp> {
    run ??= Promise.resolve(cutoffMs)
      .then(clean)
      .finally(() => {
        lastEndAt = clock.elapsed();
        run = null;
      });
    return run;
  }

  function maybeRun(): Promise<CleanUp> | undefined {
    return stopped || run || clock.elapsed() - lastEndAt < everyMs ? undefined : cleanDone();
  }

  function armInterval(): void {
    interval = timers.setTimeout(() => {
      armInterval();
      maybeRun();
    }, everyMs);
  }

  return Object.freeze({
    cleanDone,
    maybeRun,
    cutoffNow,
    start() {
      stopped = false;
      if (interval !== null) return;
      armInterval();
      first = timers.setTimeout(maybeRun, FIRST_RUN_MS);
    },
    async stop() {
      stopped = true;
      for (const timer of [interval, first]) if (timer !== null) timers.clearTimeout(timer);
      interval = null;
      first = null;
      await run;
    },
    get running() {
      return run !== null;
    },
  } satisfies Housekeeping);
}
