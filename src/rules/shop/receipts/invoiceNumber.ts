// A bill's invoice number, or the reason why it has none yet. Only the server assigns numbers, once a sale is uploaded and paid
// in full; until then, every screen says what the bill is waiting for.

import { isInvoiceAwaitingPayment, isUnpaid } from '../billing/awaitingInvoice.ts';
import { STATUS_REFUND, STATUS_SALE } from '../billing/billBody.ts';
import { PENDING_UPLOAD } from '../billing/uploadStatus.ts';
import type { BillHead } from './billRecord.ts';

export interface InvoiceDisplayState {
  /** "against": a refund; `number` is then the invoice number of the refunded sale. */
  readonly kind: 'invoice' | 'cancelled' | 'against' | 'pending';
  /** Null while it is pending. */
  readonly number: string | null;
  /** True when the bill is paid in full and only its upload is missing. */
  readonly pendingUpload: boolean;
}

/** The bills that wait for their upload, as far as the page knows. */
export interface WaitingBills {
  isPendingUpload(uuid: string): boolean;
  isPendingUploadReceipt(receiptNumber: string): boolean;
}

/** Returns the text for a key. */
export type InvoiceWords = (
  key:
    | 'receipt.invoiceCancelled'
    | 'receipt.invoiceAfterPayment'
    | 'receipt.againstInvoiceLine'
    | 'receipt.invoiceNoLine'
    | 'desktop.invoicePendingUpload',
  values?: { readonly number: string },
) => string;

const STATUS_CANCELLED = 3;
const DASH = '—';

const stateOf = (kind: InvoiceDisplayState['kind'], number: string | null, pendingUpload = false): InvoiceDisplayState => ({
  kind,
  number,
  pendingUpload,
});

function baseInvoiceDisplayOf(bill: BillHead): InvoiceDisplayState | null {
  const { status, invoiceNo, refundedInvoiceNo } = bill;
  if (status === STATUS_REFUND) return refundedInvoiceNo === null ? null : stateOf('against', refundedInvoiceNo);
  if (invoiceNo !== null) return stateOf(status === STATUS_CANCELLED ? 'cancelled' : 'invoice', invoiceNo);
  return isInvoiceAwaitingPayment(bill) ? stateOf('pending', null) : null;
}

/** The state for a receipt, which shows a number or nothing. */
export function numberedInvoiceDisplayOf(bill: BillHead): (InvoiceDisplayState & { readonly number: string }) | null {
  const state = baseInvoiceDisplayOf(bill);
  return state?.number ? { ...state, number: state.number } : null;
}

const isPendingUploadOrder = ({ uuid, salesOrderId, receiptNumber, syncState, invoiceState }: BillHead, waiting: WaitingBills) =>
  syncState === PENDING_UPLOAD ||
  invoiceState === PENDING_UPLOAD ||
  waiting.isPendingUpload(uuid ?? '') ||
  waiting.isPendingUploadReceipt(receiptNumber) ||
  salesOrderId === null || // just saved
  salesOrderId < 0; // an id that this computer has given

export function invoiceDisplayOf(bill: BillHead, waiting: WaitingBills): InvoiceDisplayState | null {
  const state = baseInvoiceDisplayOf(bill);
  if (state || bill.status !== STATUS_SALE || isUnpaid(bill.paymentStatus)) return state;
  return isPendingUploadOrder(bill, waiting) ? stateOf('pending', null, true) : null;
}

export const isInvoicePending = (state: InvoiceDisplayState | null): boolean => state?.kind === 'pending';

export const invoiceLabelKey = ({ kind }: InvoiceDisplayState) =>
  kind === 'against' ? 'receipt.againstInvoice' : 'receipt.invoiceNo';

export function invoiceValueText({ kind, number, pendingUpload }: InvoiceDisplayState, words: InvoiceWords): string {
  if (kind === 'pending') return words(pendingUpload ? 'desktop.invoicePendingUpload' : 'receipt.invoiceAfterPayment');
  return kind === 'cancelled' ? `${number} · ${words('receipt.invoiceCancelled')}` : (number ?? '');
}

function lineOf(state: InvoiceDisplayState, words: InvoiceWords): string {
  const number = invoiceValueText(state, words);
  return words(state.kind === 'against' ? 'receipt.againstInvoiceLine' : 'receipt.invoiceNoLine', { number });
}

/** The line for a receipt; null without a number. */
export function numberedInvoiceLine(bill: BillHead, words: InvoiceWords): string | null {
  const state = numberedInvoiceDisplayOf(bill);
  return state && lineOf(state, words);
}

export function invoiceLine(bill: BillHead, waiting: WaitingBills, words: InvoiceWords): string | null {
  const state = invoiceDisplayOf(bill, waiting);
  return state && lineOf(state, words);
}

/** The short text for a column of invoice numbers. */
export function invoiceLabel(bill: BillHead, waiting: WaitingBills, words: InvoiceWords): string {
  const state = invoiceDisplayOf(bill, waiting);
  if (!state) return DASH;
  return state.kind === 'against' ? lineOf(state, words) : invoiceValueText(state, words);
}

/** For printers that can print plain English letters only. */
export function invoiceLinePair(bill: BillHead): readonly [label: string, value: string] | null {
  const state = numberedInvoiceDisplayOf(bill);
  if (!state) return null;
  if (state.kind === 'against') return ['Against invoice', state.number];
  return ['Invoice No', state.kind === 'cancelled' ? `${state.number} - Cancelled` : state.number];
}
