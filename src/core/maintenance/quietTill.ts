// Every step of the maintenance thread begins only while nobody is at the till, and says so in the sale flag, so that the
// data worker's own background writes don't line up behind the step's disk flush. A short step is over before a drive
// notices; after a long one the drive gets twice its time to finish writing.

import type { Clock } from '../../contracts/clock.ts';
import {
  COOLDOWN_MAX_MS,
  idleForMs,
  readSaleFlag,
  type SaleFlag,
  setMaintenanceBusy,
  setMaintenanceCooldown,
} from './saleFlag.ts';

export interface QuietTill {
  readonly flag: SaleFlag;
  readonly clock: Clock;
  /** Lets incoming messages be received meanwhile; 0 = for one turn. */
  readonly sleep: (ms: number) => Promise<unknown>;
  /** The thread's own quiet time before a step. */
  readonly quietMs: number;
}

/** True once somebody wants the running operation to end. */
export type StopTest = () => boolean;

const QUIET_POLL_MS = 5;
const COOLDOWN_FROM_MS = 5;
const COOLDOWN_FACTOR = 2;

export const STEP_WAIT_MS = 60_000; // the longest a step waits for its quiet moment when its caller names no time

export function isQuiet({ flag, clock }: QuietTill, quietMs: number): boolean {
  return idleForMs(flag, clock.now()) >= quietMs && readSaleFlag(flag).inFlight <= 0;
}

/** Whether a step may start now; false when the till wasn't quiet in time or the wait was stopped. */
export async function waitForQuiet(till: QuietTill, stopped: StopTest, longestMs: number, quietMs: number): Promise<boolean> {
  const startedAt = till.clock.elapsed();
  while (!stopped()) {
    if (isQuiet(till, quietMs)) return true;
    if (till.clock.elapsed() - startedAt > longestMs) return false;
    await till.sleep(QUIET_POLL_MS);
  }
  return false;
}

export function inMaintenance<T>({ flag, clock }: QuietTill, step: () => T): T {
  const startedAt = clock.elapsed();
  setMaintenanceBusy(flag, true);
  try {
    return step();
  } finally {
    const ms = clock.elapsed() - startedAt;
    if (ms > COOLDOWN_FROM_MS) {
      setMaintenanceCooldown(flag, clock.now() + Math.min(COOLDOWN_MAX_MS, COOLDOWN_FACTOR * ms));
    }
    setMaintenanceBusy(flag, false);
  }
}
