// Uploads the outbox, one row at a time in the order that the records need. A row is marked before its request goes out, and its
// result is written before the next one starts. So after a crash it is clear which row was on its way: it is sent again with the
// same uuid, and the server makes no second record of it.

import type { Clock } from '../../../contracts/clock.ts';
import type { Log } from '../../../contracts/log.ts';
import {
  DrainResult,
  MAX_PASSES,
  type OutboxRow,
  OutboxStatus,
  type OutboxStore,
  type SendTimeResolver,
  SyncClass,
  SyncState,
} from '../../../contracts/outbox.ts';
import { type Session, SessionLostReason, SessionState } from '../../../contracts/session.ts';
import type { OpenHeads, RowHead } from '../../db/outbox/openHeads.ts';
import { errorCodeOf, errorTextOf } from '../../errorCode.ts';
import { isOtherSession } from '../../net/otherSession.ts';
import { noteLoss, quietly } from '../../quietly.ts';
import { matchesSession, Text } from '../rowRules.ts';
import { createServerBackoff, type ServerBackoff } from '../serverBackoff.ts';
import type { SyncLock } from '../syncLock.ts';
import type { Outcome, UploadNotice } from '../uploads/answers.ts';
import type { UploadSender } from '../uploads/sender.ts';
import { passRowsOf } from './passRows.ts';
import { backoffOver, isBlocked, isSendable } from './planner.ts';
import { deliveryOf, unrecordedVerdict, type Verdict, verdictOf } from './rowVerdict.ts';
import { createStatusReader, type SyncStatus } from './syncStatus.ts';

export interface SyncEngineOptions {
  readonly store: OutboxStore;
  readonly openHeads: OpenHeads;
  readonly sender: Pick<UploadSender, 'send'> & Partial<UploadSender>;
  readonly clock: Clock;
  readonly getSession: () => Session | null | undefined;
  readonly serverBackoff?: ServerBackoff;
  readonly random?: () => number;
  /** Nothing is uploaded unless this returns true. */
  readonly isPushEnabled?: () => boolean;
  readonly resolver: SendTimeResolver;
  /** Shared with the pull, which must not write in the middle of an upload. */
  readonly syncLock: SyncLock;
  readonly log?: Log;
  readonly onStatus?: (status: SyncStatus) => void;
  readonly onSessionLost?: (reason: SessionLostReason) => void;
  /** Awaited before each step of an upload, so that the cashier's requests go first. */
  readonly pause?: () => Promise<unknown>;
  readonly onNotice?: (notice: UploadNotice & { readonly entityUuid: string }) => void;
}

export interface DrainReport {
  readonly result: DrainResult;
  readonly delivered: number;
  readonly conflicts: number;
}

export interface SyncEngine {
  /** `urgent`: rows skip their own wait once; the wait after a failure of the server still holds. */
  drain(options?: { readonly urgent?: boolean }): Promise<DrainReport>;
  /** Asks the running drain for one more pass; false when none runs or it has already decided to stop. */
  offerRerun(): boolean;
  /** "Sync now": allows one try even during the wait after a failure of the server. */
  allowManualAttempt(): void;
  onNetworkChange(): boolean;
  onServerBack(): boolean;
  /** After an accepted sign-in: uploads go on. */
  resume(): Promise<void>;
  /** Ends the running drain after the row that is on its way. */
  cancel(): Promise<void>;
  whenIdle(): Promise<void>;
  readonly isRunning: boolean;
  status(): SyncStatus;
  readonly serverBackoff: ServerBackoff;
}

interface Tally {
  /** Rows skip their own wait, once each. */
  ignoreBackoff: boolean;
  delivered: number;
  passDelivered: number;
  conflicts: number;
  /** At least one row has to be tried again later. */
  backoff: boolean;
  readonly attempted: Set<number>;
}

interface DrainEnd {
  readonly result: DrainResult;
  readonly state?: SyncState;
}

interface RowEnd {
  readonly status: OutboxStatus;
  readonly stop?: DrainResult;
}

export function createSyncEngine(options: SyncEngineOptions): SyncEngine {
  const { store, openHeads, sender, clock, getSession, isPushEnabled = () => false, resolver, syncLock, pause } = options;
  if (!store || !sender || !clock || !getSession) throw new TypeError('createSyncEngine: missing dependency');
  const serverBackoff =
    options.serverBackoff ??
    createServerBackoff({ clock, random: options.random, reachedAt: () => sender.serverReachedAt?.() ?? null });
  const readStatus = createStatusReader({ store, openHeads, clock, getSession, serverBackoff });

  let running = false;
  let active = false; // the running drain still takes reruns
  let rerunRequested = false;
  let cancelRequested = false;
  let prepared = false; // whether the rows that a crash left in flight were reset
  let lastUnavailable: 'offline' | 'unavailable' | null = null;
  let queue: Promise<unknown> = Promise.resolve();

  const log: Log = (event, data) => {
    try {
      options.log?.(event, data);
    } catch {
      // uploads matter more than their log
    }
  };

  function emit(state: SyncState): void {
    try {
      options.onStatus?.(readStatus(state, running));
    } catch (error) {
      log('status-failed', { message: errorTextOf(error) });
    }
  }

  function enqueue<T>(job: () => T | Promise<T>): Promise<T> {
    const run = queue.then(job);
    queue = run.catch(() => {}); // the caller gets the error from `run`
    return run;
  }

  const whenIdle = () => queue.then(() => {});

  function waitingState(): SyncState {
    return lastUnavailable === 'offline' ? SyncState.Offline : SyncState.Backoff;
  }

  function stateAfter(result: DrainResult): SyncState {
    if (result === DrainResult.PushDisabled) return SyncState.PushDisabled;
    if (result === DrainResult.Frozen) return SyncState.Reauth;
    const isHeld = result === DrainResult.Retry && (lastUnavailable === 'offline' || serverBackoff.isActive());
    return isHeld ? waitingState() : SyncState.Idle;
  }

  function write(row: OutboxRow, { retry, park }: Verdict, now: number, tally: Tally): OutboxStatus {
    store.markRetry(row.id, retry, now);
    if (!park) return OutboxStatus.Pending;
    store.markConflict(row.id, park, now);
    tally.conflicts += 1;
    return OutboxStatus.Conflict;
  }

  function deliver(row: OutboxRow, outcome: Outcome, now: number, tally: Tally): OutboxStatus {
    try {
      store.markDelivered(row.id, deliveryOf(outcome), now);
    } catch (error) {
      const code = errorCodeOf(error) ?? (error instanceof Error ? error.name : 'ERROR');
      log('delivery-not-recorded', { id: row.id, code });
      const verdict = unrecordedVerdict(row, code === 'ID_MAP_CLASH' ? errorTextOf(error) : null, now);
      if (!verdict.park) tally.backoff = true;
      return write(row, verdict, now, tally);
    }
    quietly(() => resolver.forgetSentStraight(row.entityUuid));
    tally.delivered += 1;
    tally.passDelivered += 1;
    return OutboxStatus.Done;
  }

  function tell({ entityUuid, id }: OutboxRow, notice: UploadNotice): void {
    log('upload-notice', { id, ...notice });
    try {
      options.onNotice?.({ ...notice, entityUuid });
    } catch (error) {
      noteLoss(error); // the bill is saved whether or not somebody hears of it
    }
  }

  function noteUnavailable(row: OutboxRow, outcome: Outcome): void {
    const serverAnswered = outcome.serverAnswered === true;
    lastUnavailable = serverAnswered ? 'unavailable' : 'offline';
    if (outcome.counted === false) return; // held back on this computer: the server has nothing to do with it
    const waitMs = serverBackoff.onUnavailable(outcome.retryAfterMs ?? null, { serverAnswered });
    log('server-backoff', { waitMs, serverAnswered, rowId: row.id });
  }

  function noteAnswered(): void {
    serverBackoff.onWriteAnswer();
    lastUnavailable = null;
  }

  function endSession({ reason }: Outcome): DrainResult {
    store.setFrozen(true, Text.SignedOut);
    const { LoggedInElsewhere, Unauthorized } = SessionLostReason;
    try {
      options.onSessionLost?.(reason === LoggedInElsewhere ? LoggedInElsewhere : Unauthorized);
    } catch (error) {
      log('session-lost-listener-failed', { message: errorTextOf(error) });
    }
    return DrainResult.Frozen;
  }

  /** Stores the result of an upload sent for `session`. `status`: the row's new one; `stop`: set if the whole drain must end. */
  function record(row: OutboxRow, outcome: Outcome, session: Session, tally: Tally): RowEnd {
    const now = clock.now();
    if (outcome.cls === SyncClass.Delivered || outcome.cls === SyncClass.AlreadyApplied) {
      if (outcome.notice) tell(row, outcome.notice);
      noteAnswered();
      return { status: deliver(row, outcome, now, tally) };
    }
    if (outcome.cls === SyncClass.Offline) noteUnavailable(row, outcome);
    else if (outcome.cls !== SyncClass.SessionLost) noteAnswered();

    const verdict = verdictOf(row, outcome, now);
    const status = write(row, verdict, now, tally);
    if (outcome.cls === SyncClass.Offline) return { status, stop: DrainResult.Retry };
    if (outcome.cls === SyncClass.SessionLost) {
      if (!isOtherSession(session, getSession())) return { status, stop: endSession(outcome) };
      log('stale-session-lost-ignored', { rowId: row.id });
      return { status, stop: DrainResult.Retry };
    }
    if (!verdict.park) tally.backoff = true;
    return { status };
  }

  /** Logs each try, so that whoever helps a shop can follow a bill through the log by its uuid. */
  function noteTry(row: OutboxRow, { cls, code, delivery }: Outcome, status: OutboxStatus): void {
    const { entityUuid, entityType, op, attempts } = row;
    const outcome = delivery?.isGone ? 'Gone' : cls;
    log('upload', { uuid: entityUuid, type: entityType, op, attempt: attempts + 1, outcome, code, status });
  }

  /** Reads the whole row; null when it was deleted since the pass began, or its status or dependencies have changed. */
  function rowOf(head: RowHead): OutboxRow | null {
    const row = store.getById(head.id);
    return row?.status === head.status && row.dependsOnUuids === head.dependsOnUuids ? row : null;
  }

  async function runPass(session: Session, tally: Tally): Promise<DrainResult | null> {
    tally.passDelivered = 0;
    const rows = passRowsOf(openHeads({ businessId: session.businessId }));
    for (const head of rows.inOrder) {
      if (cancelRequested) return DrainResult.Retry;
      const now = clock.now();
      const skipsWait = (tally.ignoreBackoff || head.lastError === Text.Offline) && !tally.attempted.has(head.id);
      if (!isSendable(head, session, now, skipsWait) || isBlocked(head, rows.openRowsOfUuid)) continue;
      const context = { session, resolver, now, openRowsOfUuid: rows.openRowsOfUuid };
      const waiting = rowOf(head);
      if (waiting && !isReady(waiting, context)) continue;

      await pause?.();
      if (cancelRequested) return DrainResult.Retry;
      const row = rowOf(head); // read again: a held bill may have been changed while this waited for its turn
      if (!row) {
        rerunRequested = true;
        continue;
      }
      tally.attempted.add(row.id);
      store.markInFlight(row.id, clock.now());
      rows.setStatus(head, OutboxStatus.InFlight);
      const outcome = await send(row, context);
      await pause?.();
      const { status, stop } = record(row, outcome, session, tally);
      noteTry(row, outcome, status);
      if (stop) return stop;
      rows.setStatus(head, status);
    }
    return null;
  }

  function isReady(...upload: Parameters<UploadSender['isReady']>): boolean {
    try {
      return sender.isReady?.(...upload) !== false;
    } catch (error) {
      noteLoss(error);
      return true; // the send then reports the error
    }
  }

  async function send(...upload: Parameters<UploadSender['send']>): Promise<Outcome> {
    try {
      return await sender.send(...upload);
    } catch (error) {
      return { cls: SyncClass.Transient, message: `Send failed: ${errorTextOf(error)}` };
    }
  }

  async function runPasses(session: Session, tally: Tally): Promise<DrainResult | null> {
    for (let pass = 1; pass <= MAX_PASSES; pass += 1) {
      const stop = await runPass(session, tally);
      if (stop) return stop;
      if (pass === MAX_PASSES) break;
      if (tally.passDelivered > 0) continue; // a delivery may have unblocked rows that this pass had skipped
      if (!rerunRequested) break;
      rerunRequested = false;
      tally.ignoreBackoff = true;
    }
    active = false;
    if (rerunRequested) tally.backoff = true;
    return null;
  }

  function resultOf(session: Session, tally: Tally): DrainResult {
    const now = clock.now();
    const waits = (row: RowHead) =>
      row.status === OutboxStatus.Pending && matchesSession(row, session) && !backoffOver(row.nextAttemptAt, now);
    const isRetry = tally.backoff || openHeads({ businessId: session.businessId }).some(waits);
    return isRetry ? DrainResult.Retry : DrainResult.Completed;
  }

  async function drainOnce(tally: Tally): Promise<DrainEnd> {
    if (!prepared) {
      const rows = store.resetInFlightOnStart(clock.now());
      prepared = true;
      if (rows > 0) log('inflight-reset', { rows });
    }
    if (!isPushEnabled()) return { result: DrainResult.PushDisabled };
    if (store.isFrozen()) return { result: DrainResult.Frozen, state: SyncState.Frozen };
    const session = getSession();
    if (!session || session.state === SessionState.Terminated) return { result: DrainResult.NoSession };
    if (session.state === SessionState.Reauth) return { result: DrainResult.Frozen };
    if (!serverBackoff.tryEnter()) return { result: DrainResult.Retry, state: waitingState() };
    emit(SyncState.Uploading);
    return { result: (await runPasses(session, tally)) ?? resultOf(session, tally) };
  }

  async function runDrain(urgent: boolean): Promise<DrainReport> {
    const attempted = new Set<number>();
    const tally: Tally = { ignoreBackoff: urgent, delivered: 0, passDelivered: 0, conflicts: 0, backoff: false, attempted };
    running = true;
    active = true;
    rerunRequested = false;
    cancelRequested = false;
    const { result, state = stateAfter(result) } = await drainOnce(tally).catch((error): DrainEnd => {
      log('drain-failed', { message: errorTextOf(error) });
      return { result: DrainResult.Retry };
    });
    active = false;
    running = false;
    emit(state);
    return Object.freeze({ result, delivered: tally.delivered, conflicts: tally.conflicts });
  }

  function stateNow(): SyncState {
    if (!isPushEnabled()) return SyncState.PushDisabled;
    if (store.isFrozen()) return SyncState.Frozen;
    if (running) return SyncState.Uploading;
    return serverBackoff.isActive() ? waitingState() : SyncState.Idle;
  }

  return Object.freeze({
    drain({ urgent } = {}) {
      const job = () => runDrain(urgent === true);
      return enqueue(() => syncLock.withLock(job));
    },
    offerRerun() {
      if (active) rerunRequested = true;
      return active;
    },
    allowManualAttempt: serverBackoff.allowOneAttempt,
    onNetworkChange: () => serverBackoff.onNetworkChange(),
    onServerBack() {
      const at = sender.serverReachedAt?.() ?? null;
      return at !== null && serverBackoff.onServerReached(at);
    },
    resume: () =>
      enqueue(() => {
        serverBackoff.reset();
        store.setFrozen(false);
        emit(SyncState.Idle);
      }),
    cancel() {
      if (running) cancelRequested = true;
      return whenIdle();
    },
    whenIdle,
    get isRunning() {
      return running;
    },
    status: () => readStatus(stateNow(), running),
    serverBackoff,
  } satisfies SyncEngine);
}
