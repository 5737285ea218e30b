import { expect, test } from 'vitest';
import { paymentTypeDisplayName, paymentTypeIdOf, paymentTypeIdsByName } from './paymentTypes.ts';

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
  const ids = paymentTypeIdsByName([
    { paymentTypeId: 4, name: 'Card' },
    { paymentTypeId: '5', name: 'UPI' },
    { paymentTypeId: 6, name: ' card' },
  ]);
  expect([paymentTypeIdOf(ids, '', 'CARD'), paymentTypeIdOf(ids, null, 'upi'), paymentTypeIdOf(ids, 9, 'card')]).toEqual([
    null,
    5,
    9,
  ]);
});
