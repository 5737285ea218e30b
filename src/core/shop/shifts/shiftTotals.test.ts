import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import { type JsonRecord, utcStamp } from '../../../rules/values.ts';
import { snapshotKey } from '../../db/pullSnapshots.ts';
import { deliveredSince, shiftTotals, userNameOf } from './shiftTotals.ts';

const SHIFT = randomUUID();
const ASHA = 5;
const [CREDIT, CASH, CARD, POINTS] = [1, 2, 3, 100];

let shop: TestShop;
let openedMs: number;
beforeEach(async () => {
  shop = await openTestShop();
  openedMs = shop.time.clock.now();
  snapshot('customerLedgerPaymentType', [
    { ledgerPaymentTypeId: 7, name: 'Petty Cash' },
    { ledgerPaymentTypeId: 8, name: 'Bank' },
  ]);
  snapshot('expensesPaymentType', { data: [{ id: 4, name: 'Paid Online' }] });
  snapshot('user', { data: { userId: ASHA, userName: ' Asha ' } });
  snapshot('employee', [{ employeeId: 6, displayName: 'Ben' }]);
});
afterEach(() => shop.close());

const snapshot = (name: string, value: unknown) => shop.deps.kv.set(snapshotKey(BUSINESS, name), JSON.stringify(value));
const minutes = (count: number) => utcStamp(openedMs + count * 60_000);
const totals = (openingCash: unknown = 50) => shiftTotals(shop.deps, BUSINESS, SHIFT, openingCash, { userId: ASHA, openedMs });

function add(entity: Entity, json: JsonRecord): string {
  const uuid = randomUUID();
  shop.deps.repo.upsertFromServer(entity, { uuid, serverId: null, businessId: BUSINESS, json: { uuid, ...json } });
  return uuid;
}
const bill = (status: number, netPrice: number, paid: Record<number, number>) =>
  add(Entity.SalesOrder, {
    shiftUUID: SHIFT,
    status,
    netPrice,
    receiptNumber: `N${netPrice}`,
    listOrderPayments: Object.entries(paid).map(([paymentTypeId, paymentTotal]) => ({ paymentTypeId, paymentTotal })),
  });
const cash = (json: JsonRecord) => add(Entity.CashTxn, { shiftUUID: SHIFT, ...json });
const ledger = (json: JsonRecord) =>
  add(Entity.LedgerEntry, { userId: ASHA, paymentTypeId: CASH, createdDate: minutes(10), ...json });

test('the totals of a shift add up sales, refunds and every payment type', () => {
  add(Entity.PaymentType, { paymentTypeId: CASH, name: 'Cash' });
  add(Entity.PaymentType, { id: 9, name: 'Voucher' });
  add(Entity.PaymentType, { id: 10, name: 'Cheque', isActive: false });
  bill(1, 100, { [CASH]: 60, [CARD]: 40 });
  bill(1, 30, { [POINTS]: 10, [CREDIT]: 20 });
  bill(2, -30, { [CASH]: 30 });
  bill(0, 500, { [CASH]: 500 });
  add(Entity.SalesOrder, { shiftUUID: randomUUID(), status: 1, netPrice: 9 });
  expect(totals()).toMatchObject({
    totalNetSale: 130,
    totalRefund: 30,
    totalTendered: 100,
    totalCashPayment: 60,
    totalCashRefund: 30,
    totalCash: 30,
    totalCard: 60,
    totalExpectedCashAmount: 80,
    paymentTypeSummary: [
      { paymentTypeId: CREDIT, paymentTypeName: '', netAmount: 20 },
      { paymentTypeId: CASH, paymentTypeName: 'Cash', totalSaleAmount: 60, totalRefundAmount: 30, netAmount: 30 },
      { paymentTypeId: CARD, netAmount: 40 },
      { paymentTypeId: 9, paymentTypeName: 'Voucher', netAmount: 0 },
      { paymentTypeId: POINTS, netAmount: 10 },
    ],
  });
});

test('a customer’s payment counts for the user who took it while his shift was open', () => {
  bill(1, 100, {});
  ledger({ type: 1, amount: 10 });
  ledger({ credit: 5, paymentTypeId: null, customerLedgerPaymentTypeId: 7 });
  ledger({ type: 1, amount: 20, paymentTypeId: 8 });
  ledger({ type: 1, amount: 3, userId: undefined, createdBy: 'ASHA' });
  const fromHere = ledger({ type: 1, amount: 4, userId: undefined, createdBy: 'till' }); // pulled back without its user
  shop.queue(EntityType.Ledger, Op.Create, fromHere, {});
  const ofBen = ledger({ type: 1, amount: 400, userId: undefined, createdBy: 'Ben' });
  shop.queue(EntityType.Ledger, Op.Update, ofBen, {}); // Asha wrote a note on it
  shop.deliver(fromHere);
  for (const other of [
    { userId: 6 },
    { userId: undefined, createdBy: 'Ben' },
    { salesOrderId: 7 },
    { comment: 'N100' },
    { paymentTypeId: 0 },
    { isActive: false },
    { createdDate: minutes(-1) },
    { createdDate: 'soon' },
  ]) {
    ledger({ type: 1, amount: 1000, ...other });
  }
  expect(totals()).toMatchObject({
    totalCustomerCashIn: 22,
    totalCashIn: 22,
    totalExpectedCashAmount: 72,
    duePaymentSummary: [
      { paymentTypeId: CASH, isCash: true, amount: 17 },
      { paymentTypeId: 7, paymentTypeName: 'Petty Cash', isCash: true, amount: 5 },
      { paymentTypeId: 8, paymentTypeName: 'Bank', isCash: false, amount: 20 },
    ],
  });
});

test('a payment counts in its shift even when its upload was stamped half a minute before the shift opened', () => {
  const payment = ledger({ type: 1, amount: 4, userId: undefined, createdBy: 'till' });
  shop.queue(EntityType.Ledger, Op.Create, payment, {});
  shop.deliver(payment);
  const shift = { userId: ASHA, openedMs: openedMs + 30_000 };
  expect(shiftTotals(shop.deps, BUSINESS, SHIFT, 0, shift)).toMatchObject({ totalCustomerCashIn: 4 });
});

test.each([
  ['5 minutes apart is one', [5], 0],
  ['11 minutes apart are two', [21], 25],
  ['twice within the time are two', [5, 6], 25],
])('a pay-out in the ledger and the same cash taken out of the drawer: %s', (_, at, counted) => {
  cash({ type: 2, amount: 25, userId: ASHA, createdDate: minutes(10) });
  cash({ type: 2, amount: 25, userId: 6, createdDate: minutes(10) });
  cash({ type: 2, amount: 25, paymentTypeId: 4, createdDate: minutes(10) }); // online money never touches the drawer
  for (const minute of at) ledger({ type: 2, amount: 25, createdDate: minutes(minute) });
  expect(totals()).toMatchObject({ totalCustomerCashOut: counted, totalCashOut: 50 + counted });
});

test('a till that has never pulled still has its figures', () => {
  for (const name of ['user', 'employee', 'customerLedgerPaymentType', 'expensesPaymentType']) {
    shop.deps.kv.set(snapshotKey(BUSINESS, name), name === 'user' ? '{broken' : 'null');
  }
  ledger({ type: 1, amount: 10 });
  cash({ type: 1, amount: 'NaN' });
  cash({ type: 1, amount: 2, paymentTypeId: 4 });
  expect(totals('none')).toMatchObject({ totalCashIn: 12, totalExpectedCashAmount: 12 });
  expect(userNameOf(shop.deps, BUSINESS, ASHA)).toBeNull();
});

test.each([
  [ASHA, 'Asha'],
  ['6', 'Ben'],
  [7, null],
  [null, null],
])('user %s is shown as %s', (id, name) => expect(userNameOf(shop.deps, BUSINESS, id)).toBe(name));

test('uploads made after the server added up the shift are found even when the computer clock is behind', async () => {
  const lateMs = 600_000;
  shop.deliver(shop.sell());
  await shop.time.advance(1_000);
  const summedAt = shop.time.clock.now() + lateMs;
  const bill = shop.sell();
  shop.deliver(bill);
  expect(deliveredSince({ ...shop.deps, clockLeadMs: () => lateMs }, BUSINESS, summedAt)).toEqual(new Set([bill]));
});
