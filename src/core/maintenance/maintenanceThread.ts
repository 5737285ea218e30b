// The data worker's side of the maintenance thread. Checkpoints, clean-ups, chunks of a full pull and backup copies block a
// thread for as long as the disk needs, which can be seconds. So they run on their own thread with a second connection, and the
// data worker only posts a message. A crashed thread is not started again: the log grows, but no bill is lost.

import { Worker } from 'node:worker_threads';
import type { TimerHandle, Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { MaintenanceSpec } from '../../contracts/storageDriver.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { errorCodeOf, errorTextOf } from '../errorCode.ts';
import { lost, noteLoss } from '../quietly.ts';
import type { PullChunkAnswer, PullChunkJob } from '../sync/pull/pullChunk.ts';
import type {
  BackupAnswer,
  BackupOptions,
  CheckpointAnswer,
  CheckpointOptions,
  CleanupAnswer,
  CleanupOptions,
  OperationName,
  Operations,
  ThreadAnswer,
  ThreadStart,
} from './messages.ts';
import { type SaleFlag, setClosing, setMaintenanceBusy } from './saleFlag.ts';

export interface MaintenanceThread {
  /** Never rejects; nor do `cleanupBatch` and `pullChunk`. */
  checkpoint(options?: CheckpointOptions): Promise<CheckpointAnswer>;
  cleanupBatch(options: CleanupOptions): Promise<CleanupAnswer>;
  pullChunk(job: PullChunkJob): Promise<PullChunkAnswer>;
  /** Copies the database file to `tmp`; rejects when a file can't be read or written. */
  backup(tmp: string, options?: BackupOptions): Promise<BackupAnswer>;
  walInfo(): Promise<{ readonly walBytes: number }>;
  /** From now on copies run at full speed, because the program is closing and nobody sells any more. */
  hurry(): void;
  /** Stops a running copy before its next chunk, without waiting for it. */
  abort(): void;
  close(): Promise<void>;
  /** Number of checkpoints, clean-ups and pull chunks that haven't been answered yet. */
  readonly stepsInFlight: number;
  readonly copyInFlight: boolean;
  readonly started: boolean;
  readonly lastWalBytes: number;
}

/** The part of a worker thread that this file uses. */
export interface ThreadHandle {
  on(event: 'message', listener: (answer: ThreadAnswer) => void): unknown;
  on(event: 'error', listener: (error: unknown) => void): unknown;
  on(event: 'exit', listener: () => void): unknown;
  postMessage(message: unknown): void;
  ref(): void;
  unref(): void;
  terminate(): Promise<unknown>;
}

export interface MaintenanceThreadDeps {
  readonly spec: MaintenanceSpec;
  readonly flag: SaleFlag;
  readonly log?: Log;
  readonly quietMs?: number;
  readonly journalLimitBytes?: number;
  readonly warnBytes?: number;
  /** A checkpoint step that took longer is logged. */
  readonly slowMs?: number;
  readonly timers?: Timers;
  readonly startThread?: (start: ThreadStart) => ThreadHandle;
}

export const JOURNAL_LIMIT_BYTES = 64 * 1024 * 1024; // a log that starts over from its beginning is cut to this size
export const WAL_WARN_BYTES = 128 * 1024 * 1024;
export const MAINT_QUIET_MS = 250;
export const IDLE_TRUNCATE_MS = 30_000; // the log is cut only after this long without a bill or tap

const SLOW_CHECKPOINT_MS = 100;
const CLOSE_WAIT_MS = 5_000;

interface Waiting {
  readonly resolve: (result: unknown) => void;
  readonly reject: (error: Error) => void;
}

interface Running {
  readonly handle: ThreadHandle;
  readonly waiting: Map<number, Waiting>;
}

const coded = (message: string, code: string, cause?: unknown) => Object.assign(new Error(message, { cause }), { code });

function startWorker(start: ThreadStart): ThreadHandle {
  return new Worker(new URL('./maintenanceEntry.ts', import.meta.url), { name: 'zelmar-maintenance', workerData: start });
}

export function createMaintenanceThread(deps: MaintenanceThreadDeps): MaintenanceThread {
  const { spec, flag, log = () => {}, warnBytes = WAL_WARN_BYTES, slowMs = SLOW_CHECKPOINT_MS } = deps;
  const { timers = backgroundTimers, startThread = startWorker } = deps;
  if (!spec?.file || !spec.kind || !flag) throw new TypeError('createMaintenanceThread: spec and flag are required');

  let running: Running | null = null;
  let crash: Error | null = null; // set for good by the first crash
  let closing: Promise<void> | null = null; // set for good by the first `close`
  let lastId = 0;
  let stepsInFlight = 0;
  let copiesInFlight = 0;
  let warned = false;
  let lastWalBytes = 0;

  function drop(thread: Running, reason: Error): void {
    if (running === thread) running = null;
    setMaintenanceBusy(flag, false); // if it died within a step, uploads would wait for the end of that step until the next start
    for (const call of thread.waiting.values()) call.reject(reason);
    thread.waiting.clear();
  }

  function begin(): Running {
    const handle = startThread({
      file: spec.file,
      kind: spec.kind,
      keyHex: spec.kind === 'encrypted' ? spec.keyHex : '',
      flag,
      quietMs: deps.quietMs ?? MAINT_QUIET_MS,
      journalLimitBytes: deps.journalLimitBytes ?? JOURNAL_LIMIT_BYTES,
    });
    const thread: Running = { handle, waiting: new Map() };
    handle.unref();
    handle.on('message', (answer) => {
      if ('line' in answer) return log(...answer.line);
      const call = thread.waiting.get(answer.id);
      if (!call) return;
      thread.waiting.delete(answer.id);
      if (answer.ok) call.resolve(answer.result);
      else call.reject(coded(answer.error || 'maintenance failed', answer.code || 'ERROR'));
    });
    handle.on('error', (error) => {
      log('maintenance-thread-error', { message: errorTextOf(error).slice(0, 160) });
      crash = coded('maintenance thread failed', 'MAINT_FAILED', error);
      drop(thread, crash);
    });
    handle.on('exit', () => drop(thread, coded('maintenance thread exited', 'CLOSED')));
    return thread;
  }

  async function send<Name extends OperationName>(
    { handle, waiting }: Running,
    op: Name,
    args: Operations[Name]['args'],
  ): Promise<Operations[Name]['result']> {
    lastId += 1;
    const id = lastId;
    handle.ref(); // the program doesn't end while a call waits
    try {
      return await new Promise<Operations[Name]['result']>((resolve, reject) => {
        waiting.set(id, { resolve: (result) => resolve(result as Operations[Name]['result']), reject });
        handle.postMessage({ id, op, args });
      });
    } finally {
      waiting.delete(id);
      if (waiting.size === 0) handle.unref();
    }
  }

  async function call<Name extends OperationName>(op: Name, args: Operations[Name]['args']) {
    if (closing) throw coded('maintenance thread closed', 'CLOSED');
    if (crash) throw crash;
    running ??= begin();
    return send(running, op, args);
  }

  async function step<T>(work: Promise<T>, onFailure: (error: unknown) => T): Promise<T> {
    stepsInFlight += 1;
    try {
      return await work;
    } catch (error) {
      return onFailure(error);
    } finally {
      stepsInFlight -= 1;
    }
  }

  function noteWalBytes(walBytes = 0): void {
    lastWalBytes = walBytes;
    if (walBytes > warnBytes && !warned) {
      warned = true;
      log('wal-large', { walBytes });
    } else if (walBytes <= warnBytes / 2) {
      warned = false;
    }
  }

  async function checkpointOnThread(options: CheckpointOptions): Promise<CheckpointAnswer> {
    const { mode = 'PASSIVE', idleMs = IDLE_TRUNCATE_MS, waitMs, passiveMaxMs, quietMs } = options;
    const answer = await call('checkpoint', {
      mode,
      idleMs,
      waitMs,
      ...(passiveMaxMs !== undefined && { passiveMaxMs }),
      ...(Number.isFinite(quietMs) && { quietMs }),
    });
    noteWalBytes(answer.walBytes);
    if (answer.ran && answer.ms > slowMs) {
      log('slow-checkpoint', { ms: Math.round(answer.ms), frames: answer.log, walBytes: answer.walBytes });
    }
    return answer;
  }

  async function closeThread(thread: Running): Promise<void> {
    let timer: TimerHandle;
    const late = new Promise<void>((resolve) => {
      timer = timers.setTimeout(resolve, CLOSE_WAIT_MS);
    });
    await Promise.race([send(thread, 'close', {}).catch(lost(undefined, 'CLOSED')), late]);
    timers.clearTimeout(timer);
    await thread.handle.terminate().catch(noteLoss);
    running = null;
  }

  return Object.freeze({
    checkpoint: (options: CheckpointOptions = {}) =>
      step<CheckpointAnswer>(checkpointOnThread(options), (error) => {
        log('wal-checkpoint-failed', { message: errorTextOf(error).slice(0, 120) });
        return { ran: false, reason: 'error' };
      }),
    cleanupBatch: ({ cutoffMs, limit, waitMs }: CleanupOptions) =>
      step<CleanupAnswer>(call('cleanupBatch', { cutoffMs, limit, waitMs }), (error) => {
        log('outbox-cleanup-thread-failed', { message: errorTextOf(error).slice(0, 120) });
        return { ran: false, reason: 'error', deleted: 0 };
      }),
    pullChunk: (job: PullChunkJob) =>
      step<PullChunkAnswer>(call('pullChunk', job), (error) => ({
        ran: false,
        reason: errorCodeOf(error) === 'CLOSED' ? 'closed' : 'error',
        message: errorTextOf(error).slice(0, 160),
      })),
    async backup(tmp: string, options: BackupOptions = {}) {
      copiesInFlight += 1;
      try {
        const answer = await call('backup', { ...options, tmp });
        noteWalBytes(answer.walBytes);
        return answer;
      } finally {
        copiesInFlight -= 1;
      }
    },
    async walInfo() {
      const answer = await call('walInfo', {});
      noteWalBytes(answer.walBytes);
      return answer;
    },
    hurry: () => setClosing(flag),
    abort(): void {
      if (closing) return;
      running?.handle.postMessage({ id: 0, op: 'abort', args: {} });
    },
    close(): Promise<void> {
      closing ??= running ? closeThread(running) : Promise.resolve();
      return closing;
    },
    get stepsInFlight() {
      return stepsInFlight;
    },
    get copyInFlight() {
      return copiesInFlight > 0;
    },
    get started() {
      return running !== null;
    },
    get lastWalBytes() {
      return lastWalBytes;
    },
  });
}
