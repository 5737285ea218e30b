// The upload status of a bill as cloud icon and text, the same on every screen that shows the bill.

import { InvoiceState } from '../../../contracts/entities.ts';
import { NOT_UPLOADED_ALARM_MS, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import { text } from '../../values.ts';
import { STATUS_REFUND } from './billBody.ts';

export const UploadState = Object.freeze({
  Uploaded: 'uploaded',
  Waiting: 'waiting',
  NotUploaded: 'notUploaded',
  Rejected: 'rejected',
});
export type UploadState = (typeof UploadState)[keyof typeof UploadState];

export const UploadText = Object.freeze({
  Uploaded: 'Uploaded',
  NotUploadedYet: 'Not uploaded yet',
  NotUploaded: 'Not uploaded',
  RejectedPrefix: 'Rejected by server: ',
});

/** For a bill in this state, the page shows "pending upload" in place of an invoice number. */
export const PENDING_UPLOAD = InvoiceState.PendingUpload;

export interface UploadFields {
  readonly uploadState: UploadState;
  readonly cloud: 'green' | 'amber' | 'red';
  readonly uploadText: string;
  readonly syncState: typeof PENDING_UPLOAD | 'uploaded';
}

export const UPLOADED: UploadFields = Object.freeze({
  uploadState: UploadState.Uploaded,
  cloud: 'green',
  uploadText: UploadText.Uploaded,
  syncState: 'uploaded',
});

const WAITING: UploadFields = Object.freeze({
  uploadState: UploadState.Waiting,
  cloud: 'amber',
  uploadText: UploadText.NotUploadedYet,
  syncState: PENDING_UPLOAD,
});

const NOT_UPLOADED: UploadFields = Object.freeze({
  uploadState: UploadState.NotUploaded,
  cloud: 'red',
  uploadText: UploadText.NotUploaded,
  syncState: PENDING_UPLOAD,
});

/**
 * The key by which lists find a bill: the receipt number of a sale, the uuid of a refund, because two tills may give
 * refunds of one sale the same number.
 */
export function listedAs(bill: { readonly uuid?: unknown; readonly receiptNumber?: unknown; readonly status?: unknown }): string {
  const uuid = Number(bill.status) === STATUS_REFUND ? text(bill.uuid) : null;
  return uuid ?? String(bill.receiptNumber ?? '');
}

type BillRow = Pick<OutboxRow, 'status' | 'lastError' | 'createdAt'>;

function rejected({ lastError }: BillRow): UploadFields {
  const reason = text(lastError);
  let uploadText: string = UploadText.NotUploaded;
  if (reason !== null) uploadText = reason.startsWith(UploadText.RejectedPrefix) ? reason : UploadText.RejectedPrefix + reason;
  return { uploadState: UploadState.Rejected, cloud: 'red', uploadText, syncState: PENDING_UPLOAD };
}

/** The status from all outbox rows of one bill; finished rows don't count. */
export function uploadStatusOf(rows: readonly (BillRow | null)[] | null | undefined, now: number): UploadFields {
  const open = (rows ?? []).filter((row): row is BillRow => row != null && row.status !== OutboxStatus.Done);
  if (open.length === 0) return UPLOADED;
  const refused = open.find((row) => row.status === OutboxStatus.Conflict);
  if (refused) return rejected(refused);
  const oldest = Math.min(...open.map((row) => Number(row.createdAt) || now));
  return now - oldest >= NOT_UPLOADED_ALARM_MS ? NOT_UPLOADED : WAITING;
}

/**
 * The upload status shown for a stored bill. Discarding deletes the outbox row but keeps the bill, so a bill made on this
 * computer that the server never numbered counts as not uploaded, even when no row waits any more.
 */
export function storedBillStatusOf(
  bill: { readonly localOnly: 0 | 1; readonly screenId: number },
  rows: readonly BillRow[],
  now: number,
): UploadFields {
  const status = uploadStatusOf(rows, now);
  return status === UPLOADED && bill.localOnly === 1 && bill.screenId < 0 ? NOT_UPLOADED : status;
}
