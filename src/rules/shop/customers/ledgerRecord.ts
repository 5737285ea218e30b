// An entry of a customer's account as every screen knows it. The server, this computer's own copy and older versions each spell some of it
// otherwise; this is the one place that knows how.

import type { Fields, LedgerRecord, Settlement } from '../../../contracts/records.ts';
import { idParam, numberOf, recordsOf, text, trimmedTextOf } from '../../values.ts';
import { ledgerBillInvoiceState, settlementBillInvoiceState } from '../billing/awaitingInvoice.ts';
import {
  balanceEffectOf,
  entryAmount,
  isMoneyIn,
  type OwningBill,
  owningBillOf,
  refundNumberOf,
  withoutHash,
} from './ledgerEntries.ts';

export interface LedgerEntry {
  /** Empty where nobody gave one. */
  readonly uuid: string;
  /** Below 0 until it is uploaded, then another one. */
  readonly serverId: number | null;
  /** "bill": bought on credit; "out": money or credit given by hand. */
  readonly kind: 'in' | 'out' | 'bill';
  /** Never negative. */
  readonly amount: number;
  /** By so much it moved his `totalBalance`. */
  readonly balanceEffect: number;
  /** Null when nobody said how it was paid. */
  readonly paymentTypeId: number | null;
  /** Texts are empty when unknown. */
  readonly paymentTypeName: string;
  readonly comment: string;
  readonly createdBy: string;
  readonly paymentDate: string | null;
  readonly createdDate: string | null;
  /** Alone may undo it; null for an entry made by hand. */
  readonly owningBill: OwningBill | null;
  /** Of the refund that gave the money back. */
  readonly refundNumber: string | null;
  /** Of the bill that was bought on credit. */
  readonly receiptNumber: string;
  readonly dueSalesOrderId: number | null;
  readonly dueState: 'paid' | 'partial' | 'refunded' | null;
  readonly invoiceNo: string | null;
  /** The bill gets its invoice number when it is paid in full. */
  readonly awaitingInvoice: boolean;
  readonly settlements: readonly SettledBill[];
}

/** A bill that a payment has paid, wholly or in part. */
export interface SettledBill {
  /** Without a leading "#"; empty when unknown. */
  readonly receiptNumber: string;
  readonly invoiceNo: string | null;
  readonly awaitingInvoice: boolean;
  readonly salesOrderId: number | null;
  readonly orderedDate: string | null;
  readonly netPrice: number;
  /** What this payment gave to it. */
  readonly amount: number;
}

const PLAIN_NUMBER = /^[\p{L}\p{N}-]+$/u; // a comment that is one, and not a sentence

const wordOf = (value: unknown) => {
  const word = trimmedTextOf(value);
  return word === '-' ? '' : word;
};

export const readSettledBill = (bill: Settlement & Fields<'settledAmount'>): SettledBill => ({
  receiptNumber: withoutHash(bill.receiptNumber),
  invoiceNo: trimmedTextOf(bill.invoiceNo) || null,
  awaitingInvoice: settlementBillInvoiceState(bill),
  salesOrderId: idParam(bill.salesOrderId),
  orderedDate: text(bill.orderedDate),
  netPrice: numberOf(bill.netPrice),
  amount: numberOf(bill.amount ?? bill.settledAmount),
});

function billNumberOf({ dueReceiptNumber, dueSalesOrderId, comment }: LedgerRecord): string {
  const named = withoutHash(dueReceiptNumber ?? comment);
  return PLAIN_NUMBER.test(named) ? named : trimmedTextOf(dueSalesOrderId);
}

function dueStateOf({ dueState }: LedgerRecord): LedgerEntry['dueState'] {
  if (!dueState) return null;
  return dueState === 'paid' || dueState === 'partial' ? dueState : 'refunded';
}

export function readLedgerEntry(record: LedgerRecord): LedgerEntry {
  const { dueReceiptNumber, dueSalesOrderId, comment } = record;
  const isOfBill = dueReceiptNumber != null || dueSalesOrderId != null;
  const kind = isMoneyIn(record) ? 'in' : isOfBill ? 'bill' : 'out';
  const paymentTypeId = record.ledgerPaymentTypeId ?? record.paymentTypeId;
  return {
    uuid: trimmedTextOf(record.uuid),
    serverId: idParam(record.serverId ?? record.id),
    kind,
    amount: entryAmount(record),
    balanceEffect: balanceEffectOf(record),
    paymentTypeId: paymentTypeId == null ? null : numberOf(paymentTypeId),
    paymentTypeName: wordOf(record.paymentTypeName),
    comment: trimmedTextOf(comment) || trimmedTextOf(record.description),
    createdBy: wordOf(record.createdBy),
    paymentDate: text(record.paymentDate),
    createdDate: text(record.createdDate),
    owningBill: owningBillOf(record),
    refundNumber:
      kind === 'in' && isOfBill ? withoutHash(dueReceiptNumber ?? comment ?? dueSalesOrderId) : refundNumberOf(record),
    receiptNumber: kind === 'bill' ? billNumberOf(record) : '',
    dueSalesOrderId: idParam(dueSalesOrderId),
    dueState: dueStateOf(record),
    invoiceNo: trimmedTextOf(record.billInvoiceNo) || null,
    awaitingInvoice: kind === 'bill' && ledgerBillInvoiceState(record),
    settlements: recordsOf(record.settlements).map(readSettledBill),
  };
}

/** Stays the same when its upload gives it another id. */
export const entryKeyOf = ({ uuid, serverId }: LedgerEntry): string => uuid || String(serverId ?? '');
