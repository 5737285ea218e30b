import { expect, test } from 'vitest';
import { type Answer, accepted, openPageShop } from '../../../../../../test/support/pageShop.ts';
import type { LedgerRecord } from '../../../../../contracts/records.ts';
import { makeApiErrorShape, type RouterReply, WORKER_RESTARTING } from '../../../../../contracts/requests.ts';
import { readCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { type LedgerEntry, readLedgerEntry } from '../../../../../rules/shop/customers/ledgerRecord.ts';
import type { Said } from '../../../../base/said.ts';
import { createAccountDesk } from './accountDesk.ts';
import { createEntryDesk, type EntryWay } from './entryDesk.ts';

const TYPES = [
  { ledgerPaymentTypeId: 1, name: 'Adjustment' },
  { ledgerPaymentTypeId: 4, name: 'UPI' },
  { ledgerPaymentTypeId: 3, name: 'Cash' },
];
const refusal = (message: string, code?: string): RouterReply => ({
  ok: false,
  error: makeApiErrorShape(message, 'API_ERROR', code === undefined ? {} : { code }),
});
const PAID = { serverId: 71, type: 1, amount: 200, settlements: [{ orderUUId: 'b1', amount: 200 }] };
const BILL = { serverId: 70, type: 2, amount: 500, dueReceiptNumber: '1001', canDelete: false };
const SHOWN = [BILL, PAID].map(readLedgerEntry);

interface Opened {
  readonly customer?: object;
  readonly entries?: readonly LedgerRecord[];
  readonly answer?: (url: string, nth: number) => RouterReply | Promise<RouterReply> | undefined;
}

/** Opens the account of one customer, as a search finds him. */
async function openAccount(id: number, { customer, entries = [BILL, PAID], answer }: Opened = {}) {
  const asked = new Map<string, number>();
  const answers: Answer = ({ url }) => {
    const nth = (asked.get(url) ?? 0) + 1;
    asked.set(url, nth);
    const own = answer?.(url, nth);
    if (own) return own;
    if (url.startsWith('/v3/Customer/Get/')) {
      return accepted({ customer: { uuid: `c${id}`, serverId: id, displayName: `No. ${id}`, totalBalance: -300, ...customer } });
    }
    if (url.startsWith('/v3/Ledger/customer/')) return accepted({ data: entries });
    return url.includes('PaymentType') ? accepted({ data: TYPES }) : accepted();
  };
  const { shop, sent, time } = openPageShop({ answer: answers });
  const told: Said[] = [];
  let deleted = 0;
  const desk = createAccountDesk({
    ...shop,
    customer: readCustomer({ uuid: `c${id}`, serverId: id, displayName: 'As he was found' }),
    tell: (_, message) => void told.push(message),
    onDeleted: () => {
      deleted += 1;
    },
  });
  const leave = desk.open?.();
  await time.advance(0);
  const write = (entry: EntryWay | LedgerEntry) =>
    createEntryDesk({
      ...shop,
      customer: desk.view().customer,
      entry,
      paymentTypes: () => desk.view().paymentTypes,
      onSaved: () => desk.entrySaved('customers.ledgerCreated'),
    });
  const bodies = (url: string) => sent.filter((request) => request.url === url).map(({ data }) => Object(data));
  return { desk, write, bodies, told, time, leave, deleted: () => deleted };
}

test('a payment is booked once, even after a double press and a crash of the data worker', async () => {
  const { desk, write, bodies, told, time } = await openAccount(8, {
    answer: (url, nth) => (url === '/v3/Ledger/Create' && nth === 1 ? refusal('', WORKER_RESTARTING) : undefined),
  });
  const entry = write('in');
  entry.type({ amount: '120.505', comment: ' by her son ' });
  await Promise.all([entry.save(), entry.save()]);
  const [first, again, ...more] = bodies('/v3/Ledger/Create');
  expect(first).toMatchObject({
    ...{ customerUUId: 'c8', customerId: 8, type: 1, amount: 120.51, paymentTypeId: 3, comment: 'by her son' },
    paymentDate: '2026-01-05',
  });
  expect([again, more, 'settlements' in first]).toEqual([first, [], false]); // the same id is answered with the same entry
  await time.advance(0);
  expect([desk.view().form, told]).toEqual([null, ['customers.ledgerCreated']]);
});

test('a late answer about one customer changes nothing on the page of the next one', async () => {
  const late = Promise.withResolvers<RouterReply>();
  const first = await openAccount(8, { answer: (url) => (url === '/v3/Ledger/customer/8/' ? late.promise : undefined) });
  first.leave?.();
  const second = await openAccount(9, { entries: [] });
  late.resolve(accepted({ data: [BILL] }));
  await first.time.advance(0);
  const entry = second.write('out');
  entry.type({ amount: '5' });
  await entry.save();
  expect([first.desk.view().entries, second.desk.view().entries]).toEqual([[], []]);
  expect([first.bodies('/v3/Ledger/Create'), second.bodies('/v3/Ledger/Create')]).toMatchObject([[], [{ customerUUId: 'c9' }]]);
});

test('when an account is loaded twice, the later request counts', async () => {
  const late = Promise.withResolvers<RouterReply>();
  const { desk, time } = await openAccount(8, {
    answer: (url, nth) => (url === '/v3/Ledger/customer/8/' && nth === 1 ? late.promise : undefined),
  });
  await desk.load();
  late.resolve(accepted({ data: [] }));
  await time.advance(0);
  expect(desk.view()).toMatchObject({ entries: SHOWN, balance: -300, isLoading: false });
});

test('a collection day that is set while the account is loading stays set', async () => {
  const late = Promise.withResolvers<RouterReply>();
  const { desk, time } = await openAccount(8, {
    customer: { nextCollectionDate: '2026-01-20' },
    answer: (url, nth) => (url === '/v3/Customer/Get/8' && nth === 1 ? late.promise : undefined),
  });
  desk.take({ ...desk.view().customer, nextCollectionDate: '2026-01-20' }, 'Saved');
  await time.advance(0);
  late.resolve(accepted({ customer: { serverId: 8, nextCollectionDate: null } }));
  await time.advance(0);
  expect(desk.view().customer.nextCollectionDate).toBe('2026-01-20');
});

test.each<[string, EntryWay, object, string]>([
  ['no amount', 'in', { amount: '' }, 'customers.amountGreaterZero'],
  ['less than the smallest coin', 'out', { amount: '0.004' }, 'customers.amountGreaterZero'],
  ['no day', 'in', { amount: '5', day: '' }, 'customers.paymentDateRequired'],
])('with %s nothing is booked', async (_, way, typed, problem) => {
  const { write, bodies } = await openAccount(8);
  const entry = write(way);
  entry.type(typed);
  await entry.save();
  expect([entry.view().problems, bodies('/v3/Ledger/Create')]).toEqual([[problem], []]);
});

test('a refused entry names the wrong fields and keeps what was typed', async () => {
  const refused = accepted({ code: 101, message: 'Invalid', errorList: [{ field: 'amount', errors: ['Too much', 'Not now'] }] });
  const { desk, write } = await openAccount(8, { answer: (url) => (url === '/v3/Ledger/Create' ? refused : undefined) });
  desk.openForm('in');
  const entry = write('in');
  entry.type({ amount: '20' });
  await entry.save();
  expect(entry.view()).toMatchObject({
    amount: '20',
    wrong: ['amount'],
    problems: [{ words: 'Too much, Not now' }],
    isSaving: false,
  });
  expect(desk.view().form).toBe('in');
});

test('editing the comment of an entry leaves its other values as they were', async () => {
  const old = readLedgerEntry({
    serverId: 70,
    type: 2,
    amount: 50,
    paymentTypeId: 1,
    paymentDate: '2025-12-30',
    description: 'lent',
  });
  const { write, bodies } = await openAccount(8);
  const entry = write(old);
  expect(entry.view()).toMatchObject({ way: 'out', amount: '50', day: '2025-12-30', comment: 'lent' });
  entry.type({ comment: 'lent for a taxi' });
  await entry.save();
  const kept = { serverId: 70, type: 2, amount: 50, paymentTypeId: 1, paymentDate: '2025-12-30' };
  expect(bodies('/v3/Ledger/Update')).toMatchObject([{ ...kept, comment: 'lent for a taxi' }]);
  await write(readLedgerEntry({ id: 71, type: 1, amount: 5 })).save();
  expect(bodies('/v3/Ledger/Update')[1]).toMatchObject({ serverId: 71, paymentTypeId: null });
});

test('an entry is deleted once, and the account is reloaded because the bills that it paid are due again', async () => {
  const { desk, bodies, time, told } = await openAccount(8, {
    answer: (url, nth) => (url === '/v3/Ledger/customer/8/' && nth > 1 ? accepted({ data: [BILL] }) : undefined),
  });
  desk.askDelete(SHOWN[0]!);
  expect([desk.view().asksDelete, told]).toEqual([null, [{ key: 'customers.billEntryLocked', values: { number: '1001' } }]]);
  desk.askDelete(desk.view().entries[1]!);
  await Promise.all([desk.deleteAsked(), desk.deleteAsked()]);
  expect([desk.view().balance, bodies('/v3/Ledger/Delete')]).toMatchObject([-500, [{ serverId: 71 }]]);
  await time.advance(0);
  expect(desk.view()).toMatchObject({ entries: [SHOWN[0]], balance: -300, asksDelete: null });
});

test.each([
  ['who owes nothing any more', 0, [{ serverId: 8, nextCollectionDate: null }], null],
  ['who still owes', -1, [], '2026-01-20'],
])('after a payment, the collection day of a customer %s is cleared or kept', async (_, totalBalance, cleared, left) => {
  const customer = { totalBalance, nextCollectionDate: '2026-01-20' };
  const { desk, bodies, time } = await openAccount(8, { customer });
  expect(bodies('/v3/Customer/Update')).toEqual([]); // opening the account changes nothing
  desk.entrySaved('customers.ledgerCreated');
  await time.advance(0);
  expect(bodies('/v3/Customer/Update')).toMatchObject(cleared);
  expect(desk.view().customer.nextCollectionDate).toBe(left);
});

test('a customer with an open balance can’t be deleted, and a failed deletion keeps the question open and says why', async () => {
  const open = await openAccount(8);
  open.desk.askDeleteCustomer();
  expect([open.desk.view().asksDelete, open.told]).toMatchObject([null, [{ key: 'customers.deleteOwes' }]]);

  const settled = await openAccount(8, {
    customer: { totalBalance: 0.004 },
    answer: (url, nth) => (url === '/v3/Customer/Delete' && nth === 1 ? refusal('Not now') : undefined),
  });
  settled.desk.askDeleteCustomer();
  await settled.desk.deleteAsked();
  expect(settled.desk.view()).toMatchObject({ asksDelete: 'customer', deleteProblem: { words: 'Not now' } });
  expect(settled.deleted()).toBe(0);
  await settled.desk.deleteAsked();
  expect([settled.deleted(), settled.bodies('/v3/Customer/Delete')]).toMatchObject([1, [{ serverId: 8 }, { serverId: 8 }]]);
});

test('an account that fails to reload says why and keeps its entries', async () => {
  const { desk } = await openAccount(8, {
    answer: (url, nth) => (url === '/v3/Ledger/customer/8/' && nth > 1 ? refusal('The shop is closed') : undefined),
  });
  await desk.load();
  expect(desk.view()).toMatchObject({ problem: { words: 'The shop is closed' }, entries: SHOWN, isLoading: false });
});
