import { expect, test } from 'vitest';
import type { LedgerRecord } from '../../../../contracts/records.ts';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { readLedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import { amountInWords } from './amountInWords.ts';
import { type VoucherEntry, voucherTexts } from './voucherTexts.ts';

const paid = (entry: LedgerRecord, balance: VoucherEntry['balance'] = { previous: 0, next: 0 }, isRupee = true) =>
  voucherTexts(
    {
      entry: readLedgerEntry(entry),
      balance,
      customer: readCustomer({ displayName: 'Arjun', mobileNumberCountryCode: '91', mobileNumber: '9886044120' }),
    },
    { formatMoney: (amount) => `₹${amount.toFixed(2)}`, formatDay: String, isRupee },
  );

test('a payment receipt shows the old balance, the bills that were paid and the new balance', () => {
  const settlements = [
    { receiptNumber: '10377', orderedDate: '18-Dec', netPrice: 1250, amount: 1250 },
    { receiptNumber: '#10431', orderedDate: '24-Dec', netPrice: 1200.5, amount: 450 },
    { receiptNumber: '', amount: 5 },
  ];
  const entry = {
    serverId: 2214,
    type: 1,
    amount: 1700,
    paymentTypeName: 'UPI',
    createdBy: '-',
    comment: 'rest by Saturday',
    settlements,
  };
  expect(paid(entry, { previous: 2450.5, next: 750.5 })).toEqual({
    isIn: true,
    title: 'PAYMENT RECEIPT',
    number: 'No. 2214',
    day: '',
    amount: { label: 'Amount Received', amount: '₹1700.00' },
    facts: [
      ['Received From', 'Arjun'],
      ['Mobile', '+91 9886044120'],
      ['Payment Mode', 'UPI'],
      ['Received By', '—'],
    ],
    bills: [
      { name: 'Order #10377', about: '18-Dec · Order total ₹1250.00', amount: '₹1250.00', state: 'Cleared' },
      { name: 'Order #10431', about: '24-Dec · Order total ₹1200.50', amount: '₹450.00', state: 'Partial' },
    ],
    movement: [
      { label: 'Previous balance (to receive)', amount: '₹2450.50 Dr', look: 'bad' },
      { label: 'This receipt (payment)', amount: '− ₹1700.00 Cr', look: 'good' },
      { label: 'New balance (to receive)', amount: '₹750.50 Dr', look: 'bad' },
    ],
    words: 'Rupees One Thousand Seven Hundred only',
    note: 'Note: rest by Saturday',
  });
});

test('money paid to a customer is printed as a voucher, and his advance as a credit', () => {
  const { title, movement } = paid({ type: 2, amount: 100 }, { previous: -100, next: 0 });
  expect([title, ...movement.map(({ label, amount }) => `${label}: ${amount}`)]).toEqual([
    'PAYMENT VOUCHER',
    'Previous balance (advance / to pay): ₹100.00 Cr',
    'This voucher (paid out): + ₹100.00 Dr',
    'New balance: ₹0.00 — Settled',
  ]);
});

test.each([
  ['an entry that waits for its upload has no number yet', { serverId: -7 }, { number: null }],
  ['a receipt’s number is no note', { comment: '202612300001' }, { note: null }],
  ['a short number may be a reference', { comment: '20261230000' }, { note: 'Note: 20261230000' }],
])('%s', (_, entry, texts) => {
  expect(paid({ type: 1, amount: 5, ...entry })).toMatchObject(texts);
});

test('only rupees are spelled out', () => {
  expect(paid({ type: 1, amount: 5 }, undefined, false).words).toBeNull();
});

test.each([
  [0, 'Rupees Zero only'],
  [0.75, 'Rupees Zero and Seventy Five Paise only'],
  [105, 'Rupees One Hundred and Five only'],
  [-1250.5, 'Rupees One Thousand Two Hundred and Fifty and Fifty Paise only'],
  [2_000_000, 'Rupees Twenty Lakh only'],
  [12_345_678, 'Rupees One Crore Twenty Three Lakh Forty Five Thousand Six Hundred and Seventy Eight only'],
  [1_050_000_000, 'Rupees One Hundred and Five Crore only'],
  [19.999, 'Rupees Twenty only'],
])('%d is spelled "%s"', (amount, words) => {
  expect(amountInWords(amount)).toBe(words);
});
