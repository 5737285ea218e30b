// An entry of a customer's account in the form that all screens use. The server, this computer's own copy and older versions name
// some fields differently; only this file knows those names.

import type { Fields, LedgerRecord, Settlement } from '../../../contracts/records.ts';
import { idParam, numberOf, numberOrNull, recordsOf, text, trimmedTextOf, trimmedTextOrNull } from '../../values.ts';
import { ledgerBillInvoiceState, settlementBillInvoiceState } from '../billing/awaitingInvoice.ts';
import { balanceEffectOf, entryAmount, isMoneyIn, owningBillOf, refundNumberOf, withoutHash } from './ledgerEntries.ts';

const PLAIN_NUMBER = /^[\p{L}\p{N}-]+$/u; // a comment that is a bill number, not a sentence

const wordOf = (value: unknown) => {
  const word = trimmedTextOf(value);
  return word === '-' ? '' : word;
};

/** A bill that a payment has paid, wholly or in part. */
export type SettledBill = ReturnType<typeof readSettledBill>;
export const readSettledBill = (bill: Settlement & Fields<'settledAmount'>) => ({
  /** Without a leading "#"; empty when unknown. */
  receiptNumber: withoutHash(bill.receiptNumber),
  invoiceNo: trimmedTextOrNull(bill.invoiceNo),
  awaitingInvoice: settlementBillInvoiceState(bill),
  salesOrderId: idParam(bill.salesOrderId),
  orderedDate: text(bill.orderedDate),
  netPrice: numberOf(bill.netPrice),
  /** The part of the payment that went to this bill. */
  amount: numberOf(bill.amount ?? bill.settledAmount),
});

const isOfBill = ({ dueReceiptNumber, dueSalesOrderId }: LedgerRecord) => dueReceiptNumber != null || dueSalesOrderId != null;

function billNumberOf({ dueReceiptNumber, dueSalesOrderId, comment }: LedgerRecord): string {
  const named = withoutHash(dueReceiptNumber ?? comment);
  return PLAIN_NUMBER.test(named) ? named : trimmedTextOf(dueSalesOrderId);
}

/** "bill": bought on credit; "out": money or credit given by hand. */
function kindOf(record: LedgerRecord): 'in' | 'out' | 'bill' {
  if (isMoneyIn(record)) return 'in';
  return isOfBill(record) ? 'bill' : 'out';
}

function dueStateOf({ dueState }: LedgerRecord): 'paid' | 'partial' | 'refunded' | null {
  if (!dueState) return null;
  return dueState === 'paid' || dueState === 'partial' ? dueState : 'refunded';
}

export type LedgerEntry = ReturnType<typeof readLedgerEntry>;
export function readLedgerEntry(record: LedgerRecord) {
  const { dueReceiptNumber, dueSalesOrderId, comment } = record;
  const kind = kindOf(record);
  return {
    /** Empty when the record has none. */
    uuid: trimmedTextOf(record.uuid),
    /** Below 0 until the entry is uploaded, when the server gives it another id. */
    serverId: idParam(record.serverId ?? record.id),
    kind,
    /** Never negative. */
    amount: entryAmount(record),
    /** How much the entry changed the customer's `totalBalance`. */
    balanceEffect: balanceEffectOf(record),
    /** Null when the payment type is unknown. */
    paymentTypeId: numberOrNull(record.ledgerPaymentTypeId ?? record.paymentTypeId),
    /** Empty when unknown, like the next two. */
    paymentTypeName: wordOf(record.paymentTypeName),
    comment: trimmedTextOf(comment) || trimmedTextOf(record.description),
    createdBy: wordOf(record.createdBy),
    paymentDate: text(record.paymentDate),
    createdDate: text(record.createdDate),
    /** The bill that made the entry and alone may undo it; null for an entry made by hand. */
    owningBill: owningBillOf(record),
    /** The number of the refund that gave the money back. */
    refundNumber:
      kind === 'in' && isOfBill(record) ? withoutHash(dueReceiptNumber ?? comment ?? dueSalesOrderId) : refundNumberOf(record),
    /** The number of the bill that was bought on credit. */
    receiptNumber: kind === 'bill' ? billNumberOf(record) : '',
    dueSalesOrderId: idParam(dueSalesOrderId),
    dueState: dueStateOf(record),
    invoiceNo: trimmedTextOrNull(record.billInvoiceNo),
    /** The bill gets its invoice number when it is paid in full. */
    awaitingInvoice: kind === 'bill' && ledgerBillInvoiceState(record),
    settlements: recordsOf(record.settlements).map(readSettledBill),
  };
}
