// The main process's only connection to the data worker. Workers can die and are replaced, but the link stays. A call made in
// between waits for the next worker; a call that was running fails at once. No bill is lost either way, since each was committed
// before its answer.

import { AUTO_UPDATE_EVENT } from '../../contracts/autoUpdate.ts';
import type { Clock, Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import { type RpcClient, RpcErrorCode, RpcEvent, RpcType, WorkerCallError } from '../../core/rpc.ts';
import { DATA_PROBLEM_EVENT, SessionEvent } from '../../core/session/sessionProtocol.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import type { AppDialogs } from '../appDialogs.ts';
import { waitForIdle } from '../waitForIdle.ts';
import { type AccountStorage, createAccountStorage } from './accountStorage.ts';
import { createStatusRelay, type StatusRelay } from './statusRelay.ts';
import { createWorkerSupervisor, type WorkerHandle } from './supervisor.ts';

/** The worker's events on which other parts of the main process act. The link waits for none of them. */
export interface WorkerNews {
  updateStatus(status: unknown): void;
  autoUpdateStatus(status: unknown): void;
  accountLocked(event: JsonRecord): void;
  disk(event: JsonRecord): void;
  notice(event: JsonRecord): void;
  clock(isWrong: boolean): void;
}

export interface WorkerLinkDeps {
  /** Gives a worker once it is ready; its events go to `onWorkerEvent`. */
  readonly startWorker: (onWorkerEvent: (type: string, payload: unknown) => void) => Promise<WorkerHandle>;
  readonly toAppWindow: (status: JsonRecord) => void;
  readonly toProblemsWindow: (status: JsonRecord) => void;
  readonly news: WorkerNews;
  readonly dialogs: Pick<AppDialogs, 'box'>;
  readonly log: Log;
  readonly clock: Clock;
  readonly timers: Timers;
}

export interface WorkerLink {
  /** Fails with the worker's code; "WORKER_CLOSED" when the worker died during the call or none is left. */
  readonly call: RpcClient['call'];
  readonly status: StatusRelay;
  readonly storage: AccountStorage;
  /** Starts the first worker with its account and loads the pages' storage. A failure goes to the caller; nothing is repeated. */
  start(): Promise<void>;
  /** Called before the program shuts the worker down. */
  stopRestarts(): void;
  /** Closes the database. When no worker is left, one more starts to store what the pages have written since. Always settles. */
  shutDown(): Promise<void>;
  close(): void;
}

const WORKER_RESTART_WAIT_MS = 30_000; // long enough for two failed starts in a row
const SHUTDOWN_WAIT_MS = 3_000;
const LAST_START_MS = 20_000;
const LAST_WRITE_MS = 5_000;
const PROBLEM_TEXT_LENGTH = 400; // characters

export function createWorkerLink(deps: WorkerLinkDeps): WorkerLink {
  const { toAppWindow, toProblemsWindow, news, dialogs, log, clock, timers } = deps;
  const status = createStatusRelay({ toAppWindow, toProblemsWindow, now: clock.now });
  // Set while a worker is expected: the first one, or the replacement of one that died.
  let restartWait: PromiseWithResolvers<void> | null = null;
  let started = false;
  let givenUp = false;

  const startWorker = () => deps.startWorker(onWorkerEvent);
  const warn = (message: string, detail: string) =>
    dialogs.box(null, { type: 'warning', message, detail, buttons: ['OK'] }).catch(() => {}); // the log has it too

  const supervisor = createWorkerSupervisor({
    start: startWorker,
    log,
    timers,
    elapsed: clock.elapsed,
    onRestarting() {
      restartWait ??= Promise.withResolvers();
      status.sendRestarting();
    },
    onRestarted: ({ rpc }) => void takeOver(rpc),
    onGaveUp() {
      givenUp = true;
      endRestart();
      warn('Sync stopped', 'Your bills are safe on this computer. Close and open the app again to upload them.');
    },
  });

  function endRestart(): void {
    restartWait?.resolve();
    restartWait = null;
  }

  /** Sends the pages' values to the new worker before every call that has waited. */
  async function takeOver(rpc: WorkerHandle['rpc']): Promise<void> {
    await storage.restore(rpc);
    if (supervisor.current?.rpc !== rpc) return; // it has died again; the next worker ends the wait
    endRestart();
    rpc.call(RpcType.SyncNow).catch(() => {}); // the next status shows the result
  }

  const call: RpcClient['call'] = async (type, payload, options) => {
    if (restartWait) {
      const { promise } = restartWait;
      await waitForIdle(() => promise, WORKER_RESTART_WAIT_MS, timers);
    }
    if (!supervisor.current) throw new WorkerCallError('Sync is restarting', RpcErrorCode.Closed);
    return supervisor.current.rpc.call(type, payload, options);
  };

  const storage = createAccountStorage({ call, isGivenUp: () => givenUp, timers });

  /** One event can have several effects: a pull reports on the clock and on the catalog. */
  function onWorkerEvent(type: string, payload: unknown): void {
    if (type === RpcEvent.Sync) status.fromWorker(payload);
    if (type === SessionEvent.Account) storage.accountOpened();
    if (type === AUTO_UPDATE_EVENT) news.autoUpdateStatus(payload);
    if (type === RpcEvent.UpdateStatus) news.updateStatus(payload);
    if (type === RpcEvent.CatalogChanged) status.catalogChanged();
    if (!isRecord(payload)) return;
    // A pull compares the clocks long before the first upload does, but a pull without an answer reports a wrong clock as right.
    // So only a sync status can end the warning.
    if (payload.clockWrong === true || (type === RpcEvent.Sync && payload.clockWrong === false)) news.clock(payload.clockWrong);
    if (type === RpcEvent.SessionLost) {
      status.sessionLost(payload.reason);
      log('session-lost', { reason: payload.reason });
    }
    if (type === RpcEvent.Pull && payload.catalogChanged === true) status.catalogChanged();
    if (type === RpcEvent.Connectivity && typeof payload.state === 'string') status.connectivity(payload.state);
    if (type === SessionEvent.AccountLocked) news.accountLocked(payload);
    if (type === DATA_PROBLEM_EVENT && typeof payload.message === 'string') {
      warn('Shop data not opened', payload.message.slice(0, PROBLEM_TEXT_LENGTH));
    }
    if (type === RpcEvent.Log) log(typeof payload.event === 'string' ? payload.event : 'worker', payload);
    if (type === RpcEvent.Disk) news.disk(payload);
    if (type === RpcEvent.Notice) news.notice(payload);
  }

  /** Starts one more worker, because what the pages have stored since the last one died exists only in memory. */
  async function saveWithOneMore(): Promise<void> {
    const starting = startWorker();
    const started = await waitForIdle(() => starting, LAST_START_MS, timers);
    if (!started.idle) return;
    const { rpc } = await starting;
    await storeAll(rpc);
    await closeDatabase(rpc);
  }

  async function storeAll(rpc: WorkerHandle['rpc']): Promise<void> {
    const { stored } = await storage.restore(rpc);
    await waitForIdle(() => stored, LAST_WRITE_MS, timers);
  }

  const closeDatabase = (rpc: WorkerHandle['rpc']) =>
    rpc.call(RpcType.Shutdown, undefined, { timeoutMs: SHUTDOWN_WAIT_MS }).catch(() => {}); // the worker's end closes it too

  function stopRestarts(): void {
    supervisor.stop();
    endRestart();
  }

  return Object.freeze<WorkerLink>({
    call,
    status,
    storage,
    async start() {
      restartWait = Promise.withResolvers(); // the first worker's events may cause calls before it is ready; they have to wait
      await supervisor.boot().finally(endRestart);
      await storage.load();
      started = true;
    },
    stopRestarts,
    async shutDown() {
      stopRestarts();
      const { current, restarting } = supervisor;
      if (current) {
        if (storage.isAhead()) await storeAll(current.rpc);
        await closeDatabase(current.rpc);
      } else if (started && !restarting)
        await saveWithOneMore().catch((error: unknown) => log('last-save-failed', { error: String(error) }));
    },
    close() {
      stopRestarts();
      supervisor.current?.rpc.close();
    },
  });
}
