// `zelmarDesktop`, the frozen object on a page's window, is all that a page has of the program around it: no general way to
// send messages, and no address, path or token. Outside the desktop application it is absent.

import type { HandoverState } from './handover.ts';
import type { PendingBillEntry } from './outbox.ts';
import type { PrintAction, Printer, PrintJobStatus } from './printing.ts';
import type { ProfileName } from './profile.ts';
import type { DesktopRequest, RouterReply } from './requests.ts';
import type { InfoReply, UnsentKinds } from './syncStatus.ts';

export type Unsubscribe = () => void;

export interface DesktopBridge {
  /** What the page has stored reaches the main process before the request does. */
  request(request: DesktopRequest): Promise<RouterReply>;
  /** Calls the listener at once when a status has already arrived. */
  onSync(listener: (status: PageSyncStatus) => void): Unsubscribe;
  syncNow(): Promise<unknown>;
  info(): Promise<InfoReply & { readonly signedIn: boolean }>;
  /** This and the next two answer at once, from the last status. */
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
  /** Answers when the job is queued, long before there is paper. */
  print(job: PrintJob): Promise<PrintJobReply>;
  action(request: { readonly action: PrintAction; readonly [field: string]: unknown }): Promise<unknown>;
  /** Nothing is told again to a listener that comes later. */
  onStatus(listener: (status: PrintJobStatus) => void): Unsubscribe;
}

export type PrintJobReply =
  | { readonly ok: true; readonly jobIds: readonly number[] }
  | { readonly ok: false; readonly code: string; readonly message: string };

export interface UpdateBridge {
  check(): Promise<UpdateStatus | null>;
  get(): Promise<UpdateStatus | null>;
  /** Of the running version when none is named. */
  whatsNew(version?: unknown): Promise<unknown>;
  markSeen(version: unknown): Promise<{ readonly ok: boolean }>;
  download(): Promise<{ readonly ok: boolean; readonly code?: string }>;
  about(): Promise<AboutInfo>;
  checkNow(): Promise<CheckNowReply>;
  /** Calls the listener at once when a status has already arrived. */
  onStatus(listener: (status: PageUpdateStatus) => void): Unsubscribe;
}

export interface HandoverBridge {
  /** With `open`, items that wait open the choice for a sign-out when none is open yet. */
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
  /** The sign-in or sign-out that had to wait. */
  readonly next?: RouterReply | null;
  readonly fileName?: string;
  readonly code?: string;
  readonly cancelled?: boolean;
}

/** The sync status without what no page shows. */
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
  /** Rises with every change of catalog or customers. */
  readonly catalogChangedAt: number | null;
  readonly sessionEnded: 'reauth' | 'terminated' | null;
}

/** What of an update may reach a page. Every version is plain version text. */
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
  /** While it is on its way; 0 to 99. */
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

/** A document that a page wants on paper. */
export interface PrintJob {
  readonly kind: PrintKind;
  readonly html: string;
  readonly copies?: number;
  readonly deviceName?: string | null;
  readonly silent?: boolean;
  readonly widthMm?: number | null;
  readonly drawer?: boolean;
}
