// What waits to be uploaded, as every screen sees it. The main process sends its status from time to time; a bill saved a moment ago is
// counted here at once, until the next status, which counts the stored records, replaces that number. Each page has exactly one store. It
// returns the same frozen record until something changes, because a screen bound to it would otherwise render endlessly.

import type { SyncStatusEvent, UnsentKinds } from '../../../contracts/syncStatus.ts';
import { type UnsentKind, wholeKinds } from './unsentKinds.ts';

export type SyncSnapshot = SyncStatusEvent;

/** What the store uses of the bridge object; a member that is missing or fails counts as no answer. */
export interface SyncBridge {
  /** Calls the listener at once when a status has already arrived. */
  readonly onSync?: (listener: (status: unknown) => void) => unknown;
  readonly unsentCount?: () => unknown;
  readonly isPendingUpload?: (uuid: string) => unknown;
  readonly isPendingUploadReceipt?: (receiptNumber: string) => unknown;
  readonly syncNow?: () => unknown;
}

/** The page's window. The bridge is read afresh at each use: outside the desktop app there is none. */
export interface SyncPage {
  readonly zelmarDesktop?: SyncBridge;
  readonly navigator: { readonly onLine: boolean };
  addEventListener(name: 'online' | 'offline', listener: () => void): void;
  dispatchEvent(event: Event): boolean;
  open(address: string, name: string): unknown;
}

export interface SyncStatusStore {
  getSnapshot(): SyncSnapshot;
  /** Returns a function that removes the listener. */
  subscribe(listener: (snapshot: SyncSnapshot) => void): () => void;
  /**
   * Whether the server can be reached. The browser knows whether there is a network, the data worker whether the server answers; a screen
   * that looked at only one of them would offer actions that then fail.
   */
  isOnline(): boolean;
  /** Calls the listener whenever `isOnline` changes. */
  watchOnline(listener: () => void): () => void;
  unsentCount(): number;
  isPendingUpload(uuid: string | null | undefined): boolean;
  isPendingUploadReceipt(receiptNumber: string | number | null | undefined): boolean;
  /** Resolves when the upload is over, and never rejects: the status tells the result. */
  syncNow(): Promise<unknown>;
  openSyncProblems(): void;
  /** After a local write that will be uploaded. */
  countUnsentLocally(kind: UnsentKind): void;
}

const OPEN_SYNC_PROBLEMS_EVENT = 'zelmar:open-sync-problems';
const SYNC_PROBLEMS_PAGE = 'app://zelmar/sync-problems/index.html';
const SYNC_PROBLEMS_WINDOW = 'zelmar-sync-problems';

const DEFAULT_SYNC_SNAPSHOT: SyncSnapshot = Object.freeze({
  state: 'Idle',
  unsent: 0,
  conflicts: 0,
  oldestUnsentAt: null,
  nextRetryAt: null,
  lastUploadAt: null,
  pushEnabled: false,
  apiOrigin: '',
});

const NOTHING_UNSENT: UnsentKinds = { bills: 0, refunds: 0, cash: 0, other: 0 };

const isStatus = (pushed: unknown): pushed is Partial<SyncStatusEvent> =>
  typeof pushed === 'object' && pushed !== null && !Array.isArray(pushed);

const countOf = (unsent: unknown): number => Math.max(0, Number(unsent) || 0);

/** The status must never stop a sale, so an error counts as no answer. */
function ask<T>(question: () => T): T | undefined {
  try {
    return question();
  } catch {
    return undefined;
  }
}

const isReached = ({ connectivity, state }: SyncSnapshot): boolean =>
  connectivity ? connectivity === 'Online' : state.toLowerCase() !== 'offline';

export function sessionEndedOf(snapshot: SyncSnapshot | null): 'reauth' | 'terminated' | null {
  const ended = snapshot?.sessionEnded;
  return ended === 'reauth' || ended === 'terminated' ? ended : null;
}

export function createSyncStatusStore(page: SyncPage): SyncStatusStore {
  let snapshot = DEFAULT_SYNC_SNAPSHOT;
  let subscribed = false;
  const listeners = new Set<(snapshot: SyncSnapshot) => void>();
  const watchers = new Set<() => void>();
  let wasOnline = page.navigator.onLine;

  const isOnline = () => page.navigator.onLine && isReached(getSnapshot());

  function lookOnline(): void {
    if (isOnline() === wasOnline) return;
    wasOnline = !wasOnline;
    for (const watcher of watchers) ask(watcher);
  }
  for (const name of ['online', 'offline'] as const) page.addEventListener(name, lookOnline);

  function change(next: SyncSnapshot): void {
    snapshot = Object.freeze(next);
    for (const listener of listeners) ask(() => listener(next));
    lookOnline();
  }

  function applyStatus(pushed: unknown): void {
    if (isStatus(pushed)) change({ ...snapshot, ...pushed, unsent: countOf(pushed.unsent ?? snapshot.unsent) });
  }

  /** The bridge may come after the first read, so each read tries until it has worked once. */
  function subscribeToBridge(): void {
    const bridge = page.zelmarDesktop;
    if (subscribed || !bridge?.onSync) return;
    subscribed = true;
    try {
      bridge.onSync(applyStatus);
    } catch {
      subscribed = false;
    }
  }

  function getSnapshot(): SyncSnapshot {
    subscribeToBridge();
    return snapshot;
  }

  return Object.freeze({
    getSnapshot,

    subscribe(listener: (snapshot: SyncSnapshot) => void) {
      subscribeToBridge();
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },

    isOnline,
    watchOnline(listener: () => void) {
      subscribeToBridge();
      watchers.add(listener);
      return () => void watchers.delete(listener);
    },

    unsentCount() {
      const here = getSnapshot().unsent;
      const pushed = ask(() => page.zelmarDesktop?.unsentCount?.());
      return typeof pushed === 'number' && Number.isFinite(pushed) ? Math.max(here, pushed) : here;
    },

    isPendingUpload(uuid: string | null | undefined) {
      return Boolean(uuid) && ask(() => page.zelmarDesktop?.isPendingUpload?.(String(uuid))) === true;
    },

    isPendingUploadReceipt(receiptNumber: string | number | null | undefined) {
      const number = String(receiptNumber ?? '');
      if (number === '') return false;
      const bridge = page.zelmarDesktop;
      if (bridge?.isPendingUploadReceipt) return ask(() => bridge.isPendingUploadReceipt?.(number)) === true;
      return getSnapshot().pendingBills?.some((bill) => bill.receiptNumber === number) ?? false;
    },

    syncNow() {
      const upload = async (): Promise<unknown> => page.zelmarDesktop?.syncNow?.();
      return upload().catch(() => undefined);
    },

    openSyncProblems() {
      ask(() => page.dispatchEvent(new Event(OPEN_SYNC_PROBLEMS_EVENT)));
      if (page.zelmarDesktop) ask(() => page.open(SYNC_PROBLEMS_PAGE, SYNC_PROBLEMS_WINDOW));
    },

    countUnsentLocally(kind: UnsentKind) {
      const { unsent, unsentKinds } = getSnapshot();
      const known = unsentKinds ?? (unsent === 0 ? NOTHING_UNSENT : null);
      const kinds = known && wholeKinds(known);
      change({ ...snapshot, unsent: unsent + 1, unsentKinds: kinds && { ...kinds, [kind]: kinds[kind] + 1 } });
    },
  });
}
