// Decides when the outbox is uploaded: soon after a bill, when a wait is over, when the server is back, and once a minute in any
// case. Only the data core that holds the account's lease uploads, or two copies of the program would send every bill twice.
// Uploads that nobody asked for wait for a pause at the till.

import type { Clock, TimerHandle, Timers } from '../../../contracts/clock.ts';
import type { DbLease } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import { backgroundTimers } from '../../clock/backgroundTimers.ts';
import { lost, noteLoss } from '../../quietly.ts';
import type { DrainReport, SyncEngine } from '../../sync/drain/syncEngine.ts';

export interface SchedulerDeps {
  readonly engine: Pick<SyncEngine, 'drain' | 'offerRerun'> & { status(): { readonly nextRetryAt: number | null } };
  readonly lease: DbLease;
  readonly leaseOwner: string;
  readonly clock: Pick<Clock, 'now'>;
  readonly timers?: Timers;
  readonly isServerReachable?: () => boolean;
  readonly probe?: () => Promise<unknown>;
  readonly log?: Log;
  /** Awaited before a drain that the user didn't ask for. */
  readonly waitTurn?: () => Promise<unknown>;
  /** Whether the lease may be written now, given the ms since it last was. */
  readonly leaseWriteOk?: (ageMs: number) => boolean;
  readonly idleMs?: number;
  readonly debounceMs?: number;
  readonly heartbeatMs?: number;
  readonly probeMs?: number;
}

export interface DrainScheduler {
  start(): void;
  /** After a local write: the running drain takes it along, or one starts in a moment. */
  nudge(): void;
  /** A drain now, also before `start`; undefined when this core may not upload or the drain failed. */
  runNow(options?: { readonly urgent?: boolean }): Promise<DrainReport | undefined>;
  /** Ends when no drain runs. */
  settled(): Promise<void>;
  /** Stops for good; settles once the running drain has ended. */
  stop(): Promise<void>;
  readonly holdsLease: boolean;
}

const IDLE_DRAIN_MS = 60_000;
const NUDGE_DEBOUNCE_MS = 1_000; // the bill, its payment and its order code then go up together
const LEASE_HEARTBEAT_MS = 20_000; // a third of the time after which the lease may be taken over
const PROBE_EVERY_MS = 30_000;
const FIRST_PROBE_MS = 2_000; // most outages are short; each further probe waits twice as long
const MIN_DELAY_MS = 1_000; // a retry time in the past must not make the drain run in circles
const LEASE_RETRY_MS = 2_000;

type TimerName = 'drain' | 'nudge' | 'heartbeat' | 'probe';

interface Run {
  readonly isManual?: boolean;
  readonly isNudge?: boolean;
  readonly urgent?: boolean;
}

export function createSyncScheduler(deps: SchedulerDeps): DrainScheduler {
  const { engine, lease, leaseOwner, clock, timers = backgroundTimers, isServerReachable, probe, log, waitTurn } = deps;
  const { idleMs = IDLE_DRAIN_MS, debounceMs = NUDGE_DEBOUNCE_MS } = deps;
  const { heartbeatMs = LEASE_HEARTBEAT_MS, probeMs = PROBE_EVERY_MS } = deps;

  const handles = new Map<TimerName, TimerHandle>();
  let started = false;
  let halted = false; // by `stop`, for good
  let holdsLease = false;
  let leaseWrittenAt = Number.NEGATIVE_INFINITY;
  let current: Promise<DrainReport | undefined> | null = null;
  let again = false; // a nudge came after the running drain had decided to stop

  const isRunning = () => started && !halted;

  /** Replaces the timer of that name. */
  function setTimer(name: TimerName, ms: number, fn: () => void): void {
    timers.clearTimeout(handles.get(name));
    handles.set(
      name,
      timers.setTimeout(() => {
        handles.delete(name);
        fn();
      }, ms),
    );
  }

  function takeLease(now: number): boolean {
    try {
      return (holdsLease && lease.heartbeat(leaseOwner, now)) || lease.acquire(leaseOwner, now);
    } catch (error) {
      noteLoss(error);
      return false; // the next beat or drain tries again
    }
  }

  /** True when this core holds the lease. One written a moment ago can't have been taken, so most drains don't write it again. */
  function ensureLease({ isHeartbeat }: { readonly isHeartbeat: boolean }): boolean {
    const now = clock.now();
    if (!isHeartbeat && holdsLease && now - leaseWrittenAt < heartbeatMs) return true;
    holdsLease = takeLease(now);
    if (holdsLease) leaseWrittenAt = now;
    return holdsLease;
  }

  function nextDelay(): number {
    let nextRetryAt: number | null = null;
    try {
      nextRetryAt = engine.status().nextRetryAt;
    } catch (error) {
      noteLoss(error); // the usual delay then
    }
    return nextRetryAt === null ? idleMs : Math.min(idleMs, nextRetryAt - clock.now());
  }

  function scheduleDrain(ms: number): void {
    if (isRunning()) setTimer('drain', Math.max(MIN_DELAY_MS, ms), () => run({}));
  }

  async function drain(urgent: boolean | undefined): Promise<DrainReport | undefined> {
    const report = await engine.drain({ urgent }).catch(lost(undefined));
    current = null;
    const isAskedAgain = again;
    again = false;
    scheduleDrain(isAskedAgain ? MIN_DELAY_MS : nextDelay());
    return report;
  }

  async function run({ isManual = false, isNudge = false, urgent }: Run): Promise<DrainReport | undefined> {
    const isOff = () => halted || (!started && !isManual);
    if (isOff()) return undefined;
    if (!isManual && !current && waitTurn) {
      await waitTurn().catch(noteLoss);
      if (isOff()) return undefined;
    }
    if (current) {
      if (!engine.offerRerun() && isNudge) again = true;
      return current;
    }
    if (!ensureLease({ isHeartbeat: false })) {
      log?.('lease-busy');
      scheduleDrain(idleMs);
      return undefined;
    }
    current = drain(urgent);
    return current;
  }

  function mayWriteLease(): boolean {
    try {
      return deps.leaseWriteOk?.(clock.now() - leaseWrittenAt) !== false;
    } catch (error) {
      noteLoss(error);
      return true; // a lost lease is worse than a write at the wrong moment
    }
  }

  function beat(): void {
    if (!isRunning()) return;
    if (holdsLease && !mayWriteLease()) {
      setTimer('heartbeat', LEASE_RETRY_MS, beat);
      return;
    }
    const wasOthers = !holdsLease;
    const isMine = ensureLease({ isHeartbeat: true });
    if (wasOthers && isMine && handles.has('drain')) scheduleDrain(MIN_DELAY_MS); // the other copy may have left bills to upload
    setTimer('heartbeat', heartbeatMs, beat);
  }

  function probeLoop(waitMs = Math.min(FIRST_PROBE_MS, probeMs)): void {
    if (!isRunning()) return;
    setTimer('probe', waitMs, async () => {
      const isLost = isServerReachable?.() === false;
      if (isLost) await probe?.().catch(noteLoss);
      probeLoop(isLost ? Math.min(2 * waitMs, probeMs) : undefined);
    });
  }

  return Object.freeze({
    start() {
      if (started || halted) return;
      started = true;
      beat();
      probeLoop();
      run({});
    },
    nudge() {
      if (!isRunning() || engine.offerRerun() || handles.has('nudge')) return;
      setTimer('nudge', debounceMs, () => run({ isNudge: true }));
    },
    runNow: ({ urgent } = {}) => run({ isManual: true, urgent }),
    async settled() {
      while (current) await current;
    },
    async stop() {
      halted = true;
      for (const handle of handles.values()) timers.clearTimeout(handle);
      handles.clear();
      await current;
      try {
        if (holdsLease) lease.release(leaseOwner);
      } catch (error) {
        noteLoss(error); // the lease expires within a minute
      }
      holdsLease = false;
    },
    get holdsLease() {
      return holdsLease;
    },
  } satisfies DrainScheduler);
}
