// What the upload strip remembers between two status messages: that something has waited, what the last figures lacked, and the time, by
// which waiting items become overdue.

import type { Clock, Timers } from '../../../contracts/clock.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { PageEvents } from '../../base/pageEvents.ts';
import type { SyncStatusStore } from '../../base/status/syncStatusStore.ts';
import type { StripInput } from './uploadStrip.ts';

export interface StripDeskDeps {
  readonly status: SyncStatusStore;
  readonly events: Pick<PageEvents, 'on'>;
  readonly clock: Clock;
  readonly timers: Timers;
}

export interface StripDesk extends Desk<StripInput> {
  /**
   * Called when another screen opens: what the figures of the last one lacked doesn't apply there, since most lists include the bills of
   * this computer.
   */
  leaveScreen(): void;
}

const STRIP_UPLOADED_MS = 3_000;
const STRIP_TICK_MS = 30_000; // how late the alarm may be

export function createStripDesk({ status, events, clock, timers }: StripDeskDeps): StripDesk {
  const { change, view, subscribe } = createView<StripInput>({
    snapshot: status.getSnapshot(),
    now: clock.now(),
    isDone: false,
    notUploaded: null,
  });

  function open(): () => void {
    let done: unknown = null;
    let tick: unknown = null;

    function note(snapshot = status.getSnapshot()): void {
      const { unsent, conflicts } = view().snapshot;
      const hasJustGone = unsent > 0 && snapshot.unsent === 0;
      timers.clearTimeout(tick);
      if (snapshot.unsent > 0) {
        tick = timers.setTimeout(() => note(), STRIP_TICK_MS);
        change({ snapshot, now: clock.now(), isDone: false });
        return;
      }
      change({ snapshot, isDone: hasJustGone || view().isDone });
      if (!hasJustGone) return;
      if (conflicts >= unsent) change({ notUploaded: null }); // discarded: items that are sent again no longer count as refused
      timers.clearTimeout(done);
      done = timers.setTimeout(() => change({ isDone: false }), STRIP_UPLOADED_MS);
    }

    const stops = [
      status.subscribe(note),
      events.on('zelmar:notUploaded', (figures) =>
        change({ notUploaded: figures && figures.bills + figures.refunds > 0 ? figures : null }),
      ),
    ];
    note();
    return () => {
      for (const stop of stops) stop();
      timers.clearTimeout(done);
      timers.clearTimeout(tick);
    };
  }

  return Object.freeze<StripDesk>({ view, subscribe, open, leaveScreen: () => change({ notUploaded: null }) });
}
