import { expect, test } from 'vitest';
import { validatePhone } from './validatePhone.ts';

test.each([
  ['91', '09876543210', undefined],
  ['91', '98765-432 10', undefined],
  ['91', '5876543210', 'customers.mobileCountry'],
  ['91', '', 'customers.mobileRequired'],
  ['91', '98765x3210', 'customers.mobileOnlyNumbers'],
  ['+60', '123456789', undefined],
  ['41', '12345', 'customers.mobileLength'],
  ['41', '123456', undefined],
])('the phone number +%s %s has the problem %s', (code, number, key) => {
  expect(validatePhone(code, number)?.key).toBe(key);
});

test('the message about a wrong phone number has the country’s length and an example', () => {
  expect(validatePhone('44', '612345678')?.values).toEqual({ country: 'UK', digits: '10 digits', example: '7400 123456' });
});
