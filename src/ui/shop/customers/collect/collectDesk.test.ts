import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import { readBillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { type Collected, createCollectDesk } from './collectDesk.ts';

const CREATE = '/v3/Ledger/Create';
const TYPES = [
  { ledgerPaymentTypeId: 1, name: 'Adjustment' },
  { ledgerPaymentTypeId: 5, name: 'Card' },
  { ledgerPaymentTypeId: 3, name: 'Cash' },
];

async function openCollecting(outstanding: number, given: Readonly<Record<string, RouterReply>> = {}) {
  const answers = {
    '/v3/Customer/Get/8': accepted({ customer: { uuid: 'c8', displayName: 'Meera', totalBalance: -outstanding } }),
    '/v1/list/CustomerLedger/PaymentType': accepted({ data: TYPES }),
    ...given,
  };
  const answer: Answer = ({ url }) => Object.entries(answers).find(([path]) => path === url)?.[1] ?? accepted();
  const { shop, sent, time } = openPageShop({ answer });
  const saved: Collected[] = [];
  const bill = readBillHead({ customerId: 8, receiptNumber: '1001', salesOrderId: 70, uuid: 'u70' });
  const onSaved = (collected: Collected) => void saved.push(collected);
  const desk = createCollectDesk({ ...shop, bill, outstanding, usualNote: 'Payment for #1001', onSaved });
  desk.open?.();
  await time.advance(0);
  const entries = () => sent.filter(({ url }) => url === CREATE).map(({ data }) => data);
  return { desk, entries, saved };
}

test('the form proposes the full amount in cash, and a double press books it once', async () => {
  const { desk, entries, saved } = await openCollecting(500);
  expect(desk.view()).toMatchObject({ amount: '500.00', paymentTypeId: '3', customerName: 'Meera' });
  await Promise.all([desk.save(), desk.save()]);
  expect(entries()).toMatchObject([
    {
      ...{ customerUUId: 'c8', type: 1, amount: 500, paymentTypeId: 3, comment: 'Payment for #1001', paymentDate: '2026-01-05' },
      settlements: [{ orderUUId: 'u70', amount: 500 }],
    },
  ]);
  expect(saved).toEqual([{ settled: 500, advance: 0 }]);
});

test('a payment larger than the bill is booked only after a question', async () => {
  const { desk, entries, saved } = await openCollecting(500);
  desk.type({ amount: '700' });
  await desk.save();
  await desk.save(); // Enter was pressed in the field behind the question
  expect([desk.view().isAsking, entries()]).toEqual([true, []]);
  await desk.save(true);
  expect(entries()).toMatchObject([{ amount: 700, settlements: [{ amount: 500 }] }]);
  expect(saved).toEqual([{ settled: 500, advance: 200 }]);
});

test('a payment larger than all that the customer owes is booked only after a question, even when it fits the bill', async () => {
  const ahead = accepted({ customer: { uuid: 'c8', totalBalance: -20 } });
  const { desk, entries, saved } = await openCollecting(500, { '/v3/Customer/Get/8': ahead });
  expect(desk.advance()).toBe(480);
  await desk.save();
  expect([desk.view().isAsking, entries()]).toEqual([true, []]);
  desk.stopAsking();
  desk.type({ amount: '20' });
  await desk.save();
  expect(entries()).toMatchObject([{ amount: 20, settlements: [{ amount: 20 }] }]);
  desk.type({ amount: '500' });
  await desk.save(true);
  expect(saved.map(({ advance }) => advance)).toEqual([0, 480]); // what the question had named
});

test('when nothing is owed, the whole payment is an advance', async () => {
  const { desk, entries } = await openCollecting(0);
  expect(desk.view().amount).toBe('');
  desk.type({ amount: '50' });
  await desk.save();
  await desk.save(true);
  expect(entries()).toMatchObject([{ amount: 50, settlements: null }]);
});

test.each([
  [{ amount: '0' }, 'orders.enterValidAmount'],
  [{ paymentTypeId: '' }, 'orders.selectPaymentMethod'],
  [{ date: '' }, 'customers.paymentDateRequired'],
])('with %j nothing is booked', async (typed, problem) => {
  const { desk, entries } = await openCollecting(500);
  desk.type(typed);
  await desk.save();
  expect([desk.view().problem, entries()]).toEqual([problem, []]);
});

test('a refused payment keeps what was typed, and the next try is sent as a new entry', async () => {
  const refused: RouterReply = {
    ok: true,
    data: { code: 101, message: 'Invalid', errorList: [{ field: 'amount', errors: ['Too much', 'Not now'] }] },
  };
  const { desk, entries, saved } = await openCollecting(500, { [CREATE]: refused });
  desk.type({ amount: '20', note: 'by her son' });
  await desk.save();
  expect(desk.view()).toMatchObject({
    amount: '20',
    note: 'by her son',
    isSaving: false,
    problem: { words: 'Too much, Not now' },
  });
  await desk.save();
  const uuids = entries().map((entry) => Object(entry).uuid);
  expect([new Set(uuids).size, saved]).toEqual([2, []]);
});

test('no payment is booked when the customer could not be loaded', async () => {
  const { desk, entries } = await openCollecting(500, { '/v3/Customer/Get/8': offline });
  expect(desk.view()).toMatchObject({ isLoading: false, problem: { words: expect.stringContaining('internet') } });
  desk.type({ paymentTypeId: '3' });
  await desk.save();
  expect([desk.view().problem, entries()]).toEqual(['orders.failedLoadPaymentInfo', []]);
});
