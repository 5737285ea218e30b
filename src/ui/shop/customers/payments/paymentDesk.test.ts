import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { LedgerRecord } from '../../../../contracts/records.ts';
import { ApiErrorType, makeApiErrorShape, type RouterReply, WORKER_RESTARTING } from '../../../../contracts/requests.ts';
import { readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { readLedgerPaymentType } from '../../../../rules/shop/customers/ledgerPaymentTypes.ts';
import { readLedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import type { ExcessMode } from '../../../../rules/shop/customers/settlements.ts';
import { createLedgerPaymentDesk } from './ledgerPaymentDesk.ts';

const CREATE = '/v3/Ledger/Create';
const CASH = readLedgerPaymentType({ ledgerPaymentTypeId: 3, name: 'Cash' });
const customer = readCustomer({ uuid: 'c8', serverId: 8, displayName: 'Meera' });
const owing = (amounts: readonly number[]) =>
  accepted({
    data: amounts.map((pendingAmount, at) => ({
      ...{ uuid: `b${at + 1}`, receiptNumber: `${at + 1}`, netPrice: pendingAmount, pendingAmount },
      orderedDate: `2026-01-01 10:00:${String(at).padStart(2, '0')}`,
    })),
  });

interface Opened {
  readonly owes?: readonly number[];
  readonly bills?: RouterReply | Promise<RouterReply>;
  readonly booked?: (nth: number) => RouterReply;
  readonly isIn?: boolean;
  readonly edited?: LedgerRecord;
}

async function openPayment({ owes = [300, 200], bills = owing(owes), booked, isIn = true, edited }: Opened = {}) {
  let nth = 0;
  const answer: Answer = ({ url }) => {
    if (url === CREATE) return booked?.(++nth) ?? accepted({ details: { id: -4 } });
    return url.endsWith('/pending-payments') ? bills : accepted();
  };
  const { shop, sent, time } = openPageShop({ answer });
  const desk = createLedgerPaymentDesk({ ...shop, isIn, customer, edited: edited ? readLedgerEntry(edited) : null });
  desk.open?.();
  await time.advance(0);
  const owed = owes.reduce((sum, amount) => sum + amount, 0);
  const save = async (choice?: ExcessMode) => {
    const saving = desk.save({ type: CASH, owed, ...(choice && { choice }) });
    await time.advance(0);
    return saving;
  };
  const bodies = (url: string) => sent.filter((request) => request.url === url).map(({ data }) => Object(data));
  return { desk, save, bodies, sent, time, entries: () => bodies(CREATE) };
}

const pay = (amount: string) => ({ amount, comment: ' at the counter ' });
const parts = (settled: Readonly<Record<string, number>>) =>
  Object.entries(settled).map(([orderUUId, amount]) => ({ orderUUId, amount }));

test.each<[string, string, Record<string, number>, ExcessMode | null, number]>([
  ['the oldest bill first', '350', { b1: 300, b2: 50 }, null, 0],
  ['all that is owed, without a question', '500', { b1: 300, b2: 200 }, null, 0],
  ['more than that, asked about first', '620.50', { b1: 300, b2: 200 }, 'advance', 120.5],
])('a payment pays %s', async (_, amount, settled, asks, advance) => {
  const { desk, save, entries } = await openPayment();
  desk.type(pay(amount));
  expect(desk.view().bills.flatMap((bill) => (bill.checked ? [[bill.orderUUId, bill.amount]] : []))).toEqual(
    Object.entries(settled),
  ); // shown before it is saved
  const first = await save();
  expect([desk.view().asks, entries().length]).toEqual([asks, asks ? 0 : 1]);
  const saved = asks ? await save(asks) : first;
  expect(entries()).toEqual([
    {
      ...{ uuid: expect.any(String), customerUUId: 'c8', type: 1, amount: Number(amount), paymentTypeId: 3 },
      ...{ comment: 'at the counter', paymentDate: '2026-01-05', settlements: parts(settled), updatedDate: expect.any(String) },
    },
  ]);
  expect(saved).toMatchObject({ advance, entry: { serverId: -4, kind: 'in', amount: Number(amount), paymentTypeName: 'Cash' } });
});

test.each<[ExcessMode, Record<string, number>]>([
  ['settleNext', { b1: 50, b2: 200 }],
  ['advance', { b2: 200 }],
])('money above the ticked bill is used as the user chooses: %s', async (choice, settled) => {
  const { desk, save, entries } = await openPayment();
  desk.type(pay('250'));
  desk.tick('b1', false);
  desk.tick('b2', true);
  await save();
  expect([desk.view().asks, entries()]).toEqual(['settleNext', []]);
  await save(choice);
  expect(entries()).toMatchObject([{ amount: 250, settlements: parts(settled) }]);
});

test('bills ticked by hand never add up to more than the payment', async () => {
  const { desk, save, entries } = await openPayment();
  desk.type(pay('250'));
  desk.tick('b2', true);
  desk.type({ amount: '220' });
  desk.give('b2', '170');
  await save();
  expect(entries()).toMatchObject([{ amount: 220, settlements: parts({ b1: 50, b2: 170 }) }]);
});

test('when the bills can’t be loaded, the whole payment is an advance, after a question', async () => {
  const { desk, save, entries } = await openPayment({ bills: offline });
  desk.type(pay('100'));
  await save();
  expect([desk.view().billsState, desk.view().asks, entries()]).toEqual(['failed', 'advance', []]);
  expect((await save('advance'))?.advance).toBe(100);
  expect(entries()).toMatchObject([{ settlements: null }]);
});

test('a payment can’t be saved before the bills are loaded', async () => {
  const bills = Promise.withResolvers<RouterReply>();
  const { desk, save, entries, time } = await openPayment({ bills: bills.promise });
  desk.type(pay('300'));
  await save();
  expect(entries()).toEqual([]);
  bills.resolve(owing([300, 200]));
  await time.advance(0);
  await save();
  expect(entries()).toMatchObject([{ settlements: parts({ b1: 300 }) }]);
});

test('a payment is booked once, even when "Save" is pressed again after it was saved', async () => {
  const { desk, save, entries } = await openPayment();
  desk.type(pay('300'));
  await Promise.all([save(), save()]);
  await save();
  expect(entries()).toHaveLength(1);
});

test.each([
  ['the same payment again is the same entry', {}, 1],
  ['another amount is another payment', { amount: '20' }, 2],
])('after a lost answer %s', async (_, typed, ids) => {
  const died: RouterReply = {
    ok: false,
    error: makeApiErrorShape('Look for the bill', ApiErrorType.API_ERROR, { code: WORKER_RESTARTING }),
  };
  const { desk, save, entries } = await openPayment({ booked: (nth) => (nth <= 2 ? died : accepted()) });
  desk.type(pay('10'));
  expect([await save(), desk.view().problems]).toEqual([null, ['customers.failedSave']]);
  desk.type(typed);
  expect(await save()).not.toBeNull();
  expect(new Set(entries().map(({ uuid }) => uuid)).size).toBe(ids);
});

test('all missing fields are named at once, and what was typed stays', async () => {
  const { desk, save, entries } = await openPayment();
  desk.type({ amount: '0', day: '', comment: ' ' });
  await save();
  expect(desk.view()).toMatchObject({
    problems: ['customers.amountRequired', 'customers.paymentDateRequired', 'customers.commentRequired'],
    wrong: ['amount', 'paymentDate', 'comment'],
    amount: '0',
  });
  expect(entries()).toEqual([]);
});

test('money paid to a customer loads no bills and settles none', async () => {
  const { desk, save, entries, sent } = await openPayment({ isIn: false });
  desk.type(pay('900'));
  expect(await save()).toMatchObject({ advance: 0, entry: { kind: 'out', amount: 900 } });
  expect(entries()).toMatchObject([{ type: 2, settlements: null }]);
  expect(sent).toHaveLength(1);
});

test('editing the comment of an entry leaves its other values as they were', async () => {
  const edited = {
    serverId: 12,
    uuid: 'e12',
    type: 1,
    amount: 75.5,
    paymentTypeId: 3,
    paymentDate: '2025-12-30',
    comment: 'old',
  };
  const { desk, save, bodies } = await openPayment({ edited });
  desk.type({ comment: 'new' });
  expect(await save()).toMatchObject({ entry: { comment: 'new', amount: 75.5 } });
  const { comment, ...unchanged } = edited;
  expect(bodies('/v3/Ledger/Update')).toMatchObject([{ ...unchanged, customerUUId: 'c8', comment: 'new' }]);
});
