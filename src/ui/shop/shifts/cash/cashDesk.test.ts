import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply, WORKER_RESTARTING } from '../../../../contracts/requests.ts';
import { createShift } from '../shift.ts';
import { createCashDesk } from './cashDesk.ts';

const FOR_OUT = [
  { expensesCategoryId: 4, name: 'Change', type: 1 },
  { categoryId: 5, title: 'Supplies', type: 2 },
  { name: 'no id', type: 2 },
];
const refusal = (message: string, code?: string): RouterReply => ({
  ok: false,
  error: makeApiErrorShape(message, 'API_ERROR', code === undefined ? {} : { code }),
});

async function openDesk({
  hurried = false,
  categories = FOR_OUT as object[],
  lists = true,
  replies = [accepted()] as RouterReply[],
} = {}) {
  const waiting = [...replies];
  const { shop, sent } = openPageShop({
    answer({ method, url }) {
      if (url.includes('/list/') && !lists) return offline;
      if (url.endsWith('Category')) return accepted({ data: categories });
      if (url.endsWith('PaymentType')) return accepted({ data: [{ expensesPaymentTypeId: 1, name: 'Cash' }] });
      return method === 'GET' ? accepted({ shift: { uuid: 'a' } }) : (waiting.shift() ?? accepted());
    },
  });
  const shift = createShift({ calls: shop.calls.shifts, money: shop.money, log: shop.log });
  await shift.refreshShiftDetail();
  const desk = createCashDesk({ mode: 'out', calls: shop.calls.shifts, money: shop.money, log: shop.log });
  desk.open();
  if (!hurried) await new Promise(setImmediate);
  let closed = 0;
  const save = () => desk.save(shift.handleCashOut, () => (closed += 1));
  const saved = () => sent.flatMap(({ method, data }) => (method === 'POST' ? [data] : []));
  return { desk, save, saved, closed: () => closed };
}

test.each([
  ['only those of this way', FOR_OUT, ['Supplies']],
  ['all when none is of this way', [FOR_OUT[0]!], ['Change']],
])('the categories offered for cash out are %s', async (_, categories, names) => {
  const { desk } = await openDesk({ categories });
  expect(desk.view().categories.map(({ name }) => name)).toEqual(names);
});

test.each(['', '0', '-5', '0.004'])('the amount "%s" is refused', async (amount) => {
  const { desk, save, saved } = await openDesk();
  desk.set({ amount });
  await save();
  expect([desk.view().problem, saved()]).toEqual(['shift.enterValidAmount', []]);
});

test('cash is taken out once, even after a double press and a crash of the data worker', async () => {
  const { desk, save, saved, closed } = await openDesk({ replies: [refusal('', WORKER_RESTARTING)] });
  desk.set({ amount: '650.25', reason: '  ' });
  await Promise.all([save(), save()]);
  const row = { shiftUUID: 'a', type: 2, amount: 650.25, comment: 'Cash Out', categoryId: 5, paymentTypeId: 1 };
  expect(saved()).toMatchObject([row, row]);
  expect(saved()[1]).toEqual(saved()[0]);
  expect(closed()).toBe(1);
});

test('a save waits until the lists are loaded', async () => {
  const { desk, save, saved } = await openDesk({ hurried: true });
  desk.set({ amount: '5' });
  await save();
  expect(saved()).toMatchObject([{ amount: 5, categoryId: 5, paymentTypeId: 1 }]);
});

test('a refusal is shown and keeps what was entered, and nothing is saved when the lists fail to load', async () => {
  const { desk, save, closed } = await openDesk({ replies: [refusal('The shift is closed')] });
  desk.set({ amount: '5' });
  await save();
  expect(desk.view()).toMatchObject({ amount: '5', busy: false, problem: { words: 'The shift is closed' } });
  await desk.save(() => Promise.reject(new TypeError('x is undefined')), expect.unreachable);
  expect(desk.view()).toMatchObject({ amount: '5', busy: false, problem: 'shift.cashMovementFailed' });
  const bare = await openDesk({ lists: false });
  bare.desk.set({ amount: '5' });
  await bare.save();
  expect(bare.desk.view().problem).toBe('shift.selectCategoryPaymentType');
  expect([closed(), bare.closed(), bare.saved()]).toEqual([0, 0, []]);
});
