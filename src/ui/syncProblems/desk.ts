// The state and the actions of the page, without its look. Every action ends with a note about its result and a new list; only one action
// runs at a time, since some wait for a dialog that the user has to answer.

import type { Timers } from '../../contracts/clock.ts';
import { OutboxStatus } from '../../contracts/outbox.ts';
import type { DesktopRequest, ErrorReply, OkReply, RouterReply } from '../../contracts/requests.ts';
import {
  MAX_IDS,
  type ProblemItem,
  type ShownProblemsList,
  SyncProblemsUrl,
  UploadReason,
} from '../../contracts/syncProblems.ts';
import { isRecord, type JsonRecord, numberOf, recordOf, text } from '../../rules/values.ts';
import { createView, type Shown } from '../base/desk.ts';
import type { SyncProblemsKey } from '../locales/syncProblems/english.ts';

export interface DeskDeps {
  /** Sends a request to the data worker. */
  readonly request: (request: DesktopRequest) => Promise<RouterReply>;
  readonly timers: Timers;
}

/** One of the page's own texts, or the text of a refusal. */
export type Note =
  { readonly key: SyncProblemsKey; readonly count?: number; readonly file?: string | null } | { readonly words: string };

export interface DeskView {
  /** Null until the first one is read. */
  readonly list: ShownProblemsList | null;
  /** Why there is no list, or only the last one. */
  readonly failed: Note | null;
  readonly note: Note | null;
  readonly busy: boolean;
}

export interface Desk extends Shown<DeskView> {
  /** Called when something may have changed: loads the list at once, but not more often than every second. */
  refreshSoon(): void;
  refresh(): Promise<void>;
  retry(items: readonly ProblemItem[]): Promise<void>;
  replaceCustomer(item: ProblemItem): Promise<void>;
  save(): Promise<void>;
  discard(ids: readonly number[]): Promise<void>;
}

const REFRESH_GAP_MS = 1_000; // during an upload the status changes with every bill
const NOTE_MS = 20_000; // long enough to read the note twice, short enough that it doesn't outlive its subject
const NOT_CONFIRMED = 'NOT_CONFIRMED';
const NO_SESSION = 'NO_SESSION';

/** True when the item's customer was refused by the server and discarded here: a retry only brings him back, to be corrected first. */
export const lacksRefusedCustomer = ({ reason }: ProblemItem) => reason === UploadReason.CustomerRefused;

/** False also for a refund that was uploaded but has another amount on the server: it can only be looked at, not sent again. */
export const canSendAgain = (item: ProblemItem) =>
  item.canRetry && item.status !== OutboxStatus.Done && !lacksRefusedCustomer(item);

const isList = (data: unknown): data is ShownProblemsList =>
  isRecord(data) && Array.isArray(data.items) && isRecord(data.summary);

export function createDesk({ request, timers }: DeskDeps): Desk {
  const { change, ...shown } = createView<DeskView>({ list: null, failed: null, note: null, busy: false });
  let reading: Promise<void> | null = null;
  let isResting = false;
  /** True when something has changed since the list was last loaded automatically. */
  let hasChanged = false;

  async function read(): Promise<void> {
    const reply = await request({ method: 'GET', url: SyncProblemsUrl.List }).catch(() => null);
    if (reply?.ok && isList(reply.data)) return change({ list: reply.data, failed: null });
    // After a sign-out, the user's list must not stay on the screen.
    const isSignedOut = reply?.ok === false && reply.error.code?.endsWith(NO_SESSION);
    change(isSignedOut ? { list: null, failed: { words: reply.error.message } } : { failed: { key: 'failed' } });
  }

  async function refresh(): Promise<void> {
    await reading; // a list that is being read may be older than what has changed
    reading ??= read().finally(() => {
      reading = null;
    });
    await reading;
  }

  function refreshSoon(): void {
    hasChanged = true;
    if (isResting) return;
    hasChanged = false;
    isResting = true;
    void refresh();
    timers.setTimeout(() => {
      isResting = false;
      if (hasChanged) refreshSoon();
    }, REFRESH_GAP_MS);
  }

  const post = (url: SyncProblemsUrl, data: JsonRecord) => request({ method: 'POST', url, data });

  async function act(action: () => Promise<Note>): Promise<void> {
    if (shown.view().busy) return;
    change({ busy: true, note: null });
    const note = await action().catch((): Note => ({ key: 'wrong' }));
    await refresh();
    change({ busy: false, note });
    timers.setTimeout(() => {
      if (shown.view().note === note) change({ note: null });
    }, NOTE_MS);
  }

  return Object.freeze({
    ...shown,
    refreshSoon,
    refresh,

    retry: (items) =>
      act(async () => {
        const ids = items.map(({ id }) => id);
        let retried = 0;
        for (let from = 0; from < ids.length; from += MAX_IDS) {
          const reply = await post(SyncProblemsUrl.Retry, { ids: ids.slice(from, from + MAX_IDS) });
          if (!reply.ok) return refusalNote(reply);
          retried += doneBy(reply).count;
        }
        if (retried === 0) return { key: 'nothingToRetry' };
        return items.every(lacksRefusedCustomer) ? { key: 'customerBack' } : { key: 'retrying', count: retried };
      }),

    replaceCustomer: ({ id }) =>
      act(async () => {
        const reply = await post(SyncProblemsUrl.UseExisting, { id });
        return reply.ok ? { key: 'usedExisting' } : refusalNote(reply);
      }),

    save: () =>
      act(async () => {
        const reply = await post(SyncProblemsUrl.Export, {});
        return reply.ok ? { key: 'saved', ...doneBy(reply) } : refusalNote(reply);
      }),

    discard: (ids) =>
      act(async () => {
        const reply = await post(SyncProblemsUrl.Discard, { ids });
        return reply.ok ? { key: 'discarded', ...doneBy(reply) } : refusalNote(reply);
      }),
  } satisfies Desk);
}

/** The number of items that an action has changed, and the file that it has written. */
function doneBy({ data }: OkReply): { readonly count: number; readonly file: string | null } {
  const { retried, discarded, count, fileName } = recordOf(data);
  return { count: numberOf(retried ?? discarded ?? count), file: text(fileName) };
}

function refusalNote({ error }: ErrorReply): Note {
  if (error.code === NOT_CONFIRMED) return { key: 'cancelled' };
  return error.message ? { words: error.message } : { key: 'wrong' };
}
