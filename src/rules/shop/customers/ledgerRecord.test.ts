import { expect, test } from 'vitest';
import { readLedgerEntry } from './ledgerRecord.ts';

test.each([
  [
    'the server’s list',
    { serverId: 71, type: 1, amount: 500, paymentTypeId: 3, comment: 'by her son', createdBy: '-' },
    { receiptNumber: '#1001', amount: 60 },
  ],
  [
    'an old version',
    { id: '71', type: 'Credit', credit: '500', ledgerPaymentTypeId: 3, paymentTypeId: 8, description: ' by her son' },
    { receiptNumber: 1001, settledAmount: '60' },
  ],
])('a ledger entry is read the same from %s', (_, entry, settled) => {
  expect(readLedgerEntry({ ...entry, settlements: [settled] })).toMatchObject({
    ...{ serverId: 71, kind: 'in', amount: 500, balanceEffect: 500, paymentTypeId: 3, comment: 'by her son', createdBy: '' },
    settlements: [{ receiptNumber: '1001', amount: 60 }],
  });
});
