// The messages for one chunk of a full pull: the job for the maintenance thread, and its answer.

export interface PullChunkJob {
  readonly op: 'upsert' | 'gone';
  readonly entity: string;
  readonly items: readonly unknown[];
  readonly businessId?: number | null;
  readonly startedAt?: number | null;
  readonly quietMs?: number;
  readonly waitMs?: number;
}

export interface PullChunkReport {
  readonly rep: { readonly written: number; readonly skipped: number; readonly deleted: number; readonly invalid: number };
  readonly keys: readonly string[];
  readonly protectedCount: number;
}

export type PullChunkAnswer =
  | ({ readonly ran: true; readonly ms: number } & PullChunkReport)
  | {
      readonly ran: false;
      readonly reason: 'busy' | 'locked' | 'closed' | 'error';
      readonly ms?: number;
      readonly message?: string;
    };
