// Puts together everything that serves one open account. A local write answers at once and only wakes the uploads; no sale waits for
// the network, and every background write waits until the cashier pauses. While the worker changes accounts there are two cores for
// a moment: the new one is built before the old one closes.

import { type Clock, systemClock, type Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { Profile } from '../../contracts/profile.ts';
import type { RouterReply } from '../../contracts/requests.ts';
import { type HeldSession, type Session, SessionState, type SignInResult, type SignOutResult } from '../../contracts/session.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { success } from '../../rules/routes/replies.ts';
import { ROUTES } from '../../rules/routes/routeTable.ts';
import { businessDateFormatter, TIME_ZONE_KEY } from '../../rules/session/businessDate.ts';
import type { JsonRecord } from '../../rules/values.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import type { TrustedClock } from '../clock/trustedClock.ts';
import type { Repositories } from '../db/repositories.ts';
import { errorCodeOf, errorTextOf } from '../errorCode.ts';
import type { BackupResult, BackupService } from '../maintenance/backups/backupService.ts';
import type { Checkpointer } from '../maintenance/checkpointer.ts';
import type { MaintenanceThread, MaintenanceThreadDeps } from '../maintenance/maintenanceThread.ts';
import type { SaleFlag } from '../maintenance/saleFlag.ts';
import type { ApiTransport, BasicPair } from '../net/apiTransport.ts';
import type { HttpClient } from '../net/httpClient.ts';
import type { Reachability } from '../net/reachability.ts';
import { noteLoss, quietly } from '../quietly.ts';
import type { SignInExtras } from '../session/sessionCore.ts';
import { type ActionHandlers, createWorkerServices, type WorkerServices } from '../session/workerServices.ts';
import type { StockView } from '../shop/products/stockView.ts';
import type { DiskMonitor } from '../storage/diskMonitor.ts';
import type { SyncEngine } from '../sync/drain/syncEngine.ts';
import type { PullApplier } from '../sync/pull/pullApplier.ts';
import type { PullSync } from '../sync/pull/pullSync.ts';
import type { ServerReceiptStore } from '../sync/receipts/receiptStore.ts';
import type { RecentBillsPull } from '../sync/receipts/recentBills.ts';
import { createSyncProblemsHandlers } from '../syncProblems/syncProblemsHandlers.ts';
import { type AccountBaseDeps, openAccountBase } from './account/accountBase.ts';
import { createBillCopies } from './account/billCopies.ts';
import { CoreEvent, type EmitCoreEvent } from './account/coreEvents.ts';
import { createLocalApi } from './account/localApi.ts';
import { createMasterData } from './account/masterData.ts';
import type { RequestPath } from './account/requestPath.ts';
import { type CoreFs, createUpkeep } from './account/upkeep.ts';
import { createUploads, type UploadsDeps } from './account/uploads.ts';
import type { BackgroundGate } from './background/backgroundGate.ts';
import type { DeferredKv } from './background/deferredKv.ts';
import type { Housekeeping } from './background/housekeeping.ts';
import type { DrainScheduler } from './background/syncScheduler.ts';

export interface DataCoreOptions {
  readonly driver: StorageDriver;
  readonly profile: Profile;
  readonly clock?: Clock;
  readonly timers?: Timers;
  readonly httpRequest?: HttpClient;
  readonly getBasicAuth?: () => BasicPair | null;
  readonly random?: () => number;
  readonly leaseOwner?: string;
  /** False when the database was migrated as it was opened. */
  readonly migrate?: boolean;
  readonly version?: string;
  /** Take the place of the sync problems' own handlers of the same name. */
  readonly destructiveHandlers?: ActionHandlers;
  readonly schedulerOptions?: UploadsDeps['schedulerOptions'];
  readonly onEvent?: EmitCoreEvent;
  /** False = everything runs on the data worker's own connection. */
  readonly maintenanceThread?: boolean;
  readonly maintenanceSlowMs?: number;
  readonly startMaintenance?: MaintenanceThreadDeps['startThread'];
  readonly onDamage?: AccountBaseDeps['onDamage'];
  /** Without it there are neither backups nor a watch on the disk. */
  readonly fs?: CoreFs;
}

export interface CoreSession {
  /** The record itself, not a copy. */
  get(): HeldSession | null;
  /** After a sign-in that the server accepted. */
  signIn(session: Session, token: string | null, extras?: SignInExtras): Promise<SignInResult>;
  signOut(): SignOutResult;
  keepSettings(settings: readonly JsonRecord[]): void;
  /** The server has ended the session. */
  lost(reason: string): void;
  isActive(): boolean;
}

export interface DataCore {
  readonly driver: StorageDriver;
  readonly repos: Repositories;
  readonly router: RequestPath;
  readonly engine: SyncEngine;
  readonly transport: ApiTransport;
  readonly trusted: TrustedClock;
  readonly reachability: Reachability;
  readonly scheduler: DrainScheduler;
  readonly pull: PullSync;
  readonly services: WorkerServices;
  readonly housekeeping: Housekeeping;
  readonly backgroundGate: BackgroundGate;
  /** Null for a database in memory, like `disk`. */
  readonly backup: BackupService | null;
  readonly disk: DiskMonitor | null;
  readonly stockView: StockView;
  readonly checkpointer: Checkpointer;
  readonly moneyDecimals: () => number;
  readonly serverReceipts: ServerReceiptStore;
  recentBills(): RecentBillsPull;
  readonly pullApplier: PullApplier;
  readonly deferredKv: DeferredKv;
  /** May a background write start now? */
  writeGateOpen(): boolean;
  readonly maintenance: MaintenanceThread | null;
  readonly saleFlag: SaleFlag;
  saleBusy(): boolean;
  /** The cashier tapped or typed. */
  noteActivity(): void;
  /** Ms since the last bill or tap; 0 while a bill is being saved. */
  idleFor(): number;
  /** Makes the day's backup when it is due; never fails. */
  backupBeforeExit(options?: { readonly deadlineMs?: number }): Promise<BackupResult>;
  readonly session: CoreSession;
  start(): void;
  /** Ends the background work in an order that loses nothing; the database stays open. */
  stop(): Promise<void>;
  close(): Promise<void>;
}

/** The longest that a page waits for a pull of the changes, which itself waits until the till has been quiet for 2 s. */
const PULL_WAIT_MS = 6_000;

export function createDataCore(options: DataCoreOptions): DataCore {
  const { profile, clock = systemClock, timers = backgroundTimers } = options;
  if (!options.driver || !profile) throw new TypeError('createDataCore: driver and profile are required');

  let stopping: Promise<void> | null = null; // set for good by the first `stop`
  let closed = false;
  const isStopped = () => stopping !== null;
  const emit: EmitCoreEvent = (type, payload) => void quietly(() => options.onEvent?.(type, payload));
  const log: Log = (event, data) => emit(CoreEvent.Log, { ...data, event });

  const base = openAccountBase({
    driver: options.driver,
    migrate: options.migrate !== false,
    clock,
    timers,
    log,
    maintenanceThread: options.maintenanceThread !== false,
    maintenanceSlowMs: options.maintenanceSlowMs,
    startMaintenance: options.startMaintenance,
    onDamage: options.onDamage,
  });
  const { driver, repos, holder, activity, maintenance } = base;

  function onSessionLost(reason: string): void {
    holder.lost(reason);
    emit(CoreEvent.SessionLost, { reason });
  }

  const uploads = createUploads({
    base,
    profile,
    emit,
    onSessionLost,
    requestFullPull: () => masterData.pull.requestFull(),
    getBasicAuth: options.getBasicAuth,
    httpRequest: options.httpRequest,
    random: options.random,
    leaseOwner: options.leaseOwner,
    schedulerOptions: options.schedulerOptions,
  });
  const { engine, scheduler } = uploads;
  const upkeep = createUpkeep({ base, fs: options.fs, emit, isStopped });
  const copies = createBillCopies({ base, uploads, onSessionLost, isStopped });
  const masterData = createMasterData({ base, uploads, copies, checkpointer: upkeep.checkpointer, emit, onSessionLost });
  const { pull } = masterData;
  const router = createLocalApi({ base, uploads, copies, masterData, upkeep, onSessionLost });

  const problems = createSyncProblemsHandlers({
    driver,
    outbox: repos.outbox,
    audit: repos.audit,
    clock: base.trustedView,
    appVersion: options.version,
    timeZone: base.storedZone,
    moneyDecimals: base.moneyDecimals,
    kick: () => void services.syncNow().catch(noteLoss),
    requestFullPull: pull.requestFull,
  });

  /** Pulls the changes for a user who wants to see them now. When that takes longer, they appear by themselves. */
  async function pullChanges(): Promise<RouterReply> {
    const askAnew = async () => {
      await pull.whenIdle(); // a running pull may have asked the server too early
      await pull.runNow({ force: true });
    };
    await Promise.race([askAnew(), base.sleep(PULL_WAIT_MS)]);
    return success({});
  }

  const services = createWorkerServices({
    router,
    engine: {
      async drain(wish) {
        const report = await scheduler.runNow(wish);
        if (!report) await engine.whenIdle(); // another copy of the program uploads, or this one is closing
        return report;
      },
      settled: scheduler.settled,
      allowManualAttempt: engine.allowManualAttempt,
      whenIdle: engine.whenIdle,
      cancel: engine.cancel,
    },
    kv: repos.kv,
    outbox: repos.outbox,
    getSession: holder.get,
    profile,
    version: options.version,
    routeTable: ROUTES,
    destructiveHandlers: { ...problems.destructiveHandlers, ...options.destructiveHandlers },
    desktopHandlers: { ...problems.desktopHandlers, pullChanges },
    transaction: base.transaction,
    isPushEnabled: uploads.isPushEnabled,
  });

  /** A failure is only logged, since the next pull brings the settings anyway. */
  function keepSettings(settings: readonly JsonRecord[]): void {
    try {
      masterData.applier.keepSettings(settings, holder.get()?.businessId ?? null, clock.now());
    } catch (error) {
      log('settings-not-kept', { code: errorCodeOf(error) });
    }
  }

  async function signIn(session: Session, token: string | null, { timeZone, settings = [] }: SignInExtras = {}) {
    const result = holder.signIn(session, token);
    if (!result.ok) return result;
    if (timeZone && businessDateFormatter(timeZone)) repos.kv.set(TIME_ZONE_KEY, timeZone);
    keepSettings(settings);
    copies.recentBills.reset();
    if (result.resume) await engine.resume();
    scheduler.nudge();
    pull.requestFull();
    return result;
  }

  async function backupBeforeExit(wish: { readonly deadlineMs?: number } = {}): Promise<BackupResult> {
    if (!upkeep.backup || isStopped()) return { ok: false, skipped: 'none' };
    try {
      return await upkeep.backup.beforeExit(wish.deadlineMs);
    } catch (error) {
      return { ok: false, error: errorTextOf(error) };
    }
  }

  /** A step that fails doesn't stop the next ones: a damaged file is set aside afterwards, and no thread may hold it then. */
  async function stopInOrder(): Promise<void> {
    const steps: readonly (() => unknown)[] = [
      masterData.ownWrites.stop,
      copies.recentBills.stop,
      () => upkeep.backupScheduler?.stop(),
      () => upkeep.disk?.stop(),
      upkeep.housekeeping.stop,
      () => upkeep.backup?.close(), // before the checkpointer, which a running copy holds up
      upkeep.checkpointer.stop,
      pull.stop,
      () => maintenance?.close(),
      services.whenIdle, // a bill on its way to the server is finished first
      scheduler.stop,
      base.trusted.persist,
      base.deferredKv.stop,
    ];
    for (const step of steps) await Promise.try(step).catch(noteLoss);
  }

  function stop(): Promise<void> {
    stopping ??= stopInOrder();
    return stopping;
  }

  return Object.freeze({
    driver,
    repos,
    router,
    engine,
    transport: uploads.transport,
    trusted: base.trusted,
    reachability: uploads.reachability,
    scheduler,
    pull,
    services,
    housekeeping: upkeep.housekeeping,
    backgroundGate: activity.backgroundGate,
    backup: upkeep.backup,
    disk: upkeep.disk,
    stockView: base.stockView,
    checkpointer: upkeep.checkpointer,
    moneyDecimals: base.moneyDecimals,
    serverReceipts: copies.serverReceipts,
    recentBills: () => copies.recentBills,
    pullApplier: masterData.applier,
    deferredKv: base.deferredKv,
    writeGateOpen: activity.backgroundGate.isOpen,
    maintenance,
    saleFlag: base.saleFlag,
    saleBusy: activity.saleBusy,
    noteActivity: activity.noteActivity,
    idleFor: activity.idleFor,
    backupBeforeExit,
    session: Object.freeze({
      get: holder.get,
      signIn,
      signOut: holder.signOut,
      keepSettings,
      lost: onSessionLost,
      isActive: () => holder.get()?.state === SessionState.Active,
    }),
    start() {
      uploads.tellStatus();
      scheduler.start();
      pull.start();
      upkeep.housekeeping.start();
      upkeep.backupScheduler?.start();
      upkeep.disk?.start();
      upkeep.checkpointer.start();
    },
    stop,
    async close() {
      await stop();
      if (closed) return;
      closed = true;
      driver.close();
    },
  } satisfies DataCore);
}
