// How long the last requests took: the data behind a shop's complaint that the till is slow.

import type { Clock } from '../../../../contracts/clock.ts';

export interface RequestTiming {
  readonly method: string;
  readonly path: string;
  readonly ms: number;
  readonly ok: boolean;
  readonly kind: 'sale' | 'shift' | 'background' | 'other';
  readonly source: string;
  /** Epoch ms. */
  readonly at: number;
}

/** Shows a span of time in the browser's performance tools. */
export type TimingMark = (name: string, start: number, end: number) => void;

export interface Timings {
  all(): readonly RequestTiming[];
  note(timing: Omit<RequestTiming, 'ms' | 'at'>, start: number): void;
  clear(): void;
}

const TIMINGS_KEPT = 200;

export function createTimings({ now, elapsed }: Clock, mark: TimingMark): Timings {
  let kept: readonly RequestTiming[] = [];
  return Object.freeze<Timings>({
    all: () => kept,
    note(timing, start) {
      const end = elapsed();
      const ms = Math.round((end - start) * 10) / 10;
      kept = [...kept.slice(1 - TIMINGS_KEPT), Object.freeze({ ...timing, ms, at: now() })];
      mark(`dsk:${timing.method} ${timing.path}`, start, end);
    },
    clear() {
      kept = [];
    },
  });
}
