import { expect, test } from 'vitest';
import { fillPlaceholders } from '../../../ui/locales/fillText.ts';
import type { JsonRecord } from '../../values.ts';
import { readBillHead } from './billRecord.ts';
import { type InvoiceWords, invoiceLabel, invoiceLine, invoiceLinePair } from './invoiceNumber.ts';

const TEXTS = {
  'receipt.invoiceCancelled': 'Cancelled',
  'receipt.invoiceAfterPayment': 'after full payment',
  'receipt.againstInvoiceLine': 'Against invoice {number}',
  'receipt.invoiceNoLine': 'Invoice No: {number}',
  'desktop.invoicePendingUpload': 'pending upload',
};
const words: InvoiceWords = (key, values = { number: '' }) => fillPlaceholders(TEXTS[key], values);
const waiting = {
  isPendingUpload: (uuid: string) => uuid === 'waits',
  isPendingUploadReceipt: (number: string) => number === 'R7',
};

const sale = { salesOrderId: 5120, status: 1, paymentStatus: 11, channelType: 102 };

test.each<[what: string, bill: JsonRecord, label: string, onPaper: string | null]>([
  ['a numbered sale', { ...sale, invoiceNo: ' INV-12 ' }, 'INV-12', 'INV-12'],
  ['a cancelled one', { ...sale, status: '3', invoiceNo: 'INV-12' }, 'INV-12 · Cancelled', 'INV-12 - Cancelled'],
  ['a refund', { status: 2, invoiceNo: 'R-1', refundedInvoiceNo: 'INV-12' }, 'Against invoice INV-12', 'INV-12'],
  ['a refund of a sale without a number', { status: 2, invoiceNo: 'R-1' }, '—', null],
  ['a sale on credit', { ...sale, paymentStatus: 10 }, 'after full payment', null],
  ['a part-paid one', { ...sale, paymentStatus: '12', invoiceNo: '  ' }, 'after full payment', null],
  ['a credit sale of a till that nobody knows', { salesOrderId: 5120, status: 1, paymentStatus: 10 }, '—', null],
  ['a paid sale that this computer numbers', { ...sale, salesOrderId: -7 }, 'pending upload', null],
  ['one that waits by its uuid', { ...sale, uuid: 'waits' }, 'pending upload', null],
  ['one that waits by its number', { ...sale, receiptNumber: 'R7' }, 'pending upload', null],
  ['one that was just saved here', { ...sale, uuid: 'u', salesOrderId: null }, 'pending upload', null],
  ['one whose list says so', { ...sale, syncState: 'pending_upload' }, 'pending upload', null],
  ['an uploaded one without a number', { ...sale, uuid: 'u' }, '—', null],
])('for %s, such as %j, the invoice number reads "%s"', (_what, record, label, onPaper) => {
  const bill = readBillHead(record);
  expect([invoiceLabel(bill, waiting, words), invoiceLinePair(bill)?.[1] ?? null]).toEqual([label, onPaper]);
});

test('a line with the invoice number is shown only when there is something to say', () => {
  expect(invoiceLine(readBillHead({ ...sale, uuid: 'waits' }), waiting, words)).toBe('Invoice No: pending upload');
  expect(invoiceLine(readBillHead(sale), waiting, words)).toBeNull();
});
