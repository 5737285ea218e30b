// The goods to buy before they run out. The server works the list out, so nothing is shown without it: when a list can't be read again, the
// old one is removed, or somebody would buy by outdated figures.

import type { Timers } from '../../../../../contracts/clock.ts';
import type { Log } from '../../../../../contracts/log.ts';
import type { ReorderReply } from '../../../../../rules/shop/reports/reorderReply.ts';
import { isNetworkError } from '../../../../base/api/apiError.ts';
import type { ReportCalls } from '../../../../base/api/reports.ts';
import { createView } from '../../../../base/desk.ts';

export type Failure = 'offline' | 'error';

export interface ReorderState {
  readonly loading: boolean;
  readonly reply: ReorderReply | null;
  readonly failed: Failure | null;
  /** True for a moment after the settings were saved. */
  readonly justSaved: boolean;
}

export interface ReorderDeskDeps {
  readonly fetchReorderList: ReportCalls['fetchReorderList'];
  readonly isOnline: () => boolean;
  readonly timers: Timers;
  readonly log: Log;
}

export type ReorderShown =
  | { readonly kind: 'hidden' | 'loading' | Failure }
  | { readonly kind: 'stockOff' | 'littleHistory' | 'nothing'; readonly reply: ReorderReply }
  | { readonly kind: 'list'; readonly reply: ReorderReply; readonly isRough: boolean };

const START_AFTER_MS = 30; // ms, so that a user who only passes through the page causes no request
const SAVED_SHOWN_MS = 3000;

export function createReorderDesk({ fetchReorderList, isOnline, timers, log }: ReorderDeskDeps) {
  const { change, ...shown } = createView<ReorderState>({ loading: false, reply: null, failed: null, justSaved: false });
  let read = 0; // counts the requests: only the answer to the latest one is used

  async function loadReorderList(refresh: boolean): Promise<Pick<ReorderState, 'reply' | 'failed'>> {
    try {
      const reply = await fetchReorderList(refresh);
      if (!reply) log('reports.reorderWithoutItems', {});
      return { reply, failed: reply ? null : 'error' };
    } catch (error) {
      log('reports.reorderNotRead', { error: String(error) });
      return { reply: null, failed: isNetworkError(error) || !isOnline() ? 'offline' : 'error' };
    }
  }

  async function load(refresh = false): Promise<void> {
    read += 1;
    const own = read;
    change({ loading: true, failed: null });
    const answer = await loadReorderList(refresh);
    if (own === read) change({ ...answer, loading: false });
  }

  return Object.freeze({
    ...shown,
    load,
    /** Starts loading, for a user who may see the list; returns the function that ends it. */
    begin() {
      change({ loading: true });
      const start = timers.setTimeout(() => void load(), START_AFTER_MS);
      return () => {
        timers.clearTimeout(start);
        read += 1;
      };
    },
    /** `reply` is the new list, which the server usually sends in answer to new settings. */
    settingsSaved(reply: ReorderReply | null) {
      read += 1;
      change({ justSaved: true, ...(reply && { reply, failed: null, loading: false }) });
      timers.setTimeout(() => change({ justSaved: false }), SAVED_SHOWN_MS);
      if (!reply) void load(true);
    },
  });
}

export function reorderView(canView: boolean, { reply, failed }: Pick<ReorderState, 'reply' | 'failed'>): ReorderShown {
  if (!canView) return { kind: 'hidden' };
  if (failed !== null) return { kind: failed };
  if (reply === null) return { kind: 'loading' };
  if (reply.state === 'stockOff') return { kind: 'stockOff', reply };
  const isRough = reply.state === 'littleHistory';
  if (reply.items.length > 0) return { kind: 'list', reply, isRough };
  return { kind: isRough ? 'littleHistory' : 'nothing', reply };
}
