// The messages between the data worker and its maintenance thread: one answer to each request, matched by an id. A step that
// didn't run is no error: the till was not quiet, and the caller tries again later.

import type { Log } from '../../contracts/log.ts';
import type { PullChunkAnswer, PullChunkJob } from '../sync/pull/pullChunk.ts';
import type { SaleFlag } from './saleFlag.ts';

/** Handed to the thread at its start; the key is wiped there as soon as the connection is open. */
export interface ThreadStart {
  readonly file: string;
  readonly kind: 'encrypted' | 'plain';
  keyHex: string;
  readonly flag: SaleFlag;
  readonly quietMs: number;
  readonly journalLimitBytes: number;
}

export type CheckpointMode = 'PASSIVE' | 'TRUNCATE';

export interface CheckpointOptions {
  readonly mode?: CheckpointMode;
  /** A TRUNCATE needs this long without a bill or tap. */
  readonly idleMs?: number;
  readonly waitMs?: number;
  readonly minBytes?: number;
  readonly passiveMaxMs?: number;
  /** How long the till must have been quiet; with a shorter time than the thread's own, the log is never truncated. */
  readonly quietMs?: number;
}

export type CheckpointAnswer =
  | {
      readonly ran: true;
      readonly ms: number;
      readonly log: number;
      readonly checkpointed: number;
      readonly busy: number;
      readonly complete: boolean;
      readonly truncated: boolean;
      readonly walBytes: number;
      readonly passiveMs: number;
      readonly truncateDeferred: boolean;
    }
  | { readonly ran: false; readonly reason: 'busy' | 'error'; readonly walBytes?: number };

export interface CleanupOptions {
  readonly cutoffMs: number;
  readonly limit?: number;
  readonly waitMs?: number;
}

export type CleanupAnswer =
  | { readonly ran: true; readonly deleted: number; readonly ms: number }
  | { readonly ran: false; readonly reason: 'busy' | 'locked' | 'error'; readonly deleted: 0; readonly ms?: number };

export interface BackupOptions {
  readonly waitMs?: number;
  readonly startIdleMs?: number;
  readonly resumeIdleMs?: number;
  readonly maxPauseMs?: number;
  readonly deadlineMs?: number;
  readonly chunkBytes?: number;
  readonly syncBytes?: number;
  readonly gapMs?: number;
  readonly rateMBps?: number;
}

export type BackupStopReason = 'busy' | 'aborted' | 'wal-busy' | 'changed' | 'deadline' | 'billing' | 'short-copy';

export type BackupAnswer =
  | {
      readonly ran: true;
      readonly ms: number;
      readonly walBytes: number;
      readonly bytes: number;
      readonly userVersion: number;
      readonly pauses: number;
      readonly pausedMs: number;
      readonly how: 'paced-copy';
    }
  | {
      readonly ran: false;
      readonly ms: number;
      readonly walBytes: number;
      readonly reason: BackupStopReason;
      readonly pauses: number;
      readonly copied: number;
      readonly pausedMs?: number;
    };

type NoArguments = Readonly<Record<string, never>>;

export interface Operations {
  checkpoint: { args: CheckpointOptions; result: CheckpointAnswer };
  cleanupBatch: { args: CleanupOptions; result: CleanupAnswer };
  pullChunk: { args: PullChunkJob; result: PullChunkAnswer };
  backup: { args: BackupOptions & { readonly tmp: string }; result: BackupAnswer };
  walInfo: { args: NoArguments; result: { readonly walBytes: number } };
  abort: { args: NoArguments; result: { readonly aborted: true } };
  close: { args: NoArguments; result: true };
}

export type OperationName = keyof Operations;

/** `id` is 0 when nobody waits for the answer. */
export type ThreadRequest = {
  [Name in OperationName]: { readonly id: number; readonly op: Name; readonly args: Operations[Name]['args'] };
}[OperationName];

export type ThreadAnswer =
  /** A line for the log, not an answer. */
  | { readonly id: 0; readonly line: Parameters<Log> }
  | { readonly id: number; readonly ok: true; readonly result: unknown }
  | { readonly id: number; readonly ok: false; readonly error: string; readonly code: string };
