// Collects small background values and writes them together, every three seconds at most and only while the cashier pauses: each
// write of its own would flush the disk, and a bill paid at that moment would wait for it. Only for values that may be lost at a
// power cut because they are made again; never for anything of a sale.

import type { TimerHandle, Timers } from '../../../contracts/clock.ts';
import type { KvStore } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import { backgroundTimers } from '../../clock/backgroundTimers.ts';
import { errorTextOf } from '../../errorCode.ts';
import { noteLoss } from '../../quietly.ts';

export interface DeferredKvDeps {
  readonly store: Pick<KvStore, 'get' | 'set'>;
  readonly transaction?: (write: () => void) => void;
  /** Settles when a background write may start. */
  readonly turn?: () => Promise<unknown>;
  readonly timers?: Timers;
  readonly everyMs?: number;
  readonly log?: Log;
}

export interface DeferredKv {
  /** The waiting value first, then the stored one. */
  get(key: string): string | undefined;
  set(key: string, value: unknown): void;
  /** Writes all waiting values at once; returns how many, 0 when the write failed. */
  flushNow(): number;
  readonly pending: number;
  readonly flushes: number;
  stop(): Promise<void>;
}

const FLUSH_EVERY_MS = 3_000;
const MESSAGE_MAX = 120;

export function createDeferredKv(deps: DeferredKvDeps): DeferredKv {
  const { store, transaction = (write) => write(), turn = async () => {}, timers = backgroundTimers } = deps;
  const { everyMs = FLUSH_EVERY_MS, log } = deps;
  if (typeof store?.get !== 'function' || typeof store.set !== 'function') {
    throw new TypeError('createDeferredKv: store required');
  }
  let waiting = new Map<string, string>();
  let timer: TimerHandle | null = null;
  let flushing = false; // waits for its turn or writes
  let stopped = false;
  let flushes = 0;

  function arm(): void {
    if (timer === null && !flushing && !stopped) timer = timers.setTimeout(flush, Math.max(0, everyMs));
  }

  async function flush(): Promise<void> {
    timer = null;
    flushing = true;
    await turn().catch(noteLoss);
    if (!stopped) flushNow();
    flushing = false;
    if (waiting.size > 0) arm();
  }

  function failed(taken: ReadonlyMap<string, string>, error: unknown): void {
    waiting = new Map([...taken, ...waiting]); // a newer value wins
    try {
      log?.('deferred-kv-failed', { message: errorTextOf(error).slice(0, MESSAGE_MAX) });
    } catch {
      // the values matter more than their log
    }
  }

  function flushNow(): number {
    if (waiting.size === 0) return 0;
    const taken = waiting;
    waiting = new Map();
    try {
      transaction(() => {
        for (const [key, value] of taken) store.set(key, value);
      });
    } catch (error) {
      failed(taken, error);
      return 0;
    }
    flushes += 1;
    return taken.size;
  }

  return Object.freeze({
    get: (key) => waiting.get(key) ?? store.get(key),
    set(key, value) {
      waiting.set(key, String(value));
      arm();
    },
    flushNow,
    get pending() {
      return waiting.size;
    },
    get flushes() {
      return flushes;
    },
    async stop() {
      stopped = true;
      if (timer !== null) timers.clearTimeout(timer);
      timer = null;
      flushNow();
    },
  } satisfies DeferredKv);
}
