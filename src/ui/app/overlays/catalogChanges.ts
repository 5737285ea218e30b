// Makes open lists load again when the catalog was changed, here or at another till. Lists do so when the window comes to the front, so
// that event is sent to them. It waits while somebody types into a text field, but not for ever.

import type { Clock, Timers } from '../../../contracts/clock.ts';
import { onCatalogChange } from '../../base/status/catalogChange.ts';
import type { SyncStatusStore } from '../../base/status/syncStatusStore.ts';

export interface CatalogChangesDeps {
  readonly status: Pick<SyncStatusStore, 'getSnapshot' | 'subscribe'>;
  readonly clock: Pick<Clock, 'elapsed'>;
  readonly timers: Timers;
  /** When a key was last pressed in a text field, on the same clock. */
  readonly typedAt: () => number;
  /** Marks all cached products as outdated. */
  readonly mark: () => void;
  readonly refresh: () => void;
}

const TYPING_PAUSE_MS = 15_000;
const LONGEST_WAIT_MS = 60_000; // a busy counter scans without a pause, and would sell at the old price until it closes

export function watchCatalogChanges({ status, clock, timers, typedAt, mark, refresh }: CatalogChangesDeps): () => void {
  let waiting: unknown = null; // the timer of a refresh that waits until nobody types
  let wantedAt = 0; // since when it waits

  function refreshSoon(): void {
    const left = Math.min(typedAt() + TYPING_PAUSE_MS, wantedAt + LONGEST_WAIT_MS) - clock.elapsed();
    waiting = left > 0 ? timers.setTimeout(refreshSoon, left) : null;
    if (left <= 0) refresh();
  }

  const stop = onCatalogChange(status, () => {
    mark();
    if (waiting !== null) return;
    wantedAt = clock.elapsed();
    refreshSoon();
  });
  return () => {
    stop();
    timers.clearTimeout(waiting);
  };
}
