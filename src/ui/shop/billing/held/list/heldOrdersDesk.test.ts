import { expect, test } from 'vitest';
import { openPageShop } from '../../../../../../test/support/pageShop.ts';
import { PAYMENT_TYPE_ID_CREDIT } from '../../../../../rules/shop/billing/billBody.ts';
import { readHeldBill } from '../../../../base/bills/storedBills.ts';
import { createCart } from '../../cart/cart.ts';
import { ageMark, relativeAgeText } from './heldAge.ts';
import { createHeldOrdersDesk } from './heldOrdersDesk.ts';

const line = (name: string, sellingPrice: number) => ({ id: 1, name, quantity: 2, sellingPrice });
const BILLS = [
  { holdId: 1, title: 'Table 1', items: [line('Tea', 100)], total: 200 },
  { holdId: 2, title: 'Table 2', items: [line('Cake', 50)], total: 100 },
].map(readHeldBill);
const [CREDIT, CARD] = [PAYMENT_TYPE_ID_CREDIT, 4];
const PATIO = { id: 't9', name: 'Patio' };

function openList() {
  const { shop, time } = openPageShop({
    stored: { businessId: '7', 'heldOrders:7': JSON.stringify(BILLS.map(({ record }) => record)) },
  });
  const cart = createCart({ shop, draftTag: 'a', backupTag: 'b' });
  const desk = createHeldOrdersDesk({ ...shop, cart });
  const kept = () => shop.heldBills.loadHeldBills();
  return { shop, time, cart, desk, kept };
}

type List = ReturnType<typeof openList>;

const CHANGES: readonly [string, (list: List) => unknown, (string | null)[]][] = [
  ['opened', ({ desk }) => desk.takeOut(BILLS[0]!), ['Table 2 100']],
  [
    'renamed',
    ({ desk }) => {
      desk.startTitle(BILLS[0]!);
      desk.typeTitle('Mr. Rao');
      desk.keepTitle();
    },
    ['Mr. Rao 200', 'Table 2 100'],
  ],
  [
    'moved',
    ({ desk }) => {
      desk.choose({ mode: 'move', bill: BILLS[1]! });
      desk.moveTo(PATIO);
    },
    ['Table 1 200', 'Patio 100'],
  ],
  [
    'merged',
    ({ desk }) => {
      desk.choose({ mode: 'merge', bill: BILLS[1]! });
      desk.mergeWith(BILLS[0]!);
    },
    ['Table 2 300'],
  ],
  [
    'discarded',
    ({ desk }) => {
      desk.askDiscard(BILLS[0]!);
      desk.discard();
    },
    ['Table 2 100'],
  ],
];
const shownOf = (bills: readonly { title?: unknown; total?: unknown }[]) => bills.map(({ title, total }) => `${title} ${total}`);

test.each(CHANGES)('when a held bill is %s, both the list and the storage change', (_, change, expected) => {
  const list = openList();
  change(list);
  expect([shownOf(list.desk.view().bills), shownOf(list.kept())]).toEqual([expected, expected]);
});

test.each(CHANGES)('when the storage refuses the change, no bill is %s, and the cashier is told', (_, change) => {
  const list = openList();
  list.shop.store.set = () => false;
  change(list);
  expect(list.desk.view()).toMatchObject({ bills: BILLS, problem: 'billing.cartSaveFailed', said: null });
  expect(list.kept()).toEqual(BILLS);
});

test('a merged bill keeps the part payments of both tables', () => {
  const { cart, desk, kept } = openList();
  for (const [at, amount] of [30, 50].entries()) {
    cart.restoreHeldOrder(BILLS[at]!);
    cart.keepTaken([{ id: at, method: 'Cash', methodId: 2, label: 'Cash', amount, note: '' }]);
    cart.putAside(BILLS[at]!.holdId!);
  }
  desk.choose({ mode: 'merge', bill: BILLS[1]! });
  desk.mergeWith(BILLS[0]!);
  cart.restoreHeldOrder(kept()[0]!);
  expect(cart.view().taken.map(({ amount }) => amount)).toEqual([50, 30]);
});

test.each([
  ['the other table has a customer: he does not owe it', { uuid: 'ganesh' }, [CARD]],
  ['it is in nobody’s name: he still owes it', null, [CREDIT, CARD]],
  ['he has ordered there too: he still owes it', { uuid: 'farida' }, [CREDIT, CARD]],
])('a guest who has paid a part on credit joins another table. %s', (_, customer, expected) => {
  const { cart, desk, shop, kept } = openList();
  const [guest, other] = [{ uuid: 'farida' }, customer].map((name, at) => readHeldBill({ ...BILLS[at]!.record, customer: name }));
  shop.heldBills.saveHeldBills([guest!, other!]);
  cart.restoreHeldOrder(guest!);
  cart.keepTaken([CREDIT, CARD].map((id) => ({ id, method: '', methodId: id, label: '', amount: 40, note: '' })));
  cart.putAside(guest!.holdId!);
  desk.choose({ mode: 'merge', bill: other! });
  desk.mergeWith(guest!);
  cart.restoreHeldOrder(kept()[0]!);
  expect(cart.view().taken.map(({ methodId }) => methodId)).toEqual(expected);
});

test('a percentage discount applies only to the goods of its own table after a merge', () => {
  const { desk, shop, kept } = openList();
  const discounted = readHeldBill({ ...BILLS[1]!.record, orderDiscount: { type: 'percentage', value: 10 } });
  shop.heldBills.saveHeldBills([BILLS[0]!, discounted]);
  desk.choose({ mode: 'merge', bill: discounted });
  desk.mergeWith(BILLS[0]!);
  expect(shownOf(kept())).toEqual(['Table 2 290']);
});

test('a title that could not be saved stays in its field while the cashier reads the message', () => {
  const { desk, shop } = openList();
  const { set } = shop.store;
  shop.store.set = () => false;
  desk.startTitle(BILLS[0]!);
  desk.typeTitle('Mr. Rao');
  desk.keepTitle();
  shop.store.set = set;
  desk.keepTitle(); // the message has taken the focus from the field
  expect(desk.view()).toMatchObject({ problem: 'billing.cartSaveFailed', renamed: { title: 'Mr. Rao' } });
  desk.closeProblem();
  desk.keepTitle();
  expect(desk.view()).toMatchObject({ problem: null, renamed: null, bills: [{ title: 'Mr. Rao' }, {}] });
});

test('a bill does not move to a table that got a bill in the meantime', () => {
  const { desk, shop, kept } = openList();
  desk.choose({ mode: 'move', bill: BILLS[1]! });
  const now = [...BILLS, readHeldBill({ holdId: 3, title: 'patio' })];
  shop.heldBills.saveHeldBills(now);
  desk.moveTo(PATIO);
  expect(desk.view()).toMatchObject({ said: null, bills: now, choice: { mode: 'move' } });
  expect(kept()).toEqual(now);
});

test('the ages of the held bills are updated while the list is open', async () => {
  const { desk, time } = openList();
  const before = desk.view().now;
  const close = desk.open?.();
  await time.advance(60_000);
  expect(desk.view().now - before).toBe(60_000);
  close?.();
  expect(time.waiting).toBe(0);
});

test.each([
  [0.9, 'orders.justNow', null],
  [59.9, 'orders.minAgo 59', null],
  [60, 'orders.hrAgo 1', 'warning'],
  [120, 'orders.hrsAgo 2', 'danger'],
  [24 * 60, 'orders.dayAgo 1', 'danger'],
  [49 * 60, 'orders.daysAgo 2', 'danger'],
])('after %d minutes, the age of a held bill reads %s', (minutes, text, mark) => {
  const now = Date.UTC(2026, 0, 5, 9);
  const heldAt = new Date(now - minutes * 60_000).toISOString();
  const t = (key: string, values?: object) => [key, ...Object.values(values ?? {})].join(' ');
  expect([relativeAgeText(t, heldAt, now), ageMark(heldAt, now)]).toEqual([text, mark]);
});
