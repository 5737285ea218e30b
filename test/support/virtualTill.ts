// A till for tests of the maintenance steps: its time passes only while a step sleeps, so half a minute of quiet costs nothing.

import type { QuietTill } from '../../src/core/maintenance/quietTill.ts';
import { createSaleFlag } from '../../src/core/maintenance/saleFlag.ts';

export interface VirtualTill extends QuietTill {
  pass(ms: number): void;
  /** Calls `event` when this time is reached, during the sleep in which that happens. */
  at(ms: number, event: () => void): void;
}

export function createVirtualTill(quietMs: number): VirtualTill {
  let now = 0;
  let events: { readonly ms: number; readonly event: () => void }[] = [];
  return {
    flag: createSaleFlag(0),
    quietMs,
    clock: { now: () => now, elapsed: () => now },
    pass(ms) {
      now += ms;
    },
    at(ms, event) {
      events.push({ ms, event });
    },
    async sleep(ms) {
      now += ms;
      const due = events.filter((entry) => entry.ms <= now);
      events = events.filter((entry) => entry.ms > now);
      for (const { event } of due) event();
    },
  };
}
