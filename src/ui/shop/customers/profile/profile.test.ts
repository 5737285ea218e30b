import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import { type Customer, readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { readLedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import { readPendingBill } from '../../../../rules/shop/customers/settlements.ts';
import { readBillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { Said } from '../../../base/said.ts';
import { createProfileDesk } from './profileDesk.ts';
import { orderPaidSplit } from './profileOrders.ts';

const ASHA = { uuid: 'a', serverId: 8, displayName: 'Asha', totalBalance: -390.5, nextCollectionDate: '2026-01-09' };
const GET = '/v3/Customer/Get/8';
const LEDGER = '/v3/Ledger/customer/8/';
const ORDERS = '/v3/Sales/Order/Customer';
const UPDATE = '/v3/Customer/Update';
const BILL = { serverId: 1, type: 2, amount: 390.5, dueReceiptNumber: '1001', dueSalesOrderId: 70, paymentDate: '2026-01-02' };
const bill = readLedgerEntry(BILL);

async function openProfile(answers: Readonly<Record<string, Answer>> = {}, customer: JsonRecord = ASHA) {
  const { shop, sent, time } = openPageShop({
    answer: (request) => {
      const given = answers[request.url];
      if (given) return given(request);
      if (request.url === GET) return accepted({ customer: ASHA });
      return accepted(request.url === LEDGER ? { data: [BILL] } : { data: [] });
    },
  });
  const told: Said[] = [];
  const updated: Customer[] = [];
  const desk = createProfileDesk({
    ...shop,
    customer: readCustomer(customer),
    tell: (_, message) => void told.push(message),
    onUpdated: (changed) => void updated.push(changed),
  });
  desk.open?.();
  await time.advance(0);
  const asked = (path: string) => sent.filter(({ url }) => url === path);
  return { desk, told, updated, asked, time };
}

const PAYMENT = { serverId: -4, uuid: 'p', type: 1, amount: 200, paymentDate: '2026-01-05', createdDate: '2026-01-05 09:00:00' };
const payment = readLedgerEntry(PAYMENT);

test('a payment changes the balance at once, and its receipt has the balances before and after it', async () => {
  const { desk, asked, time } = await openProfile();
  desk.paid('Payment received', payment, 'add');
  expect(desk.view()).toMatchObject({ customer: { totalBalance: -190.5 }, entries: [payment, bill] });
  expect(desk.balanceAround(payment)).toEqual({ previous: 390.5, next: 190.5 });
  expect(desk.balanceAround(bill)).toEqual({ previous: 0, next: 390.5 });
  await time.advance(0);
  expect(asked(LEDGER)).toHaveLength(1);
  desk.paid('Payment received', readLedgerEntry({ ...PAYMENT, uuid: 'q', settlements: [{ orderUUId: 'u', amount: 5 }] }), 'add');
  await time.advance(0);
  expect(asked(LEDGER)).toHaveLength(2); // the bills that the payment was used for have changed too
});

test('the collection day is cleared when a customer owes nothing any more, and the list is told', async () => {
  let owed = -200;
  const { desk, updated, asked, time } = await openProfile({
    [GET]: () => accepted({ customer: { ...ASHA, totalBalance: owed } }),
  });
  expect([updated, asked(UPDATE)]).toEqual([[], []]); // opening the profile changes nothing
  owed = 0;
  desk.paid('', payment, 'add');
  await time.advance(0);
  expect(asked(UPDATE)).toMatchObject([{ data: { serverId: 8, nextCollectionDate: null } }]);
  expect(updated).toMatchObject([{ totalBalance: 0, nextCollectionDate: null }]);
  expect(desk.view().customer).toMatchObject({ totalBalance: 0, nextCollectionDate: null });
});

test('the answer to an older request is not shown', async () => {
  const early = Promise.withResolvers<RouterReply>();
  const answers = [early.promise, accepted({ customer: { ...ASHA, totalBalance: -190.5 } })];
  const { desk, time } = await openProfile({ [GET]: () => answers.shift() ?? offline });
  desk.paid('', payment, 'add');
  await time.advance(0);
  early.resolve(accepted({ customer: ASHA }));
  await time.advance(0);
  expect(desk.view().customer.totalBalance).toBe(-190.5);
});

test('an entry that belongs to a bill can’t be deleted, and any other is deleted once, after a question', async () => {
  const advance = { serverId: 5, type: 1, amount: 100, paymentDate: '2026-01-04' };
  const { desk, told, asked } = await openProfile({ [LEDGER]: () => accepted({ data: [advance, BILL] }) });
  desk.askDelete(bill);
  expect([told, desk.view().asksDelete]).toEqual([[{ key: 'customers.billEntryLocked', values: { number: '1001' } }], null]);
  desk.askDelete(readLedgerEntry(advance));
  await Promise.all([desk.deleteAsked(), desk.deleteAsked()]);
  expect(asked('/v3/Ledger/Delete')).toMatchObject([{ data: { serverId: 5 } }]);
  expect(desk.view()).toMatchObject({ entries: [bill], customer: { totalBalance: -490.5 }, asksDelete: null });
});

test('a payment is deleted even when its upload changed its id while the question was open', async () => {
  const answers = [[BILL], [{ ...PAYMENT, serverId: 9 }, BILL]];
  const { desk } = await openProfile({ [LEDGER]: () => accepted({ data: answers.shift() ?? [] }) });
  desk.paid('', payment, 'add');
  desk.askDelete(payment);
  await desk.loadLedger();
  await desk.deleteAsked();
  expect(desk.view().entries).toEqual([bill]);
});

test('an account that fails to reload shows an error and keeps its entries', async () => {
  const answers = [accepted({ data: [BILL] })];
  const { desk } = await openProfile({ [LEDGER]: () => answers.shift() ?? offline });
  await desk.loadLedger();
  expect(desk.view()).toMatchObject({ ledger: 'failed', entries: [bill] });
});

test('bills are loaded when their tab is opened, and again after a payment', async () => {
  const orders = [{ salesOrderId: 70, uuid: 'u', netPrice: 390.5, paymentStatus: 12 }];
  const { desk, asked, time } = await openProfile({
    [ORDERS]: () => accepted({ data: orders }),
    '/v1/Ledger/customer/8/pending-payments': () => accepted({ data: [{ orderUUId: 'u', pendingAmount: 90.5 }] }),
  });
  desk.openProfileTab('orders');
  await time.advance(0);
  expect(desk.view().orders).toMatchObject([{ paidAmount: 300, pendingAmount: 90.5 }]);
  desk.openProfileTab('ledger');
  desk.openProfileTab('orders');
  await time.advance(0);
  expect(asked(ORDERS)).toHaveLength(1);
  desk.openProfileTab('ledger');
  desk.paid('', payment, 'add');
  desk.openProfileTab('orders');
  await time.advance(0);
  expect(asked(ORDERS)).toHaveLength(2);
});

test('no bills are requested for a customer who is not uploaded yet', async () => {
  const { desk, asked } = await openProfile({}, { uuid: 'z', serverId: -3, displayName: 'Zoya' });
  desk.openProfileTab('orders');
  expect([asked(ORDERS), desk.view().ordersState]).toEqual([[], 'ready']);
});

test.each<[string, JsonRecord, readonly JsonRecord[] | null, number | null, number | null]>([
  ['pending, with a rest', { paymentStatus: 10 }, [{ salesOrderId: '70', pendingAmount: 40 }], 60, 40],
  ['pending, and owed more than it is worth', { paymentStatus: 10 }, [{ salesOrderId: 70, pendingAmount: 140 }], 0, 100],
  ['pending, and nothing owed any more', { paymentStatus: 10 }, [], 100, 0],
  ['pending, and nobody could tell', { paymentStatus: 10 }, null, 0, 100],
  ['paid in part, and nobody could tell', { paymentStatus: 12 }, null, null, null],
  ['paid', { paymentStatus: 11 }, null, 100, 0],
  ['failed', { paymentStatus: 13 }, null, 0, 0],
])('a bill is split into a paid and an open amount: %s', (_, order, owed, paidAmount, pendingAmount) => {
  const bill = readBillHead({ salesOrderId: 70, netPrice: 100, ...order });
  expect(orderPaidSplit(bill, owed?.map(readPendingBill) ?? null, 2)).toEqual({ paidAmount, pendingAmount });
});
