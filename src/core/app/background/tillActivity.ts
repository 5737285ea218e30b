// Tracks what the cashier is doing, so that no background write ever holds up a receipt. Three gates use it: background writes
// wait until the till has been quiet for 2 s, background reads only wait for a bill, and reports let the screens' own reads go
// first.

import type { Clock, Timers } from '../../../contracts/clock.ts';
import type { MaintenanceThread } from '../../maintenance/maintenanceThread.ts';
import { idleForMs, maintenanceBusy, noteActivity, type SaleFlag, saleEnd, saleStart } from '../../maintenance/saleFlag.ts';
import { BACKGROUND_GAP_MS, type BackgroundGate, createBackgroundGate, MAX_HOLD_MS, SALE_QUIET_MS } from './backgroundGate.ts';

export interface TillActivityDeps {
  readonly clock: Clock;
  readonly timers: Timers;
  /** Shared with the maintenance thread. */
  readonly flag: SaleFlag;
  /** Null until the thread exists, and without one. */
  readonly maintenance: () => Pick<MaintenanceThread, 'stepsInFlight' | 'copyInFlight'> | null;
}

export interface TillActivity {
  /** The cashier tapped, typed or opened a screen of the sale. */
  noteActivity(): void;
  /** Called before each request that writes; returns the function to call after it. */
  writeStarted(): () => void;
  /** Called before and after each read of a screen, except for reports. */
  screenReadStarted(): void;
  screenReadEnded(): void;

  /** Background writes wait here. */
  readonly backgroundGate: BackgroundGate;
  /** Background reads wait here, and so does the writing of the very first catalog. */
  readonly readLane: BackgroundGate;
  readonly reportLane: BackgroundGate;

  gateClosed(): boolean;
  /** Whether there is a gap between two bills in which one small step may go after a long hold. */
  starveOk(): boolean;
  saleBusy(): boolean;
  /** Ms since the last bill or tap; 0 while a bill is being saved. */
  idleFor(): number;
  /** Whether the lease may be written now, given the ms since its last write. */
  leaseWriteOk(ageMs: number): boolean;
}

export const WRITE_GATE_QUIET_MS = 2_000;
const SAVE_MAX_MS = 3_000; // a longer write waits for the server, not for the disk: background jobs go on
const GATE_STARVE_MS = 10_000; // a till that bills without a pause still uploads, in the gaps
const GATE_STARVE_EVERY_MS = 300;
export const GATE_STARVE_QUIET_MS = 100;
const GATE_DUTY = 2; // after a step the disk rests for twice its time
const SCREEN_READ_QUIET_MS = 60;
const REPORT_HOLD_MAX_MS = 400;
const LEASE_WAIT_MAX_MS = 40_000;
const LEASE_FORCE_MS = 52_000; // another process may take the lease after 60 s without a write

const NEVER = Number.NEGATIVE_INFINITY;

export function createTillActivity({ clock, timers, flag, maintenance }: TillActivityDeps): TillActivity {
  let writesInFlight = 0;
  let saving = 0; // of these, the ones that may still need the disk
  let lastWriteEndAt = NEVER;
  let lastActivityAt = NEVER;
  let screenReadsInFlight = 0;
  let lastScreenReadAt = NEVER;

  const since = (at: number) => clock.elapsed() - at;

  function maintains(): boolean {
    const thread = maintenance();
    return maintenanceBusy(flag, clock.now()) || (thread !== null && (thread.stepsInFlight > 0 || thread.copyInFlight));
  }

  const isQuietFor = (ms: number) => saving === 0 && since(lastActivityAt) >= ms && !maintains();
  const gateClosed = () => !isQuietFor(WRITE_GATE_QUIET_MS);
  const starveOk = () => isQuietFor(GATE_STARVE_QUIET_MS);

  const platform = {
    now: () => clock.elapsed(),
    later: (fn: () => void, ms: number) => void timers.setTimeout(fn, ms),
  };
  const backgroundGate = createBackgroundGate({
    ...platform,
    closed: gateClosed,
    starveMs: GATE_STARVE_MS,
    starveEveryMs: GATE_STARVE_EVERY_MS,
    starveOk,
    gapMs: BACKGROUND_GAP_MS,
    duty: GATE_DUTY,
  });
  const readLane = createBackgroundGate({
    ...platform,
    busy: () => saving > 0 || since(lastWriteEndAt) < SALE_QUIET_MS || maintains(),
    gapMs: BACKGROUND_GAP_MS,
    maxHoldMs: MAX_HOLD_MS,
  });
  const reportLane = createBackgroundGate({
    ...platform,
    busy: () => screenReadsInFlight > 0 || since(lastScreenReadAt) < SCREEN_READ_QUIET_MS,
    maxHoldMs: REPORT_HOLD_MAX_MS,
  });

  function note(): void {
    lastActivityAt = clock.elapsed();
    noteActivity(flag, clock.now());
  }

  return Object.freeze({
    noteActivity: note,
    writeStarted() {
      let isSaving = true;
      function saved(): void {
        if (!isSaving) return;
        isSaving = false;
        saving -= 1;
        saleEnd(flag, clock.now());
      }
      writesInFlight += 1;
      saving += 1;
      lastActivityAt = clock.elapsed();
      saleStart(flag, clock.now());
      const longest = timers.setTimeout(saved, SAVE_MAX_MS);
      return () => {
        timers.clearTimeout(longest);
        writesInFlight -= 1;
        saved();
        note();
        lastWriteEndAt = lastActivityAt;
      };
    },
    screenReadStarted() {
      screenReadsInFlight += 1;
    },
    screenReadEnded() {
      screenReadsInFlight -= 1;
      lastScreenReadAt = clock.elapsed();
    },
    backgroundGate,
    readLane,
    reportLane,
    gateClosed,
    starveOk,
    saleBusy: () => writesInFlight > 0,
    idleFor: () => idleForMs(flag, clock.now()),
    leaseWriteOk: (ageMs: number) =>
      ageMs >= LEASE_FORCE_MS || backgroundGate.isOpen() || (ageMs >= LEASE_WAIT_MAX_MS && starveOk()),
  } satisfies TillActivity);
}
