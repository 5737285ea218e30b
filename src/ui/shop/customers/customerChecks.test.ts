import { expect, test } from 'vitest';
import { deleteCustomerRefusal, openingBalanceProblem, taxIdProblem } from './customerChecks.ts';

test.each([
  ['+91', '33abcde1234f1z5 ', null],
  ['91', '33ABCDE1234F0Z5', 'customers.gstinInvalid'],
  ['91', '', null],
  ['971', 'TRN 1', null],
  ['971', '1'.repeat(21), 'customers.taxIdTooLong'],
])('in country %s the tax number "%s" is answered with %s', (dialCode, typed, key) => {
  expect(taxIdProblem(dialCode, typed)?.key ?? null).toBe(key);
});

test.each([
  ['', 2, null],
  ['250.50', 2, null],
  ['250.505', 2, 'customers.invalidOpeningBalance'],
  ['250.505', 3, null],
  ['-1', 2, 'customers.invalidOpeningBalance'],
  ['1e3', 2, 'customers.invalidOpeningBalance'],
  ['.', 2, 'customers.invalidOpeningBalance'],
  ['100000000', 2, 'customers.openingBalanceTooLarge'],
])('an opening balance of "%s" with %d decimals is answered with %s', (typed, decimals, key) => {
  expect(openingBalanceProblem(typed, decimals)?.key ?? null).toBe(key);
});

test.each([
  [0.004, null],
  [-12.5, 'customers.deleteOwes'],
  [12.5, 'customers.deleteHasAdvance'],
])('the reason not to delete a customer with a balance of %d is %s', (balance, key) => {
  const refusal = deleteCustomerRefusal('Asha', balance, String);
  expect(refusal?.key ?? null).toBe(key);
  if (key) expect(refusal?.values).toEqual({ name: 'Asha', amount: '12.5' });
});
