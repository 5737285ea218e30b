import { expect, it } from 'vitest';
import { balanceEffectOf } from '../customers/ledgerEntries.ts';
import { isLoyaltyRedeem, paymentStatusOf, saleBodyError, salesOrderReplyOf } from './billBody.ts';

const sale = { status: 1, listOrderItems: [{}], netPrice: 5, listOrderPayments: [{}] };
const credit = { paymentTypeId: 1, paymentTotal: 100 };
const cash = { paymentTypeId: 2, paymentTotal: 50 };

it.each([
  ['a sale', sale, null],
  ['a free bill', { ...sale, netPrice: undefined, listOrderPayments: [] }, null],
  ['less than a cent', { ...sale, netPrice: 0.005, listOrderPayments: null }, null],
  ['a held bill', { ...sale, status: 0 }, 'Only sales can be saved on this computer without the internet.'],
  ['no lines', { ...sale, listOrderItems: [] }, 'The order item should not be left blank'],
  ['no number', { ...sale, netPrice: 'abc' }, 'Please enter a valid net price'],
  ['below zero', { ...sale, netPrice: -1 }, 'Please enter a valid net price'],
  ['a cent unpaid', { ...sale, netPrice: 0.01, listOrderPayments: [] }, 'Please add a payment'],
])('a bill is checked before it is saved here: %s', (_, body, message) => {
  const error = saleBodyError(body);
  if (message === null) expect(error).toBeNull();
  else expect(error).toMatchObject({ data: { message } });
});

it.each([
  [[cash], 11],
  [[credit], 10],
  [[credit, cash], 12],
  [[credit, { paymentTypeId: 1, paymentTotal: -100 }], 11],
  [null, 11],
])('payments %j give status %s', (listOrderPayments, status) => expect(paymentStatusOf({ listOrderPayments })).toBe(status));

it.each([
  [{ discountLoyalty: '0.5' }, true],
  [{ listOrderPayments: [{ paymentTypeId: 100, paymentAmountTendered: 1 }] }, true],
  [{ listOrderPayments: [{ paymentTypeId: 100, paymentTotal: 0 }, cash] }, false],
  [null, false],
])('%j pays with points: %s', (body, answer) => expect(isLoyaltyRedeem(body)).toBe(answer));

it('the reply for a bill saved here has no invoice number and no server id', () => {
  const reply = salesOrderReplyOf({ uuid: 'u', invoiceNo: 'I1', netPrice: 3 }, { displayName: 'Ann' }, -4);
  expect(reply).toMatchObject({ invoiceNo: null, salesOrderId: null, netPrice: 3, channelType: 102, roundOff: 0, note: '' });
  expect(reply).toMatchObject({ customerId: -4, customerName: 'Ann', customerMobile: null, syncState: 'pending_upload' });
});

it.each([
  [{ type: 1, amount: -30 }, 30],
  [{ type: '1', amount: 5 }, 5],
  [{ type: 'Credit', amount: 0, credit: 12 }, 12],
  [{ type: 2, credit: 12 }, 12],
  [{ type: 2, amount: 40 }, -40],
  [{ type: 2, amount: 'abc' }, -0],
])('a ledger entry %j moves the balance by %s', (entry, effect) => expect(balanceEffectOf(entry)).toBe(effect));
