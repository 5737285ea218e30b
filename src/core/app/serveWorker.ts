// Starts the data worker: one message brings the profile, the data folder and the computer's key, and one answer follows when the
// last account is open again. The profile is checked anew by this build's own rules before a file is opened, and only this thread
// has the server's access pair. Later errors are returned to the call that met them; the worker goes on.

import { randomBytes } from 'node:crypto';
import fs from 'node:fs';
import { dirname, join } from 'node:path';
import { MessagePort } from 'node:worker_threads';
import type { Clock, Timers } from '../../contracts/clock.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import { loadBasicPair } from '../config/basicPair.ts';
import { loadBuildProfile } from '../config/buildProfile.ts';
import { checkImageOrigins, checkWorkerProfile } from '../config/workerProfile.ts';
import { errorCodeOf } from '../errorCode.ts';
import { logLosses } from '../log/lossLog.ts';
import type { MaintenanceThreadDeps } from '../maintenance/maintenanceThread.ts';
import { createTransport } from '../net/apiTransport.ts';
import { request as httpRequest } from '../net/httpClient.ts';
import { ConnectivityState } from '../net/reachability.ts';
import { noteLoss } from '../quietly.ts';
import { type RpcHandlers, RpcType, serveRpc } from '../rpc.ts';
import { LS_PREFIX } from '../session/accounts/pageStorage.ts';
import { createSessionRuntime } from '../session/sessionRuntime.ts';
import { loadCipherPackage } from '../storage/cipherSqlite.ts';
import { exportFileName } from '../syncProblems/problemExport.ts';
import { createSyncProblemsService } from '../syncProblems/service.ts';
import { createDataCore, type DataCore } from './dataCore.ts';
import { createDeviceServices } from './deviceServices.ts';
import { createDatabaseOpener } from './openDatabase.ts';
import { autoUpdateCalls, type UpdateServices } from './updateServices.ts';
import { createWorkerEvents } from './workerEvents.ts';

/** The first message to the thread; there is no other on that channel. */
export interface WorkerInitMessage {
  readonly type: 'init';
  /** The worker's end of a new channel, which comes along with the message. */
  readonly port: MessagePort;
  readonly profile: unknown;
  /** Absolute; the folder of the shop data. */
  readonly dataDir: string;
  /** 64 hexadecimal characters. */
  readonly deviceKeyHex: string;
  readonly version: string;
}

export type WorkerAnswer =
  { readonly type: 'ready' } | { readonly type: 'init-failed'; readonly message: string; readonly code?: string };

export interface WorkerSurroundings {
  readonly clock: Clock;
  readonly timers: Timers;
  /** Replaces the usual start of the maintenance thread. */
  readonly startMaintenance?: MaintenanceThreadDeps['startThread'];
  /** Absent: this worker never learns of a newer version. */
  readonly updates?: UpdateServices;
}

const UPDATE_AUTO_STATE_FILE = 'update-auto.json';
const DOWNLOAD_REST_MS = 1_000; // since the cashier's last tap: new versions are downloaded in the pauses

export function serveWorker(parent: MessagePort, surroundings: WorkerSurroundings): void {
  parent.once('message', async (message: unknown) => {
    parent.postMessage((await answerTo(message, surroundings)) satisfies WorkerAnswer);
  });
}

async function answerTo(message: unknown, surroundings: WorkerSurroundings): Promise<WorkerAnswer> {
  if (!isRecord(message) || message.type !== 'init' || !(message.port instanceof MessagePort)) {
    return { type: 'init-failed', message: 'bad init message' };
  }
  const deviceKey = takeDeviceKey(message);
  try {
    await startServices(message, message.port, deviceKey, surroundings);
    return { type: 'ready' };
  } catch (error) {
    const { name, message: words } = error instanceof Error ? error : { name: 'ERROR', message: String(error) };
    return { type: 'init-failed', message: words, code: errorCodeOf(error) ?? name };
  } finally {
    deviceKey.fill(0); // the keyring has a copy of its own
  }
}

/** Reads the key and removes it from the message. An older main process calls it `keyHex`. */
function takeDeviceKey(message: JsonRecord): Uint8Array {
  const hex = message.deviceKeyHex ?? message.keyHex;
  message.deviceKeyHex = '';
  message.keyHex = '';
  return Buffer.from(typeof hex === 'string' ? hex : '', 'hex');
}

/** An older main process sends the path of a database in place of its folder. */
function dataDirOf({ dataDir, dbFile }: JsonRecord): string {
  if (typeof dataDir === 'string' && dataDir !== '') return dataDir;
  if (typeof dbFile === 'string' && dbFile !== '') return dirname(dbFile);
  throw Object.assign(new Error('worker init: dataDir missing'), { code: 'BAD_INIT' });
}

async function startServices(
  message: JsonRecord,
  port: MessagePort,
  deviceKey: Uint8Array,
  { clock, timers, startMaintenance, updates }: WorkerSurroundings,
): Promise<void> {
  const { env } = process;
  const profile = checkWorkerProfile(message.profile, env, loadBuildProfile());
  const dataDir = dataDirOf(message);
  const version = typeof message.version === 'string' ? message.version : '0.0.0';
  loadCipherPackage(); // fails before any file is written, since no data may be stored unencrypted

  const { emit, log, forward } = createWorkerEvents(port);
  logLosses(log);
  // A background step for which nobody waits has failed, on a damaged or full disk for example: the till sells on without it.
  process.on('unhandledRejection', (error) => noteLoss(error));
  const pair = loadBasicPair(profile);
  log('basic-pair', { source: pair.source, reason: pair.reason });

  const runtime = createSessionRuntime<DataCore>({
    profile,
    dataDir,
    deviceKey,
    fs,
    randomBytes,
    clock,
    sleep: (ms) => new Promise<void>((done) => void timers.setTimeout(done, ms)),
    version,
    getBasicAuth: pair.get,
    openDriver: createDatabaseOpener({ fs, clock, log }),
    createCore: ({ driver, onDamage }) =>
      createDataCore({
        driver,
        onDamage,
        profile,
        clock,
        timers,
        startMaintenance,
        migrate: false,
        fs,
        version,
        getBasicAuth: pair.get,
        onEvent: forward,
      }),
    problems: {
      docOf: ({ driver, repos, moneyDecimals }, businessId) =>
        createSyncProblemsService(driver, { outbox: repos.outbox, clock, moneyDecimals }).exportDoc({ businessId }, null, {
          appVersion: version,
        }),
      fileNameOf: exportFileName,
    },
    emit,
    log,
  });
  const core = () => runtime.accounts.core();
  // Without an open account nobody knows whether the server can be reached, so nothing is asked of it.
  const isOnline = () => core()?.reachability.state === ConnectivityState.Online;

  const channel = env.ZELMAR_UPDATE_CHANNEL === 'beta' ? 'beta' : 'stable';
  const device = createDeviceServices({
    profile,
    imageOrigins: checkImageOrigins(isRecord(message.profile) ? message.profile.imageOrigins : null, env),
    dataDir,
    fs,
    version,
    channel,
    makeTransport: () =>
      createTransport({ profile, credentials: { getToken: () => null, getBasicAuth: pair.get }, clock, httpRequest }),
    request: httpRequest,
    isOnline,
    isBackingOff: () => core()?.engine.serverBackoff.isActive() ?? false,
    language: () => core()?.repos.kv.get(`${LS_PREFIX}posLanguage`) || 'en',
    emit,
    log,
    timers,
    now: clock.now,
    createUpdateCheck: updates?.createUpdateCheck,
  });

  const auto = updates?.createAutoUpdate({
    profile,
    currentVersion: version,
    channel,
    stateFile: join(dataDir, UPDATE_AUTO_STATE_FILE),
    dir: join(dirname(dataDir), 'updates'),
    isOnline,
    isPaused: () => isAtWork(core()),
    apiMinimum: () => minimumVersionOf(device.updates?.status()),
    timers,
    emit,
    log,
  });

  const session = runtime.handlers();
  const handlers: RpcHandlers = {
    ...session,
    ...device.handlers(),
    ...(updates &&
      auto &&
      autoUpdateCalls(auto, (wanted) => updates.prepareInstall({ core: core(), isOnline, version: wanted }))),
    // A version that is too old makes no new bills, but only while a newer one can be had.
    [RpcType.Request]: (payload) =>
      auto?.newBillRefusal(isRecord(payload) ? payload.req : null, isOnline()) ?? session[RpcType.Request]?.(payload),
    [RpcType.Shutdown](payload) {
      device.stop();
      auto?.stop();
      return session[RpcType.Shutdown]?.(payload);
    },
  };
  serveRpc(port, handlers, { log });
  device.start();
  auto?.start();
  await runtime.start();
}

/** A bill is being paid, or the cashier has just tapped. */
function isAtWork(core: DataCore | null): boolean {
  return core !== null && (core.saleBusy() || core.idleFor() < DOWNLOAD_REST_MS);
}

function minimumVersionOf(status: unknown): string | null {
  return isRecord(status) && typeof status.minimumVersion === 'string' ? status.minimumVersion : null;
}
