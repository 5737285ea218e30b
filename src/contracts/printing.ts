// The messages about printing between the pages and the main process. A bill is stored long before its receipt prints, so nothing
// here can undo or hold up a sale.

/** The actions of the print channel; any other is refused. */
export const PrintAction = Object.freeze({
  Status: 'status',
  SetSettings: 'settings:set',
  OpenSettingsFile: 'settings:openFile',
  Test: 'test',
  Reprint: 'reprint',
  Drawer: 'drawer',
  ShiftReport: 'shift:report',
  LastReceiptPdf: 'pdf:lastReceipt',
  Pdf: 'pdf',
});
export type PrintAction = (typeof PrintAction)[keyof typeof PrintAction];

export const JobKind = Object.freeze({
  Receipt: 'receipt',
  Test: 'test',
  /** A pulse for the cash drawer, without paper. */
  Drawer: 'drawer',
  Shift: 'shift',
  /** Labels, ledger statements and whatever else a page prints. */
  Dialog: 'dialog',
});
export type JobKind = (typeof JobKind)[keyof typeof JobKind];

export const JobState = Object.freeze({
  Queued: 'queued',
  /** Also during the pause before another attempt. */
  Printing: 'printing',
  Printed: 'printed',
  /** No further attempt will be made. */
  Failed: 'failed',
  /** Not printed because of a rule, see `SkipReason`; never a failure. */
  Skipped: 'skipped',
});
export type JobState = (typeof JobState)[keyof typeof JobState];

export const FailReason = Object.freeze({
  NoPrinter: 'no-printer',
  PrinterNotFound: 'printer-not-found',
  Unreachable: 'unreachable',
  Timeout: 'timeout',
  IoError: 'io-error',
  NotConfigured: 'not-configured',
  Unsupported: 'unsupported',
  Cancelled: 'cancelled',
});
export type FailReason = (typeof FailReason)[keyof typeof FailReason];

export const SkipReason = Object.freeze({ Held: 'held', Unpaid: 'unpaid', NoPermission: 'noPermission' });
export type SkipReason = (typeof SkipReason)[keyof typeof SkipReason];

/** A printer as the system lists it. */
export interface Printer {
  readonly name: string;
  readonly displayName: string;
  readonly isDefault: boolean;
}

/** One event on the print status channel. */
export interface PrintJobStatus {
  /** 0 for a status that belongs to no queued job. */
  readonly id: number;
  readonly kind: JobKind;
  readonly state: JobState;
  /** 0 until the first attempt. */
  readonly attempt: number;
  readonly reason: FailReason | SkipReason | null;
  /** The automatic print of a sale, not one that the cashier asked for. */
  readonly auto: boolean;
  /** Text for the cashier, in English. */
  readonly message: string | null;
  readonly canReprint: boolean;
}
