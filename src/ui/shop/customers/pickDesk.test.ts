import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import { type Customer, changedCustomer, readCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import { searchByAnything, searchByNameOrNumber } from './customerSearch.ts';
import { createPickDesk } from './pickDesk.ts';
import { rowsInView, scrollToSee } from './rowsInView.ts';
import { totalDueOf } from './totalDue.ts';

const ASHA = readCustomer({ uuid: 'asha', displayName: 'Asha Rao', mobileNumber: '9876543210', email: 'Rao@example.com' });
const RAVI = readCustomer({ uuid: 'ravi', displayName: 'Ravi', mobileNumber: '98450 11276', code: 'R-7' });
const ZOE = readCustomer({ uuid: 'zoe', name: 'Zoë 98' });
const ALL: readonly Customer[] = [ASHA, RAVI, ZOE];

test.each([
  ['', 'Asha Rao,Ravi,Zoë 98', 'Asha Rao,Ravi,Zoë 98'],
  ['RAO', 'Asha Rao', 'Asha Rao'],
  [' rao', 'Asha Rao', 'Asha Rao'],
  [' ravi', '', 'Ravi'], // in the picker, a space is searched like any letter
  ['543', 'Asha Rao', 'Asha Rao'],
  ['4501', '', 'Ravi'],
  ['example', 'Asha Rao', ''],
  ['r-7', 'Ravi', ''],
  ['98a', '', ''],
])('searching for "%s" finds "%s" in all fields, and "%s" by name or number', (typed, anything, nameOrNumber) => {
  const names = (found: readonly Customer[]) => found.map(({ displayName }) => displayName).join();
  expect(names(searchByAnything(ALL)(typed))).toBe(anything);
  expect(names(searchByNameOrNumber(ALL)(typed))).toBe(nameOrNumber);
});

function open(answer: Answer, current: Customer | null = null) {
  const { shop, sent, logged } = openPageShop({ answer });
  const searchIn = searchByAnything;
  const desk = createPickDesk({ calls: shop.calls.customers, log: shop.log, searchIn, withNobody: true, current });
  return { desk, sent, logged };
}

test('the marked row is the current customer, then the first one found, and none when nobody is found', () => {
  const { desk } = open(() => accepted(), readCustomer({ uuid: 'ravi' }));
  desk.take(ALL);
  const marked = () => desk.view().rows[desk.view().marked];
  expect(marked()).toBe(RAVI);
  desk.type('a');
  expect(marked()).toBe(ASHA);
  desk.move(1);
  expect(marked()).toBe(RAVI);
  desk.move(1);
  expect(marked()).toBeNull(); // from the last row, it moves on to the choice of no customer
  desk.type('xyz');
  expect(marked()).toBeUndefined();
});

test('a new list that arrives while somebody chooses keeps his search and the marked customer', () => {
  const { desk } = open(() => accepted());
  desk.take([ASHA, RAVI]);
  desk.type('a');
  desk.move(1);
  desk.take([changedCustomer(ZOE, { displayName: 'Aaron' }), ASHA, changedCustomer(RAVI, { totalBalance: -50 })]);
  const { search, rows, marked } = desk.view();
  expect([search, rows.length, rows[marked]]).toEqual(['a', 4, changedCustomer(RAVI, { totalBalance: -50 })]);
});

test('after a customer was edited, the reloaded list marks him and keeps the search', async () => {
  const changed = changedCustomer(RAVI, { displayName: 'Ravi Rao' });
  const { desk } = open(() => accepted({ data: [ASHA.record, changed.record] }));
  desk.take(ALL);
  desk.type('ra');
  await desk.load(changed);
  const { search, rows, marked } = desk.view();
  expect(search).toBe('ra');
  expect(rows[marked]).toEqual(changed);
});

test('a list that failed to load is not shown as empty, and the next letter loads it again', async () => {
  const replies = [offline, accepted({ data: ALL.map(({ record }) => record) })];
  const { desk, logged } = open(() => replies.shift() ?? offline);
  await desk.load();
  expect(desk.view()).toMatchObject({ state: 'failed', rows: [null] });
  expect(logged).toEqual(['customers.notRead']);
  desk.type('asha');
  await expect.poll(() => desk.view()).toMatchObject({ state: 'ready', search: 'asha', rows: [null, ASHA], marked: 1 });
});

test('a customer’s due amount is taken from his balance when the record has none of its own', () => {
  expect(
    [{ totalBalance: -250 }, { totalBalance: 80 }, { totalDue: 12, totalBalance: -250 }, {}].map((record) =>
      totalDueOf(readCustomer(record)),
    ),
  ).toEqual([250, 0, 12, 0]);
});

test('however far a long list is scrolled, all rows in view are drawn, and few others', () => {
  for (let scrolled = 0; scrolled <= 56 * 10_000; scrolled += 997) {
    const { from, to } = rowsInView({ scrolled, height: 500 }, 10_000);
    expect(from).toBeLessThanOrEqual(scrolled / 56);
    expect(to).toBeGreaterThanOrEqual(Math.min(10_000, (scrolled + 500) / 56));
    expect(to - from).toBeLessThan(40);
  }
  expect(scrollToSee(9_999, 0, 500)).toBe(10_000 * 56 - 500);
  expect(scrollToSee(3, 560, 500)).toBe(168);
});
