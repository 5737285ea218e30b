// Why a bill has no invoice number yet, or which one it has. The server alone gives them, when a sale has arrived there and is paid in full;
// until then every screen says what it waits for.

import type { BillRecord, Fields } from '../../../contracts/records.ts';
import { isInvoiceAwaitingPayment, isUnpaid, numberIn } from '../billing/awaitingInvoice.ts';
import { STATUS_REFUND, STATUS_SALE } from '../billing/billBody.ts';
import { PENDING_UPLOAD } from '../billing/uploadStatus.ts';

export type InvoicedOrder = BillRecord & Fields<'orderNumber' | 'syncState' | 'invoiceState'>;

export interface InvoiceDisplayState {
  /** "against": a refund, with the number of the sale that it returns. */
  readonly kind: 'invoice' | 'cancelled' | 'against' | 'pending';
  /** Null while it is pending. */
  readonly number: string | null;
  /** Paid in full, and only not uploaded yet. */
  readonly pendingUpload: boolean;
}

/** What waits to upload, as the page knows it. */
export interface WaitingBills {
  isPendingUpload(uuid: string): boolean;
  isPendingUploadReceipt(receiptNumber: string): boolean;
}

/** The texts of a state, each by its key. */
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

export function baseInvoiceDisplayOf(order: InvoicedOrder | null): InvoiceDisplayState | null {
  if (!order) return null;
  if (Number(order.status) === STATUS_REFUND) {
    const returned = numberIn(order.refundedInvoiceNo);
    return returned === null ? null : stateOf('against', returned);
  }
  const number = numberIn(order.invoiceNo);
  if (number !== null) return stateOf(Number(order.status) === STATUS_CANCELLED ? 'cancelled' : 'invoice', number);
  return isInvoiceAwaitingPayment(order) ? stateOf('pending', null) : null;
}

/** What stands on a receipt: a number, or nothing. */
export function numberedInvoiceDisplayOf(
  order: InvoicedOrder | null,
): (InvoiceDisplayState & { readonly number: string }) | null {
  const state = baseInvoiceDisplayOf(order);
  return state?.number ? { ...state, number: state.number } : null;
}

export function isPendingUploadOrder(order: InvoicedOrder | null, waiting: WaitingBills): boolean {
  if (!order) return false;
  const { uuid, salesOrderId, syncState, invoiceState } = order;
  return (
    syncState === PENDING_UPLOAD ||
    invoiceState === PENDING_UPLOAD ||
    waiting.isPendingUpload(String(uuid ?? '')) ||
    waiting.isPendingUploadReceipt(String(order.orderNumber ?? order.receiptNumber ?? '')) ||
    (typeof salesOrderId === 'number' && salesOrderId < 0) || // this computer's own number for it
    (numberIn(uuid) !== null && numberIn(uuid) === numberIn(salesOrderId))
  );
}

export function invoiceDisplayOf(order: InvoicedOrder | null, waiting: WaitingBills): InvoiceDisplayState | null {
  const state = baseInvoiceDisplayOf(order);
  if (state || !order) return state;
  if (Number(order.status) !== STATUS_SALE || isUnpaid(order.paymentStatus)) return null;
  return isPendingUploadOrder(order, waiting) ? stateOf('pending', null, true) : null;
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

/** For a receipt: only what has a number. */
export function numberedInvoiceLine(order: InvoicedOrder | null, words: InvoiceWords): string | null {
  const state = numberedInvoiceDisplayOf(order);
  return state && lineOf(state, words);
}

export function invoiceLine(order: InvoicedOrder | null, waiting: WaitingBills, words: InvoiceWords): string | null {
  const state = invoiceDisplayOf(order, waiting);
  return state && lineOf(state, words);
}

/** For a column of numbers. */
export function invoiceLabel(order: InvoicedOrder | null, waiting: WaitingBills, words: InvoiceWords): string {
  const state = invoiceDisplayOf(order, waiting);
  if (!state) return DASH;
  return state.kind === 'against' ? lineOf(state, words) : invoiceValueText(state, words);
}

/** For a printer that has plain English letters only. */
export function invoiceLinePair(order: InvoicedOrder | null): readonly [label: string, value: string] | null {
  const state = numberedInvoiceDisplayOf(order);
  if (!state) return null;
  if (state.kind === 'against') return ['Against invoice', state.number];
  return ['Invoice No', state.kind === 'cancelled' ? `${state.number} - Cancelled` : state.number];
}
