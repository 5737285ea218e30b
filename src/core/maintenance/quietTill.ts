// Starts the steps of the maintenance thread only while nobody uses the till, and marks them in the sale flag, so that the data
// worker's own background writes don't queue behind a step's disk flush. After a long step the mark stays for twice as long as
// the step took, because the drive is still writing.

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
  /** Incoming messages are received meanwhile; 0 waits for one turn of the event loop. */
  readonly sleep: (ms: number) => Promise<unknown>;
  /** How long the till must have been quiet before a step. */
  readonly quietMs: number;
}

/** True once the running operation has been asked to stop. */
export type StopTest = () => boolean;

const QUIET_POLL_MS = 5;
const COOLDOWN_FROM_MS = 5;
const COOLDOWN_FACTOR = 2;

export const STEP_WAIT_MS = 60_000; // how long a step waits for a quiet till unless its caller sets a time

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
