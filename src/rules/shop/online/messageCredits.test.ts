import { expect, test } from 'vitest';
import { readPayment } from './messageCredits.ts';

test.each([
  [4, 'paid'],
  ['3', 'failed'],
  [1, 'pending'],
  [null, 'pending'],
])('a payment of status %s is %s', (status, state) => expect(readPayment({ status }).state).toBe(state));
