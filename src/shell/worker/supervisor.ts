// Replaces a data worker that has died, because memory ran out or the database's own code crashed. Nothing is lost then, since
// every bill was committed before its answer. The main process asks here for the current worker; a dead one is replaced after a
// short wait, and one that keeps dying is given up and reported once.

import { type Clock, systemClock, type TimerHandle, type Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import { backgroundTimers } from '../../core/clock/backgroundTimers.ts';
import { errorTextOf } from '../../core/errorCode.ts';
import { quietLog, quietly } from '../../core/quietly.ts';
import type { RpcClient } from '../../core/rpc.ts';

/** The part of a thread that the supervisor uses. */
export interface WorkerThread {
  once(event: 'exit', listener: (code: number) => void): unknown;
  on(event: 'error', listener: (error: unknown) => void): unknown;
  terminate(): unknown;
}

export interface WorkerHandle {
  readonly worker: WorkerThread;
  readonly rpc: Pick<RpcClient, 'call' | 'close'>;
}

export interface WorkerSupervisorDeps<Handle extends WorkerHandle> {
  /** Gives the worker once it is ready. */
  readonly start: () => Promise<Handle>;
  readonly onRestarting?: (restart: { readonly attempt: number; readonly code: number | 'start-failed' }) => void;
  readonly onRestarted?: (handle: Handle, attempt: number) => void;
  readonly onGaveUp?: (end: { readonly restarts: number }) => void;
  readonly log?: Log;
  readonly timers?: Timers;
  readonly elapsed?: Clock['elapsed'];
}

export interface WorkerSupervisor<Handle extends WorkerHandle> {
  /** Starts the first worker; a failed start is not repeated. */
  boot(): Promise<Handle>;
  /** Null while a restart is under way, and for good after giving up. */
  readonly current: Handle | null;
  readonly restarting: boolean;
  /** Successful restarts so far. */
  readonly restarts: number;
  /** Stops all restarts; the caller ends the running worker. */
  stop(): void;
}

const RESTART_BACKOFF_MS = Object.freeze([500, 2_000, 5_000, 15_000] as const); // the last one repeats
const MAX_RESTARTS = 5;
// Only deaths within this time count, so a worker that dies now and then is restarted every time.
const RESTART_WINDOW_MS = 10 * 60_000;

const MESSAGE_MAX = 160;

const messageOf = (error: unknown) => errorTextOf(error).slice(0, MESSAGE_MAX);

export function createWorkerSupervisor<Handle extends WorkerHandle>(
  deps: WorkerSupervisorDeps<Handle>,
): WorkerSupervisor<Handle> {
  const { start, onRestarting, onRestarted, onGaveUp, timers = backgroundTimers, elapsed = systemClock.elapsed } = deps;
  const log = quietLog(deps.log);
  let current: Handle | null = null;
  let stopped = false;
  let restarting = false;
  let timer: TimerHandle | null = null;
  let deaths: number[] = []; // inside the window
  let restarts = 0;

  function take(handle: Handle): void {
    current = handle;
    handle.worker.on('error', (error) => log('worker-error', { message: messageOf(error) })); // its exit follows
    handle.worker.once('exit', (code) => {
      if (current !== handle) return;
      current = null;
      handle.rpc.close(); // calls that are waiting for an answer fail at once
      if (stopped) return;
      log('worker-exit', { code });
      scheduleRestart(code);
    });
  }

  function scheduleRestart(code: number | 'start-failed'): void {
    if (stopped || restarting) return;
    const at = elapsed();
    deaths = [...deaths.filter((death) => at - death < RESTART_WINDOW_MS), at];
    const attempt = deaths.length;
    if (attempt > MAX_RESTARTS) {
      const end = { restarts: attempt - 1 };
      log('worker-gave-up', end);
      quietly(() => onGaveUp?.(end));
      return;
    }
    restarting = true;
    quietly(() => onRestarting?.({ attempt, code }));
    const wait = RESTART_BACKOFF_MS[attempt - 1] ?? RESTART_BACKOFF_MS[3];
    timer = timers.setTimeout(() => {
      timer = null;
      restart(attempt);
    }, wait);
  }

  async function restart(attempt: number): Promise<void> {
    let handle: Handle;
    try {
      handle = await start();
    } catch (error) {
      restarting = false;
      log('worker-restart-failed', { attempt, message: messageOf(error) });
      scheduleRestart('start-failed');
      return;
    }
    restarting = false;
    if (stopped) {
      handle.rpc.close();
      handle.worker.terminate();
      return;
    }
    take(handle);
    restarts += 1;
    log('worker-restarted', { attempt });
    quietly(() => onRestarted?.(handle, attempt));
  }

  return Object.freeze({
    async boot() {
      const handle = await start();
      take(handle);
      return handle;
    },
    get current() {
      return current;
    },
    get restarting() {
      return restarting;
    },
    get restarts() {
      return restarts;
    },
    stop() {
      stopped = true;
      if (timer === null) return;
      timers.clearTimeout(timer);
      timer = null;
      restarting = false;
    },
  } satisfies WorkerSupervisor<Handle>);
}
