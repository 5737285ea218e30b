// Fetches the shop's bills of the last days while there is a connection, newest first. Once all are here, the first page mostly
// shows that nothing is new, so that most runs cost one request.

import type { Clock } from '../../../contracts/clock.ts';
import type { Log } from '../../../contracts/log.ts';
import type { Right } from '../../../contracts/rights.ts';
import { type Session, type SessionLostReason, SessionState } from '../../../contracts/session.ts';
import { Purpose, type Transport } from '../../../contracts/transport.ts';
import { addDaysToKey } from '../../../rules/dateKeys.ts';
import { holdsAny } from '../../../rules/session/permissions.ts';
import { isRecord, parseRecord, utcStamp } from '../../../rules/values.ts';
import { errorTextOf } from '../../errorCode.ts';
import { isOtherSession } from '../../net/otherSession.ts';
import { noteLoss } from '../../quietly.ts';
import { judgeRead } from '../judgeRead.ts';
import { readNumber } from '../pull/pullMap.ts';
import type { ServerBackoff } from '../serverBackoff.ts';
import type { SavedBills, ServerReceiptStore } from './receiptStore.ts';

export interface RecentBillsDeps {
  readonly transport: Transport;
  readonly store: Pick<ServerReceiptStore, 'saveChunked' | 'trim'>;
  readonly getSession: () => Session | null | undefined;
  readonly clock: Pick<Clock, 'now'>;
  /** Returns the function that turns epoch ms into the shop's business day; null or undefined while the time zone is unknown. */
  readonly toBusinessDate?: () => ((ms: number) => string) | null | undefined;
  readonly backoff?: Pick<ServerBackoff, 'isActive' | 'onUnavailable'>;
  readonly onSessionLost?: (reason: SessionLostReason) => void;
  /** Before each chunk that is written. */
  readonly pause?: () => Promise<unknown>;
  readonly log?: Log;
  readonly minGapMs?: number;
  readonly pageSize?: number;
  readonly maxPages?: number;
  readonly days?: number;
}

export interface RecentBillsResult extends Partial<Omit<SavedBills, 'skipped'>> {
  readonly pages?: number;
  readonly removed?: number;
  readonly stopped?: boolean;
  readonly skipped?: 'noSession' | 'permission' | 'backoff' | 'refused' | 'stopped' | 'recent' | 'error' | null;
}

export interface RecentBillsPull {
  /** Never fails; a call during a run gets that run's result. `force`: runs also when the last run ended a moment ago. */
  run(options?: { readonly force?: boolean }): Promise<RecentBillsResult>;
  /** The next run reads all the days again. */
  reset(): void;
  /** From now on nothing is written. Doesn't wait for a running request. */
  stop(): void;
}

const RECENT_BILL_DAYS = 7;
const RECENT_PAGE_SIZE = 100;
const RECENT_MAX_PAGES = 10;
const RECENT_MIN_GAP_MS = 120_000;
const ERROR_TEXT_MAX = 120;
/** Who may see or refund other people's bills. */
const RECENT_BILL_PERMISSIONS: readonly Right[] = Object.freeze(['ACCESS_BILL_VIEW_ALL', 'ACCESS_BILL_PROCESS_REFUND']);

const sessionKeyOf = ({ userId, businessId, orgKey }: Session) => `${userId}|${businessId}|${orgKey}`;

export function createRecentBillsPull(deps: RecentBillsDeps): RecentBillsPull {
  const { transport, store, getSession, clock, toBusinessDate, backoff, pause, log = () => {} } = deps;
  if (!transport || !store || typeof getSession !== 'function' || !clock) {
    throw new TypeError('createRecentBillsPull: missing dependency');
  }
  const {
    minGapMs = RECENT_MIN_GAP_MS,
    pageSize = RECENT_PAGE_SIZE,
    maxPages = RECENT_MAX_PAGES,
    days = RECENT_BILL_DAYS,
  } = deps;

  let completeKey = ''; // the session whose bills are all here
  let lastRunAt: number | null = null;
  let running: Promise<RecentBillsResult> | null = null;
  let stopped = false;
  let resets = 0;

  function activeSession(): Session | null {
    const session = getSession();
    return session?.state === SessionState.Active ? session : null;
  }

  function hindrance(session: Session | null): 'noSession' | 'permission' | 'backoff' | null {
    if (!session) return 'noSession';
    if (!holdsAny(session, RECENT_BILL_PERMISSIONS)) return 'permission';
    return backoff?.isActive() ? 'backoff' : null;
  }

  const dayOf = (ms: number) => toBusinessDate?.()?.(ms) || utcStamp(ms).slice(0, 10);

  async function pull(): Promise<RecentBillsResult> {
    const result = { pages: 0, added: 0, updated: 0, adopted: 0, removed: 0, stopped: false };
    const signedIn = activeSession();
    const reason = hindrance(signedIn);
    if (!signedIn || reason !== null) return { ...result, skipped: reason };

    const startedAt = clock.now();
    const startedAfter = resets;
    lastRunAt = startedAt;
    const key = sessionKeyOf(signedIn);
    const isFull = key !== completeKey;
    const isStill = () => {
      const now = activeSession();
      return !stopped && now !== null && sessionKeyOf(now) === key;
    };
    const today = dayOf(startedAt);
    const window = { pageSize, fromDate: addDaysToKey(today, 1 - days), toDate: today };

    async function readPage(page: number): Promise<'more' | 'complete' | 'stopped' | 'refused'> {
      const session = activeSession();
      if (!session || !isStill()) return 'stopped';
      const body = { page, ...window };
      const answer = await transport.send({ method: 'POST', path: '/v3/Sales/Order/listPL', body, purpose: Purpose.Pull });
      const { kind } = judgeRead(answer, { ...deps, isOutdated: () => isOtherSession(session, getSession()) });
      if (kind === 'refused' || (kind === 'ok' && !isRecord(answer.raw))) return 'refused';
      if (kind !== 'ok') return 'stopped';
      const { data, info } = parseRecord(answer.raw);
      const rows = Array.isArray(data) ? data : [];
      const saved = await store.saveChunked(rows, session.businessId, { still: isStill, ...(pause && { pause }) });
      if (saved.stopped || stopped) return 'stopped';
      result.pages += 1;
      result.added += saved.added;
      result.updated += saved.updated;
      result.adopted += saved.adopted;
      const totalPages = readNumber(isRecord(info) ? info.totalPages : null) ?? maxPages;
      const isLast = rows.length < pageSize || page >= Math.min(totalPages, maxPages);
      return isLast || (!isFull && saved.added === 0) ? 'complete' : 'more';
    }

    let outcome: Awaited<ReturnType<typeof readPage>> = 'more';
    for (let page = 1; outcome === 'more'; page += 1) outcome = await readPage(page);
    result.stopped = outcome === 'stopped';
    const skipped = outcome === 'refused' ? outcome : null;
    if (outcome === 'complete' && resets === startedAfter) completeKey = key;
    if (stopped) return { ...result, skipped };
    try {
      result.removed = store.trim(clock.now());
    } catch (error) {
      noteLoss(error); // the next run tries again
    }
    log('recent-bills', { ...result, skipped });
    return { ...result, skipped };
  }

  async function pullSafely(): Promise<RecentBillsResult> {
    try {
      return await pull();
    } catch (error) {
      log('recent-bills-error', { message: errorTextOf(error).slice(0, ERROR_TEXT_MAX) });
      return { skipped: 'error' };
    } finally {
      running = null;
    }
  }

  return Object.freeze({
    async run({ force = false } = {}) {
      if (stopped) return { skipped: 'stopped' };
      if (running) return running;
      const age = lastRunAt === null ? minGapMs : clock.now() - lastRunAt;
      if (!force && age >= 0 && age < minGapMs) return { skipped: 'recent' };
      running = pullSafely();
      return running;
    },
    reset() {
      completeKey = '';
      lastRunAt = null;
      resets += 1;
    },
    stop() {
      stopped = true;
    },
  } satisfies RecentBillsPull);
}
