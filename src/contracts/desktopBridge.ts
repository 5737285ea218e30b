// `zelmarDesktop`, a frozen object on the page's window, is the page's only access to the program: it has no general way to send
// messages, and contains no address, path or token. Outside the desktop application it is absent.

import type { HandoverState } from './handover.ts';
import type { PendingBillEntry } from './outbox.ts';
import type { PrintAction, Printer, PrintJobStatus } from './printing.ts';
import type { ProfileName } from './profile.ts';
import type { DesktopRequest, RouterReply } from './requests.ts';
import type { InfoReply, UnsentKinds } from './syncStatus.ts';

export type Unsubscribe = () => void;

export interface DesktopBridge {
  /** Changes in the page's storage are sent to the main process before the request. */
  request(request: DesktopRequest): Promise<RouterReply>;
  /** Calls the listener at once when a status has already arrived. */
  onSync(listener: (status: PageSyncStatus) => void): Unsubscribe;
  syncNow(): Promise<unknown>;
  info(): Promise<InfoReply & { readonly signedIn: boolean }>;
  /** This function and the next two return at once, from the last status received. */
  unsentCount(): number;
  isPendingUpload(uuid: unknown): boolean;
  isPendingUploadReceipt(receiptNumber: unknown): boolean;
  /** True when there was something to write. */
  flushStorage(): boolean;
  readonly print: PrintBridge;
  readonly update: UpdateBridge;
  readonly handover: HandoverBridge;
}

export interface PrintBridge {
  printers(): Promise<readonly Printer[]>;
  /** Resolves when the job is queued, long before it is printed. */
  print(job: PrintJob): Promise<PrintJobReply>;
  action(request: { readonly action: PrintAction; readonly [field: string]: unknown }): Promise<unknown>;
  /** A new listener isn't told of earlier events. */
  onStatus(listener: (status: PrintJobStatus) => void): Unsubscribe;
}

export type PrintJobReply =
  | { readonly ok: true; readonly jobIds: readonly number[] }
  | { readonly ok: false; readonly code: string; readonly message: string };

export interface UpdateBridge {
  check(): Promise<UpdateStatus | null>;
  get(): Promise<UpdateStatus | null>;
  /** The notes of this version; of the running one when none is given. */
  whatsNew(version?: unknown): Promise<unknown>;
  markSeen(version: unknown): Promise<{ readonly ok: boolean }>;
  download(): Promise<{ readonly ok: boolean; readonly code?: string }>;
  about(): Promise<AboutInfo>;
  checkNow(): Promise<CheckNowReply>;
  /** Calls the listener at once when a status has already arrived. */
  onStatus(listener: (status: PageUpdateStatus) => void): Unsubscribe;
}

export interface HandoverBridge {
  /** With `open`, waiting items open the choice for a sign-out, unless a choice is open already. */
  state(options?: { readonly open?: 'signOut' }): Promise<HandoverState | null>;
  upload(): Promise<RouterReply>;
  cancel(): Promise<unknown>;
  exportCopy(): Promise<SavedCopyReply>;
  discard(): Promise<DiscardReply>;
}

export interface SavedCopyReply {
  readonly ok: boolean;
  readonly saved: boolean;
  readonly fileName?: string;
  readonly count?: number;
  readonly code?: string;
  readonly cancelled?: boolean;
}

export interface DiscardReply {
  readonly ok: boolean;
  readonly discarded?: number;
  /** The reply to the sign-in or sign-out that had to wait. */
  readonly next?: RouterReply | null;
  readonly fileName?: string;
  readonly code?: string;
  readonly cancelled?: boolean;
}

/** The part of the sync status that pages use. */
export interface PageSyncStatus {
  readonly state: string;
  readonly unsent: number;
  readonly conflicts: number;
  readonly oldestUnsentAt: number | null;
  readonly nextRetryAt: number | null;
  readonly lastUploadAt: number | null;
  readonly pushEnabled: boolean;
  readonly apiOrigin: string;
  /** At most 500. */
  readonly pendingBills: readonly { readonly [Field in keyof PendingBillEntry]: string | null }[];
  /** Empty while unknown. */
  readonly connectivity: string;
  readonly unsentKinds: UnsentKinds | null;
  /** Rises with every change of the catalog or the customers. */
  readonly catalogChangedAt: number | null;
  readonly sessionEnded: 'reauth' | 'terminated' | null;
}

/** The part of the update status that a page may see. Every version is plain version text. */
export interface UpdateStatus {
  readonly available: boolean;
  /** The newest one. */
  readonly version: string | null;
  /** The running one. */
  readonly current: string | null;
  readonly mustUpdate: boolean;
  readonly checkedAt: number | null;
  readonly downloadUrl: string | null;
  /** The version whose notes are still to be shown. */
  readonly showWhatsNew: string | null;
  /** Downloaded, verified, and waiting for a quiet moment. */
  readonly readyVersion: string | null;
  readonly percent: number | null;
  /** The running version is too old and its grace is over: new bills are refused while online. */
  readonly blocksNewBills: boolean;
  readonly graceEndsAt: number | null;
}

export type PageUpdateStatus =
  | ({ readonly type: 'status' } & Omit<UpdateStatus, 'downloadUrl'>)
  /** The menu asks the page to show what is new. */
  | { readonly type: 'openWhatsNew' };

export const CHECK_NOW_KINDS = Object.freeze(['offline', 'ready', 'downloading', 'download-page', 'latest', 'failed'] as const);
export type CheckNowKind = (typeof CHECK_NOW_KINDS)[number];

/** The answer to a person who asked for a newer version. */
export interface CheckNowReply {
  readonly kind: CheckNowKind;
  /** The version that is ready, on its way, or offered for download. */
  readonly version: string | null;
  readonly current: string | null;
  /** Progress of a running download, 0 to 99. */
  readonly percent: number | null;
  readonly must: boolean;
}

export interface AboutInfo {
  readonly version: string | null;
  readonly profile: ProfileName;
  /** A shop build. */
  readonly bundled: boolean;
}

export const PRINT_KINDS = Object.freeze(['receipt', 'label', 'shift', 'ledger', 'test'] as const);
export type PrintKind = (typeof PRINT_KINDS)[number];

/** A document that a page wants to print. */
export interface PrintJob {
  readonly kind: PrintKind;
  readonly html: string;
  readonly copies?: number;
  readonly deviceName?: string | null;
  readonly silent?: boolean;
  readonly widthMm?: number | null;
  readonly drawer?: boolean;
}
