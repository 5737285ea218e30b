import { expect, test } from 'vitest';
import { balanceEffectOf, owningBillEditMessage, owningBillMessage, owningBillOf } from './ledgerEntries.ts';

test.each([
  [{ type: 1, amount: 30 }, 30],
  [{ type: '1', amount: '-30' }, 30],
  [{ type: 'Credit', amount: 0, credit: 12 }, 12],
  [{ credit: 5 }, 5],
  [{ type: 2, amount: 30 }, -30],
  [{ type: 'Debit', debit: 8 }, -8],
])('the entry %j changes the balance by %d', (entry, effect) => expect(balanceEffectOf(entry)).toBe(effect));

test.each([{}, { amount: 'abc' }, { type: 1, amount: null }, { type: 1, amount: Number.POSITIVE_INFINITY }])(
  'the entry %j does not change the balance',
  (entry) => expect(Math.abs(balanceEffectOf(entry))).toBe(0),
);

test.each([
  ['a refund named in the comment', { type: 1, comment: ' #R-1001 ' }, { receiptNumber: 'R-1001', isRefund: true }],
  ['a sale on credit', { type: 2, dueReceiptNumber: 'INV-7' }, { receiptNumber: 'INV-7', isRefund: false }],
  ['a sale known by its id', { type: 2, dueSalesOrderId: 55 }, { receiptNumber: '55', isRefund: false }],
  ['a sale with a comment', { type: 2, dueSalesOrderId: 55, comment: 'paid' }, { receiptNumber: 'paid', isRefund: false }],
  ['a sale without a number', { type: 2, dueReceiptNumber: '' }, { receiptNumber: '', isRefund: false }],
  ['what the server keeps', { type: 1, canDelete: false }, { receiptNumber: '', isRefund: false }],
  ['nobody: money in', { type: 1, comment: 'R-1001 paid back' }, null],
  ['nobody: money out', { type: 2, comment: '#R-1001' }, null],
  ['nobody: the server says so', { type: 2, dueSalesOrderId: 55, canDelete: true }, null],
])('an entry belongs to %s', (_, entry, owner) => expect(owningBillOf(entry)).toEqual(owner));

test('the refusal to edit or delete an entry names its bill', () => {
  const refund = { receiptNumber: 'R-1', isRefund: true };
  const sale = { receiptNumber: 'INV-7', isRefund: false };
  expect(owningBillEditMessage(refund)).toBe(owningBillMessage(refund));
  expect(owningBillMessage(refund)).toBe("This entry belongs to refund #R-1 and can't be deleted or changed here.");
  expect(owningBillMessage(sale)).toBe("This entry belongs to bill #INV-7 and can't be deleted. Refund the bill instead.");
  expect(owningBillEditMessage(sale)).toBe("This entry belongs to bill #INV-7 and can't be changed.");
});
