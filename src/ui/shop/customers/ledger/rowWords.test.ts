import { expect, test } from 'vitest';
import type { LedgerRecord } from '../../../../contracts/records.ts';
import { readLedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import { buildLedgerTimeline, type LedgerTimelineRow } from '../../../../rules/shop/customers/ledgerTimeline.ts';
import { createTranslations, type Translate } from '../../../locales/translate.ts';
import { createRowWords, settledBy } from './rowWords.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'Tax' });
const t = ((key: string, values, own) => translate('en', key, values, own)) as Translate;
const words = createRowWords({ t, isolate: (text) => text });
const rowOf = (entry: LedgerRecord): LedgerTimelineRow =>
  buildLedgerTimeline([readLedgerEntry({ amount: 100, paymentDate: '2026-12-05', ...entry })], 0, {
    toDateKey: (day) => (day ? String(day).slice(0, 10) : null),
    decimals: 2,
  })[0]!;
const WAITS = { billPaymentStatus: 10, billChannelType: 3 };

test.each<[string, LedgerRecord, string, string, string]>([
  [
    'a payment',
    { type: 1, paymentTypeName: 'Paytm UPI', comment: 'UPI 632' },
    'Payment received',
    '05 Dec · Paytm UPI',
    'UPI 632',
  ],
  ['a payment in a way of the shop’s own', { type: 1, paymentTypeName: 'Voucher' }, 'Payment received', '05 Dec', 'Details'],
  ['a credit bill', { type: 2, dueReceiptNumber: '10266', comment: '#10266' }, 'Credit bill #10266', '05 Dec · credit', '#10266'],
  [
    'one with an invoice',
    { type: 2, dueReceiptNumber: '202612050001', billInvoiceNo: 'GM-7' },
    'Credit bill #…0001 · GM-7',
    '05 Dec · credit',
    '#202612050001',
  ],
  [
    'one that waits for its invoice',
    { type: 2, dueSalesOrderId: 9, comment: 'for the wedding', ...WAITS },
    'Credit bill #9 · Invoice No: after full payment',
    '05 Dec · credit',
    'for the wedding',
  ],
  ['a refund on credit', { type: 1, comment: 'R-10266' }, 'Credit refund #…0266', '05 Dec', 'R-10266'],
  [
    'what came in for a credit bill',
    { type: 1, dueReceiptNumber: '10266', billInvoiceNo: 'GM-7' },
    'Credit refund #10266 · Against invoice GM-7',
    '05 Dec',
    'Details',
  ],
  ['money given', { type: 2, comment: 'lent', paymentTypeName: 'Cash' }, 'Paid to customer', '05 Dec · Cash', 'lent'],
])('a ledger row gets its title, details and note: %s', (_, entry, title, about, note) => {
  const said = words.wordsOf(rowOf(entry));
  expect([said.title, said.about.join(' · '), said.note]).toEqual([title, about, note]);
});

test('a payment lists the bills that it settled, and a refund lists none', () => {
  const settlements = [{ receiptNumber: '#202612030001', amount: 60, invoiceNo: 'GM-1' }, { amount: 30 }];
  const paid = settledBy(rowOf({ type: 1, settlements }), 2);
  expect(paid?.all.map((line) => [words.lineLabel(line), words.lineLabel(line, 'receiptNumber'), line.amount])).toEqual([
    ['Bill #…0001 · GM-1', 'Bill #202612030001 · GM-1', 60],
    ['Bill', 'Bill', 30],
    ['Advance', 'Advance', 10],
  ]);
  expect(settledBy(rowOf({ type: 1, comment: 'R-10266', settlements }), 2)).toBeNull();
});

test('a payment keeps its row key when the cloud gives it an id', () => {
  const [made, uploaded, other] = [{ serverId: -4, uuid: 'p' }, { serverId: 9, uuid: 'p' }, { serverId: 8 }].map(rowOf);
  expect(made!.key).toBe(uploaded!.key);
  expect(made!.key).not.toBe(other!.key);
});
