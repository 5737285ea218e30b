import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../test/support/memoryPageStore.ts';
import { createPaymentReturns } from './paymentReturn.ts';

test.each([
  ['?paymentID=123', '#whatsapp-payment-result', '123'],
  ['', '#whatsapp-payment-result?paymentId=9', '9'],
  ['?paymentID=1234567890123', '#whatsapp-payment-result', undefined],
  ['?paymentID=1%22', '#whatsapp-payment-result', undefined],
  ['?paymentID=123', '#billing', undefined],
])('the address %s%s leads back to the payment %s', (search, hash, paymentId) => {
  const { parsePaymentReturn, clearPaymentReturn } = createPaymentReturns(memoryPageStore());
  expect(parsePaymentReturn({ search, hash })?.paymentId).toBe(paymentId);
  const reloaded = () => parsePaymentReturn({ search: '', hash: '#subscriptionPaymentResult' });
  expect(reloaded()?.paymentId).toBe(paymentId);
  clearPaymentReturn();
  expect(reloaded()).toBeNull();
});
