// Runs one pull. Uploads go first, so that the server's answer contains them. The request runs without the sync lock, since a
// first catalog may take two minutes; only the writing takes turns with the uploads. The watermark moves after the data is
// stored, so a pull that fails anywhere is simply repeated.

import type { Clock } from '../../../contracts/clock.ts';
import type { SyncStateStore } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import { type Session, type SessionLostReason, SessionState } from '../../../contracts/session.ts';
import {
  type ApiAnswer,
  FIRST_PULL_TIMEOUT_MS,
  Purpose,
  TOTAL_TIMEOUT_MS,
  type Transport,
  type TransportRequest,
} from '../../../contracts/transport.ts';
import { isRecord, type JsonRecord } from '../../../rules/values.ts';
import type { TrustedClock } from '../../clock/trustedClock.ts';
import { errorTextOf } from '../../errorCode.ts';
import { isOtherSession } from '../../net/otherSession.ts';
import { noteLoss } from '../../quietly.ts';
import { judgeRead } from '../judgeRead.ts';
import type { ServerBackoff } from '../serverBackoff.ts';
import type { SyncLock } from '../syncLock.ts';
import { joined, partsOf } from './deltaParts.ts';
import type { ApplyReport, PullApplier } from './pullApplier.ts';
import { formatSince, PullKey, type PullKind, type PullMarks } from './pullMarks.ts';

export type PullResult = 'done' | 'skipped' | 'failed' | 'sessionLost';

export interface PullReport {
  readonly result: PullResult;
  /** Absent when the pull ended before it was chosen. */
  readonly kind?: PullKind;
  readonly reason?: string;
  readonly applied?: ApplyReport;
  readonly watermark?: number;
  readonly since?: string;
  readonly ms?: number;
}

export interface AppliedPull {
  readonly kind: PullKind;
  readonly startedAt: number;
  readonly businessId: number | null;
}

export interface OnePullDeps {
  readonly transport: Transport;
  readonly applier: Pick<PullApplier, 'applyFull' | 'applyChanges' | 'forgetFuture' | 'settleStock'>;
  readonly syncState: SyncStateStore;
  readonly syncLock: Pick<SyncLock, 'withSnapshot'>;
  readonly clock: Clock;
  readonly getSession: () => Session | null | undefined;
  readonly trusted?: Pick<TrustedClock, 'serverNow' | 'clockSkewMs' | 'isClockWrong'>;
  readonly hasToken?: () => boolean;
  /** Uploads what waits, and settles when that is over. */
  readonly push?: () => Promise<unknown>;
  readonly holdsLease?: () => boolean;
  readonly backoff?: Pick<ServerBackoff, 'isActive' | 'onUnavailable'>;
  readonly isNetworkDown?: () => boolean;
  readonly onSessionLost?: (reason: SessionLostReason) => void;
  /** After a successful write, still under the sync lock. */
  readonly afterApply?: (pull: AppliedPull) => void;
  readonly log?: Log;
  /** Before each write. */
  readonly pause?: () => Promise<unknown>;
  readonly transaction: <T>(step: () => T) => T;
  readonly firstPullTimeoutMs?: number;
  readonly pullTimeoutMs?: number;
}

/** What `pullSync.ts`, which starts the pulls, tells about this one. */
export interface PullTurn {
  readonly full: boolean;
  /** Pulls only the changes although a full pull is due, because that one has just failed. */
  readonly changesOnly: boolean;
  /** Tries in spite of the server wait and of what the operating system says about the network. */
  readonly force: boolean;
  isStopped(): boolean;
  /** A business switch holds new pulls. */
  isHeld(): boolean;
  /** A newer pull has taken its place. */
  isAbandoned(): boolean;
}

interface AnswerTimes {
  /** By the server's clock. */
  readonly watermark: number;
  /** By this computer's clock: the latest moment at which the server can have read the data of its answer. */
  readonly readBy: number;
}

/** Added to the date of a reply: it has whole seconds only, and bills on their way at that moment may be missing in the reply. */
const DATE_MARGIN_MS = 2_000;
export const FULL_PATH = '/v3/Synchronization/MasterDataToMobile';
const DELTA_PATH = `${FULL_PATH}/Changes`;

const skipped = (reason: string): PullReport => ({ result: 'skipped', reason });
const failed = (reason: string): PullReport => ({ result: 'failed', reason });

export function createOnePull(deps: OnePullDeps, marks: PullMarks): (turn: PullTurn) => Promise<PullReport> {
  const { transport, applier, syncLock, clock, getSession, trusted, backoff, log = () => {} } = deps;
  const { pause = async () => {}, transaction } = deps;
  const { firstPullTimeoutMs = FIRST_PULL_TIMEOUT_MS, pullTimeoutMs = TOTAL_TIMEOUT_MS } = deps;

  function activeSession(): Session | null {
    const session = getSession();
    return session?.state === SessionState.Active && deps.hasToken?.() !== false ? session : null;
  }

  const hasCatalog = () => marks.canFollow(getSession()?.businessId ?? null);

  function hindrance({ force, isStopped, isHeld }: PullTurn): string | null {
    if (isStopped()) return 'stopped';
    if (!activeSession()) return 'noSession';
    if (deps.holdsLease?.() === false) return 'leaseBusy';
    if (!force && deps.isNetworkDown?.()) return 'offline';
    if (!force && backoff?.isActive() && hasCatalog()) return 'backoff'; // a till without a catalog can't sell: it doesn't wait
    return isHeld() ? 'switching' : null;
  }

  async function ask(request: TransportRequest): Promise<ApiAnswer | null> {
    try {
      return await transport.send(request);
    } catch (error) {
      noteLoss(error);
      return null;
    }
  }

  function refusal(answer: ApiAnswer, isOutdated: () => boolean): PullReport {
    const { code, httpStatus, networkError } = answer;
    // A pull that was forced during the server wait must not make it longer, since the uploads wait too.
    const verdict = judgeRead(answer, { ...deps, isOutdated, backoff: backoff?.isActive() ? undefined : backoff });
    switch (verdict.kind) {
      case 'noAnswer':
        return failed(`network:${networkError}`);
      case 'unavailable':
        return failed('unavailable');
      case 'outdated':
        log('pull-stale-auth-ignored', { code, status: httpStatus });
        return skipped('sessionChanged');
      case 'sessionLost':
        return { result: 'sessionLost', reason: verdict.reason };
      default:
        return failed(code === null ? `http:${httpStatus ?? 0}` : `code:${code}`);
    }
  }

  async function write(
    { kind, startedAt, businessId }: AppliedPull,
    data: JsonRecord,
    readBy: number,
  ): Promise<ApplyReport | undefined> {
    if (kind === 'full') {
      await pause();
      marks.noteFullBegins(startedAt);
      return applier.applyFull(data, { businessId, startedAt, readBy, chunked: true });
    }
    const reports: ApplyReport[] = [];
    for (const part of partsOf(data)) {
      await pause();
      reports.push(applier.applyChanges(part, { businessId, startedAt, readBy }));
    }
    return joined(reports);
  }

  async function store(pull: AppliedPull, data: JsonRecord, { watermark, readBy }: AnswerTimes): Promise<PullReport> {
    let applied: ApplyReport | undefined;
    try {
      applied = await write(pull, data, readBy);
    } catch (error) {
      log('pull-apply-failed', { kind: pull.kind, message: errorTextOf(error) });
      return failed('applyFailed');
    }
    await pause();
    transaction(() => {
      if (pull.kind === 'full') applier.settleStock();
      marks.noteDone({ ...pull, watermark });
    });
    if (deps.afterApply) {
      await pause();
      try {
        deps.afterApply(pull);
      } catch (error) {
        log('pull-after-apply-failed', { kind: pull.kind, message: errorTextOf(error) });
      }
    }
    return { result: 'done', watermark, ...(applied && { applied }) };
  }

  return async (turn) => {
    const { isStopped, isAbandoned } = turn;
    const reason = hindrance(turn);
    if (reason !== null) return skipped(reason);

    // The pull goes on when the uploads fail: they log their own failures, and the pull doesn't touch rows that still wait.
    await deps.push?.().catch(noteLoss);
    if (isStopped()) return skipped('stopped');
    if (isAbandoned()) return skipped('superseded');
    const session = activeSession(); // an upload may have learnt that the session has ended
    if (!session) return skipped('noSession');

    const { businessId } = session;
    const isFull = turn.changesOnly ? !marks.canFollow(businessId) : turn.full || marks.isFullDue(businessId);
    const kind: PullKind = isFull ? 'full' : 'delta';
    const startedAt = clock.now();
    applier.forgetFuture(startedAt);
    const beganAt = clock.elapsed();
    const serverNow = typeof trusted?.clockSkewMs() === 'number' ? trusted.serverNow() : null;
    const msSoFar = () => Math.max(0, Math.round(clock.elapsed() - beganAt));

    const since = kind === 'delta' ? formatSince(marks.timeOf(PullKey.Watermark) ?? 0) : undefined;
    const isFirst = kind === 'full' && !marks.hasSuccessfulFull(businessId);
    const answer = await ask({
      method: 'GET',
      path: kind === 'full' ? FULL_PATH : DELTA_PATH,
      purpose: Purpose.Pull,
      timeoutMs: isFirst ? firstPullTimeoutMs : pullTimeoutMs,
      ...(kind === 'full' && { patient: true }),
      ...(since !== undefined && { params: { since } }),
    });
    const ms = msSoFar();
    if (!answer) return { kind, ms, ...failed('transport') };
    if (isStopped()) return { kind, ms, ...skipped('stopped') };
    if (!answer.ok) return { kind, ms, ...refusal(answer, () => isAbandoned() || isOtherSession(session, getSession())) };
    if (isAbandoned()) return { kind, ms, ...skipped('superseded') };
    const { details: data, serverDateMs } = answer;
    if (!isRecord(data)) return { kind, ms, ...failed('badReply') };
    const arrivedAt = clock.now();
    const saidAt = serverDateMs === null || serverNow === null ? arrivedAt : serverDateMs + startedAt - serverNow;
    const times: AnswerTimes = {
      watermark: serverNow ?? (serverDateMs === null ? startedAt : serverDateMs - ms),
      readBy: Math.min(arrivedAt, saidAt + DATE_MARGIN_MS),
    };

    return syncLock.withSnapshot(async () => {
      if (isStopped()) return { kind, ms, ...skipped('stopped') };
      if (isAbandoned()) return { kind, ms, ...skipped('superseded') };
      const now = activeSession();
      if (!now || now.businessId !== businessId || now.userId !== session.userId) {
        return { kind, ms, ...skipped('sessionChanged') };
      }
      const report = await store({ kind, startedAt, businessId }, data, times);
      if (report.result !== 'done') return { kind, ms, ...report };
      return { kind, ms: msSoFar(), ...report, ...(since !== undefined && { since }) };
    });
  };
}
