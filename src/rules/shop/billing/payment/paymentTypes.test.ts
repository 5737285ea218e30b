import { expect, test } from 'vitest';
import { paymentTypeDisplayName, paymentTypeIdOf, paymentTypeIdsByName, readPaymentType } from './paymentTypes.ts';

test.each([
  [1, 'Credit ', 'payNames.credit'],
  [1, 'Store credit', 'Store credit'],
  [2, 'Bar', 'payNames.cash'],
  [3, 'Online Payment', 'payNames.online'],
  [3, 'GPay', 'GPay'],
  [null, 'Cash', 'Cash'],
])('payment type %s, "%s", shows as %s', (id, name, shown) => {
  expect(paymentTypeDisplayName((key) => key, id, name)).toBe(shown);
});

test('a name that two payment types share finds neither', () => {
  const ids = paymentTypeIdsByName(
    [
      { paymentTypeId: 4, name: 'Card' },
      { paymentTypeId: '5', name: 'UPI' },
      { paymentTypeId: 6, name: ' card' },
    ].map(readPaymentType),
  );
  expect([paymentTypeIdOf(ids, '', 'CARD'), paymentTypeIdOf(ids, null, 'upi'), paymentTypeIdOf(ids, 9, 'card')]).toEqual([
    null,
    5,
    9,
  ]);
});

test.each([
  ['the server’s list', { paymentTypeId: '7', name: ' Card ', status: true, createdDate: '2026-01-02' }, 7, true],
  [
    'the local table',
    { id: 3, serverId: 7, name: ' Card ', isActive: 1, modifiedDate: '2026-01-02', createdDate: '2025' },
    7,
    true,
  ],
  ['a list that nobody has asked about it', { id: 7, name: ' Card ', modifiedDate: '2026-01-02' }, 7, true],
  [
    'a table that stores a flag as a number',
    { paymentTypeId: 7, name: ' Card ', status: 0, createdDate: '2026-01-02' },
    7,
    false,
  ],
])('a payment type is read the same from %s', (_, record, id, isActive) => {
  expect(readPaymentType(record)).toEqual({ id, name: 'Card', isActive, isBuiltIn: false, changedDate: '2026-01-02' });
});
