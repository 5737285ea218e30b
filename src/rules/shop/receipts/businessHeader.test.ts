import { expect, test } from 'vitest';
import { receiptBusinessHeader } from './businessHeader.ts';

test('a business’s header reads every spelling, and skips empty ones', () => {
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
