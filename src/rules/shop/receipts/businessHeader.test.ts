import { expect, test } from 'vitest';
import { receiptBusinessHeader } from './businessHeader.ts';

test('a receipt’s header finds the business’s details under older field names too, and skips empty ones', () => {
  expect(
    receiptBusinessHeader({ name: ' ', businessName: 'Sunrise', mobileNumber: 501234567, tax: null, gstNumber: '32AB' }),
  ).toEqual({
    name: 'Sunrise',
    phone: '501234567',
    address: '',
    city: '',
    taxNumber: '32AB',
    website: '',
  });
});
