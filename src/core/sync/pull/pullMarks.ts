// Stores in the account's database how far the last pull came. The times are by this computer's clock, except the watermark,
// which is by the server's: the next pull asks for the changes since then.

import type { SyncStateStore } from '../../../contracts/entities.ts';
import { utcStamp } from '../../../rules/values.ts';
import { PULL_STARTED_KEY } from '../../db/syncStateStore.ts';
import { readNumber } from './pullMap.ts';

export const PullKey = Object.freeze({
  Watermark: 'pull.watermark',
  /** When the last successful full pull started. */
  LastFull: 'pull.lastFull',
  /** When the last successful pull of either kind started. */
  LastDelta: 'pull.lastDelta',
  /** The business of the last successful full pull. */
  Business: 'pull.businessId',
  LastError: 'pull.lastError',
  /** The same time as `LastFull`, for the stock on the screens. */
  StartedAt: PULL_STARTED_KEY,
  /** Set while a full snapshot is being written. */
  FullIncomplete: 'pull.fullIncomplete',
});
export type PullKey = (typeof PullKey)[keyof typeof PullKey];

export type PullKind = 'full' | 'delta';

export interface PullDone {
  readonly kind: PullKind;
  readonly startedAt: number;
  readonly watermark: number;
  readonly businessId: number | null;
}

export interface PullMarks {
  timeOf(key: PullKey): number | null;
  hasSuccessfulFull(businessId: number | null): boolean;
  isFullDue(businessId: number | null): boolean;
  /** Whether a pull of the changes is enough, without a full one before it. */
  canFollow(businessId: number | null): boolean;
  noteFullBegins(startedAt: number): void;
  noteDone(done: PullDone): void;
  noteFailed(reason: string): void;
}

export interface PullMarksDeps {
  readonly syncState: SyncStateStore;
  /** Epoch ms. */
  readonly now: () => number;
  readonly fullEveryMs: number;
}

/** Taken off the watermark, so that changes saved while the last pull ran are fetched again. */
const WATERMARK_OVERLAP_MS = 120_000;
/** When the last full pull lies further in the future than this, the computer's clock was set back. */
const CLOCK_BACK_TOLERANCE_MS = 300_000;

const NOT_SET = '';

/** The server reads the text as UTC only without a zone letter. */
export function formatSince(watermark: number): string {
  return utcStamp(Math.max(0, watermark - WATERMARK_OVERLAP_MS));
}

const timeIn = (syncState: Pick<SyncStateStore, 'get'>, key: PullKey) => readNumber(syncState.get(key));

export function hasSuccessfulFull(syncState: Pick<SyncStateStore, 'get'>, businessId: number | null): boolean {
  return timeIn(syncState, PullKey.LastFull) !== null && timeIn(syncState, PullKey.Business) === businessId;
}

export function createPullMarks({ syncState, now, fullEveryMs }: PullMarksDeps): PullMarks {
  const timeOf = (key: PullKey) => timeIn(syncState, key);
  const set = (key: PullKey, value: number | null) => syncState.set(key, value === null ? NOT_SET : String(value));
  const isLastBusiness = (businessId: number | null) => timeOf(PullKey.Business) === businessId;

  return Object.freeze({
    timeOf,
    hasSuccessfulFull: (businessId) => hasSuccessfulFull(syncState, businessId),
    canFollow: (businessId) => hasSuccessfulFull(syncState, businessId) && timeOf(PullKey.Watermark) !== null,

    isFullDue(businessId) {
      const lastFull = timeOf(PullKey.LastFull);
      // A program that was killed while it wrote a snapshot has left old rows beside new ones.
      if (timeOf(PullKey.FullIncomplete) !== null || lastFull === null || timeOf(PullKey.Watermark) === null) return true;
      const age = now() - lastFull;
      return !isLastBusiness(businessId) || age < -CLOCK_BACK_TOLERANCE_MS || age >= fullEveryMs;
    },

    noteFullBegins: (startedAt) => set(PullKey.FullIncomplete, startedAt),

    noteDone({ kind, startedAt, watermark, businessId }) {
      set(PullKey.Watermark, watermark);
      set(PullKey.LastDelta, startedAt);
      if (kind !== 'full') return;
      set(PullKey.LastFull, startedAt);
      set(PullKey.StartedAt, startedAt);
      set(PullKey.Business, businessId);
      set(PullKey.FullIncomplete, null);
    },

    noteFailed: (reason) => syncState.set(PullKey.LastError, JSON.stringify({ reason, at: now() })),
  } satisfies PullMarks);
}
