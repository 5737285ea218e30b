// What the status bar, the banners and the cloud icon show, pushed to the pages on every change.

import type { PendingBillEntry, SyncState } from './outbox.ts';

export interface UnsentKinds {
  readonly bills: number;
  readonly refunds: number;
  readonly cash: number;
  readonly other: number;
}

export interface SyncStatusEvent {
  readonly state: SyncState;
  /** Outbox rows not uploaded yet, of the signed-in business. */
  readonly unsent: number;
  readonly conflicts: number;
  readonly oldestUnsentAt: number | null;
  readonly nextRetryAt: number | null;
  /** Never set by the data worker; readers take null. */
  readonly lastUploadAt?: number | null;
  readonly pushEnabled: boolean;
  readonly apiOrigin: string;
  /** At most 500. */
  readonly pendingBills?: readonly PendingBillEntry[];
  /** Stamped by the main process. */
  readonly catalogChangedAt?: number | null;
  readonly connectivity?: string;
  readonly unsentKinds?: UnsentKinds | null;
  readonly sessionEnded?: string | null;
  /** Absent until a server has answered. */
  readonly clockWrong?: boolean;
  readonly [field: string]: unknown;
}

export interface InfoReply {
  readonly version: string;
  readonly profile: string;
  readonly apiOrigin: string;
  readonly pushEnabled: boolean;
}

/** Sales and refunds that are missing in the server's figures, because they still wait on this computer. */
export interface NotUploaded {
  /** Sales. */
  readonly bills: number;
  readonly amount: number;
  readonly refunds: number;
  /** Positive. */
  readonly refundAmount: number;
  /** Epoch ms of the oldest counted one. */
  readonly oldestAt: number | null;
}
