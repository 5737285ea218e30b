// Keeps the shop's master data up to date: everything is pulled at a sign-in and every half hour, the changes every two minutes
// in between and as soon as the server is back. One pull runs at a time: a request made meanwhile gets its result, and one more
// pull follows. A switch of the business or a new sign-in abandons a running pull. After a full pull that failed, the changes are
// pulled at once, so that a line that is too slow for everything still brings new prices.

import type { TimerHandle, Timers } from '../../../contracts/clock.ts';
import type { Session } from '../../../contracts/session.ts';
import { backgroundTimers } from '../../clock/backgroundTimers.ts';
import { errorTextOf } from '../../errorCode.ts';
import { isOtherSession } from '../../net/otherSession.ts';
import { noteLoss, quietly } from '../../quietly.ts';
import { createOnePull, type OnePullDeps, type PullReport, type PullResult, type PullTurn } from './onePull.ts';
import { createPullMarks, PullKey, type PullKind } from './pullMarks.ts';

/** For the screens: what a finished pull changed. */
export interface PullStatusEvent {
  readonly result: PullResult;
  readonly kind: PullKind | null;
  readonly reason: string | null;
  readonly catalogChanged: boolean;
  /** Collections by the server's name; "*" alone for a full pull that changed no counted row. */
  readonly changed: readonly string[];
  readonly lastFull: number | null;
  readonly lastPull: number | null;
  readonly clockWrong: boolean;
}

export interface PullSyncDeps extends OnePullDeps {
  /** Brings the stored replies of the other screens up to date. */
  readonly cacheRefresher?: { refresh(options: { readonly prefetch: boolean }): Promise<unknown> };
  readonly onStatus?: (event: PullStatusEvent) => void;
  readonly timers?: Timers;
  readonly deltaEveryMs?: number;
  readonly fullEveryMs?: number;
}

export interface PullWish {
  readonly full?: boolean;
  /** Ignores the server wait and the state of the network, for this pull only; lost when a pull is running already. */
  readonly force?: boolean;
  /** Bring the stored replies up to date afterwards. */
  readonly refresh?: boolean;
}

type Wanted = Required<PullWish> & Pick<PullTurn, 'changesOnly'>;

export interface FinishedPull extends PullReport {
  /** Epoch ms. */
  readonly at: number;
}

export interface PullSync {
  start(): void;
  /** Ends the pulls for good, without waiting for a running one. */
  stop(): void;
  runNow(wish?: PullWish): Promise<PullReport>;
  /** A full pull soon: after a sign-in, or when changes made here need one. */
  requestFull(): void;
  /** Abandons the running pull, since the login token is about to change; new pulls wait until it has, or for a minute. */
  cancelRunning(why?: string): void;
  /** Lets pulls go on after a switch of the business that failed. */
  releaseHold(): void;
  /** The server answers again. */
  onReconnect(): void;
  isFullDue(): boolean;
  lastReport(): FinishedPull | null;
  status(): PullSyncStatus;
  /** Settles when no pull runs; never fails. */
  whenIdle(): Promise<void>;
}

export interface PullSyncStatus {
  readonly running: boolean;
  readonly lastFull: number | null;
  readonly lastPull: number | null;
  readonly watermark: number | null;
  readonly last: FinishedPull | null;
  readonly clockWrong: boolean;
}

const DELTA_EVERY_MS = 120_000;
const FULL_EVERY_MS = 1_800_000;
const RECONNECT_RETRY_MS = 10_000;
/** The longest that new pulls wait for the answer to a business switch. */
const SWITCH_HOLD_MS = 60_000;
const SOON_MS = 1;
/** Reasons for a skipped pull that soon pass by themselves. */
const RETRY_REASONS: ReadonlySet<string | undefined> = new Set(['backoff', 'offline', 'leaseBusy', 'switching']);
/** Reasons after which no pull for the server's return is needed: nobody is signed in, or the account is being closed. */
const NO_MORE_REASONS: ReadonlySet<string | undefined> = new Set(['noSession', 'stopped']);

interface RunningPull {
  readonly report: Promise<PullReport>;
  readonly owner: Session | null;
  readonly full: boolean;
}

function changedCollectionsOf({ result, kind, applied }: PullReport): readonly string[] {
  if (result !== 'done') return [];
  const rows = Object.entries(applied?.entities ?? {});
  const changed = rows.flatMap(([name, { written, deleted }]) => (written + deleted > 0 ? [name] : []));
  const all = [...new Set([...changed, ...(applied?.snapshots ?? [])])];
  return all.length === 0 && kind === 'full' ? ['*'] : all;
}

export function createPullSync(deps: PullSyncDeps): PullSync {
  const { transport, applier, syncState, syncLock, clock, getSession, trusted, cacheRefresher, log = () => {} } = deps;
  if (!transport || !applier || !syncState || !syncLock || !clock || !getSession) {
    throw new TypeError('createPullSync: missing dependency');
  }
  const { timers = backgroundTimers, deltaEveryMs = DELTA_EVERY_MS, fullEveryMs = FULL_EVERY_MS } = deps;
  const marks = createPullMarks({ syncState, now: clock.now, fullEveryMs });
  const pullOnce = createOnePull(deps, marks);

  let started = false;
  let halted = false;
  let current: RunningPull | null = null;
  let generation = 0; // raised when a running pull is given up
  let wantFull = false;
  let wantRefresh = false;
  let again = false; // somebody asked while a pull ran
  let reconnectDue = false; // from the server's return until one pull has run
  let last: FinishedPull | null = null;

  const waits = {
    soon: createWait(),
    changes: createWait(),
    rhythm: createWait(),
    retry: createWait(),
    hold: createWait(),
    first: createWait(),
  };

  function createWait() {
    let handle: TimerHandle | null = null; // null when the timer doesn't run
    return {
      isOn: () => handle !== null,
      end() {
        if (handle !== null) timers.clearTimeout(handle);
        handle = null;
      },
      begin(ms: number, then: () => void) {
        handle = timers.setTimeout(() => {
          handle = null;
          then();
        }, ms);
      },
    };
  }

  const isRunning = () => started && !halted;

  function soon(): void {
    if (isRunning() && !waits.soon.isOn()) waits.soon.begin(SOON_MS, () => void run());
  }

  /** Starts a pull after the running one, else soon. */
  function next(): void {
    if (current) again = true;
    else soon();
  }

  function tick(): void {
    if (isRunning()) waits.rhythm.begin(deltaEveryMs, () => void run().then(tick));
  }

  function armReconnectRetry(): void {
    if (!isRunning() || waits.retry.isOn()) return;
    waits.retry.begin(RECONNECT_RETRY_MS, () => {
      if (!reconnectDue || halted) return;
      wantRefresh = true;
      if (current) again = true;
      else void run();
    });
  }

  function run({ full = false, force = false, refresh = false }: PullWish = {}): Promise<PullReport> {
    wantFull ||= full;
    wantRefresh ||= refresh;
    if (current) {
      again = true;
      return current.report;
    }
    const wanted = { full: wantFull, force, refresh: wantRefresh, changesOnly: false };
    wantFull = false;
    wantRefresh = false;
    return begin(wanted);
  }

  function begin(wanted: Wanted): Promise<PullReport> {
    const own = generation;
    const report = Promise.resolve().then(() => runToEnd(wanted, () => generation !== own));
    current = { report, owner: getSession() ?? null, full: wanted.full };
    return report;
  }

  /** Pulls the changes after a full pull that failed. The full one is tried again in the usual rhythm. */
  function followWithChanges({ result, kind }: PullReport): void {
    if (result !== 'failed' || kind !== 'full' || !isRunning() || waits.changes.isOn()) return;
    if (!marks.canFollow(getSession()?.businessId ?? null)) return;
    waits.changes.begin(SOON_MS, () => {
      if (!current) void begin({ full: false, force: false, refresh: false, changesOnly: true });
    });
  }

  /** Repeats a failed first pull soon, since a till without a catalog can't sell anything. */
  function tryFirstAgain({ result, reason }: PullReport): void {
    const isVain = result === 'failed' || (result === 'skipped' && reason !== undefined && RETRY_REASONS.has(reason));
    if (!isVain || !isRunning() || waits.first.isOn() || marks.canFollow(getSession()?.businessId ?? null)) return;
    waits.first.begin(RECONNECT_RETRY_MS, () => void run());
  }

  async function runToEnd(wanted: Wanted, isAbandoned: () => boolean): Promise<PullReport> {
    const report = await pullOnce({
      ...wanted,
      isStopped: () => halted,
      isHeld: waits.hold.isOn,
      isAbandoned,
    }).catch((error: unknown): PullReport => {
      log('pull-error', { message: errorTextOf(error) });
      return { result: 'failed', reason: 'error' };
    });
    if (isAbandoned()) {
      const givenUp: PullReport = { ...report, result: 'skipped', reason: 'superseded' };
      logPull(givenUp);
      return givenUp;
    }
    const isDone = report.result === 'done';
    if (wanted.full && !isDone) wantFull = true;
    await refreshReplies(report, wanted.refresh);
    settleReconnect(report);
    finish(report);
    if (isAbandoned()) return report;
    goOn();
    followWithChanges(report);
    tryFirstAgain(report);
    return report;
  }

  async function refreshReplies({ result, kind, reason }: PullReport, wanted: boolean): Promise<void> {
    const isFullDone = result === 'done' && kind === 'full';
    if (halted || !cacheRefresher || result === 'sessionLost' || reason === 'noSession' || !(wanted || isFullDone)) return;
    try {
      await cacheRefresher.refresh({ prefetch: isFullDone });
    } catch (error) {
      noteLoss(error); // the screens keep the replies they have
    }
  }

  function settleReconnect({ result, reason }: PullReport): void {
    if (!reconnectDue) return;
    if (result !== 'skipped' || NO_MORE_REASONS.has(reason)) reconnectDue = false;
    else if (RETRY_REASONS.has(reason)) armReconnectRetry();
  }

  function finish(report: PullReport): void {
    const { result, kind = null, reason = null } = report;
    last = { ...report, at: clock.now() };
    if (result === 'failed') quietly(() => marks.noteFailed(reason ?? 'failed'));
    quietly(() => {
      const changed = changedCollectionsOf(report);
      deps.onStatus?.({
        result,
        kind,
        reason,
        catalogChanged: changed.length > 0,
        changed,
        lastFull: marks.timeOf(PullKey.LastFull),
        lastPull: marks.timeOf(PullKey.LastDelta),
        clockWrong: isClockWrong(),
      });
    });
    logPull(report);
  }

  function logPull({ result, kind, reason, ms }: PullReport): void {
    log('pull', { result, kind, reason, ms });
  }

  function goOn(): void {
    current = null;
    if (!again || halted) return;
    again = false;
    if (started) soon();
    else void run();
  }

  function abandonRunning(why: string): void {
    generation += 1;
    if (!current) return;
    log('pull-abandoned', { why });
    // An abandoned full pull stays due, should the session stay the same after all.
    wantFull ||= current.full;
    current = null;
    again = false;
  }

  const isClockWrong = () => trusted?.isClockWrong() ?? false;

  return Object.freeze({
    start() {
      if (started || halted) return;
      started = true;
      tick();
      soon();
    },

    stop() {
      halted = true;
      for (const wait of Object.values(waits)) wait.end();
    },

    runNow: run,

    requestFull() {
      wantFull = true;
      waits.hold.end();
      if (current && isOtherSession(current.owner, getSession())) abandonRunning('sessionChanged');
      next();
    },

    cancelRunning(why = 'switch') {
      abandonRunning(why);
      waits.hold.end();
      if (!halted) waits.hold.begin(SWITCH_HOLD_MS, soon);
    },

    releaseHold() {
      if (!waits.hold.isOn()) return;
      waits.hold.end();
      soon();
    },

    onReconnect() {
      wantRefresh = true;
      reconnectDue = true;
      next();
    },

    isFullDue: () => marks.isFullDue(getSession()?.businessId ?? null),
    lastReport: () => last,
    status: () => ({
      running: current !== null,
      lastFull: marks.timeOf(PullKey.LastFull),
      lastPull: marks.timeOf(PullKey.LastDelta),
      watermark: marks.timeOf(PullKey.Watermark),
      last,
      clockWrong: isClockWrong(),
    }),

    async whenIdle() {
      while (current) await current.report;
    },
  } satisfies PullSync);
}
