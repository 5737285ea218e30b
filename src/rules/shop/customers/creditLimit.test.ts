import { expect, test } from 'vitest';
import { isOverCreditLimit } from './creditLimit.ts';

const limited = (totalBalance: number) => ({ totalBalance, enableCreditLimit: true, creditLimit: 1000 });

test.each([
  ['up to the limit', limited(-900), 100, 2, false],
  ['a cent above it', limited(-900), 100.01, 2, true],
  ['a fils above it', limited(-900), 100.001, 3, true],
  ['less than the shop’s smallest coin above it', limited(-900), 100.001, 2, false],
  ['no limit amount', { enableCreditLimit: true }, 1, 2, true],
  ['switched on as text', { ...limited(0), enableCreditLimit: 'true' }, 9999, 2, false],
  ['nothing on credit', limited(-9999), 0, 2, false],
  ['nobody', null, 5, 2, false],
])('credit is allowed or refused by the limit: %s', (_, customer, requested, decimals, refused) => {
  expect(isOverCreditLimit(customer, requested, decimals)).toBe(refused);
});
