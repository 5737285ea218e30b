// Runs in the maintenance thread: carries out one operation after another on a second connection to the account's database. Only
// a request to stop is noticed at once: the running operation checks for it between chunks and while it waits for a quiet till.

import { statSync } from 'node:fs';
import { setImmediate as nextTurn } from 'node:timers/promises';
import type { MessagePort } from 'node:worker_threads';
import type { Clock } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { createRepositories } from '../db/repositories.ts';
import { errorCodeOf, errorTextOf } from '../errorCode.ts';
import { logLosses } from '../log/lossLog.ts';
import { openCipherSqlite } from '../storage/cipherSqlite.ts';
import { openPlainSqlite } from '../storage/plainSqlite.ts';
import { backupStep } from './backupCopy.ts';
import type { ThreadAnswer, ThreadRequest, ThreadStart } from './messages.ts';
import type { StopTest } from './quietTill.ts';
import { checkpointStep, cleanupStep, pullChunkStep, type StepDeps, type WriteChunk } from './steps.ts';

export interface MaintenanceTime {
  readonly clock: Clock;
  readonly sleep: (ms: number) => Promise<unknown>;
}

const ERROR_TEXT_MAX = 200;

async function openEncrypted(start: ThreadStart): Promise<StorageDriver> {
  const key = Buffer.from(start.keyHex, 'hex');
  start.keyHex = '';
  try {
    return await openCipherSqlite(start.file, key);
  } finally {
    key.fill(0);
  }
}

async function openConnection(start: ThreadStart): Promise<StorageDriver> {
  const driver = start.kind === 'encrypted' ? await openEncrypted(start) : openPlainSqlite(start.file);
  driver.exec('PRAGMA wal_autocheckpoint = 0'); // a commit here never checkpoints
  driver.exec('PRAGMA busy_timeout = 0'); // and never waits for a bill's write lock
  driver.exec(`PRAGMA journal_size_limit = ${start.journalLimitBytes}`);
  return driver;
}

function createOperations(driver: StorageDriver, start: ThreadStart, { clock, sleep }: MaintenanceTime, log: Log) {
  const walBytes = () => statSync(`${start.file}-wal`, { throwIfNoEntry: false })?.size ?? 0;
  const deps: StepDeps = {
    driver,
    flag: start.flag,
    quietMs: start.quietMs,
    clock,
    sleep: (ms) => (ms > 0 ? sleep(ms) : nextTurn()),
    walBytes,
  };
  let writeChunk: WriteChunk | null = null; // null until the first chunk of a pull: most days bring none

  async function pullWriter(): Promise<WriteChunk> {
    const { createPullApplier } = await import('../sync/pull/pullApplier.ts');
    return createPullApplier({ driver, repos: createRepositories(driver, { clock }), log }).writeChunk;
  }

  return async (request: ThreadRequest, stopped: StopTest): Promise<unknown> => {
    switch (request.op) {
      case 'checkpoint':
        return checkpointStep(deps, request.args, stopped);
      case 'cleanupBatch':
        return cleanupStep(deps, request.args, stopped);
      case 'pullChunk':
        writeChunk ??= await pullWriter();
        return pullChunkStep(deps, request.args, stopped, writeChunk);
      case 'backup':
        return backupStep(deps, request.args, stopped);
      case 'walInfo':
        return { walBytes: walBytes() };
      case 'abort':
        return { aborted: true };
      case 'close':
        driver.close();
        return true;
      default:
        throw Object.assign(new Error('unknown op'), { code: 'BAD_OP' });
    }
  };
}

function failure(id: number, error: unknown, defaultCode: string): ThreadAnswer {
  return { id, ok: false, error: errorTextOf(error).slice(0, ERROR_TEXT_MAX), code: errorCodeOf(error) ?? defaultCode };
}

export function serveMaintenance(port: MessagePort, start: ThreadStart, time: MaintenanceTime): void {
  const log: Log = (...line) => port.postMessage({ id: 0, line } satisfies ThreadAnswer);
  const endLossLog = logLosses(log);
  const opening = openConnection(start).then((driver) => createOperations(driver, start, time, log));
  opening.catch(() => {}); // there is no second attempt: every operation is answered with this failure
  let queue = Promise.resolve();
  let received = 0;
  let stopAskedAt = 0; // the number of the latest message that asked to stop
  let closeAsked = false;
  let closed = false;

  async function answerTo(request: ThreadRequest, number: number): Promise<ThreadAnswer> {
    const { id, op } = request;
    let run: Awaited<typeof opening>;
    try {
      run = await opening;
    } catch (error) {
      return failure(id, error, 'OPEN_FAILED');
    }
    if (closed) return { id, ok: false, error: 'closed', code: 'CLOSED' };
    // A backup is stopped by any stop request that arrived after it, even while it was queued; other steps only by one that
    // arrives while they run.
    const since = op === 'backup' ? number : received;
    try {
      return { id, ok: true, result: await run(request, () => closeAsked || stopAskedAt > since) };
    } catch (error) {
      return failure(id, error, 'ERROR');
    }
  }

  port.on('message', (request: ThreadRequest) => {
    received += 1;
    const number = received;
    if (request.op === 'abort' || request.op === 'close') stopAskedAt = number;
    if (request.op === 'close') closeAsked = true;
    queue = queue.then(async () => {
      port.postMessage(await answerTo(request, number));
      if (request.op !== 'close') return;
      closed = true;
      endLossLog();
      queue.then(() => port.close()); // after the messages that arrived behind this one are answered
    });
  });
}
