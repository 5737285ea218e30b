import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import { changedCustomer, readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { createView } from '../../../base/desk.ts';
import type { SyncSnapshot } from '../../../base/status/syncStatusStore.ts';
import { createDirectoryDesk } from './directoryDesk.ts';

const LIST = '/v3/Customer/list';
const TODAY = '2026-01-05'; // by the clock of the test's shop

let made = 0;
function customer(displayName: string, more: JsonRecord = {}): JsonRecord {
  made += 1;
  return { uuid: `c${made}`, serverId: made, displayName, mobileNumberCountryCode: '91', mobileNumber: `90000${made}`, ...more };
}

/** The first request gets only as many customers as it asks for, the next one all of them. */
function openDirectory(customers: readonly JsonRecord[], answers: Readonly<Record<string, Answer>> = {}, filter = 'all') {
  const { shop, sent, time } = openPageShop({
    settings: { 'GENERAL.TIMEZONENAME': 'Asia/Kolkata' },
    answer: (request) => {
      const given = Object.entries(answers).find(([path]) => request.url.startsWith(path))?.[1];
      if (given) return given(request);
      if (request.url !== LIST) return accepted();
      const first = request.params?.first;
      const info = { totalRecords: customers.length };
      return accepted(first === undefined ? { data: customers } : { data: customers.slice(0, Number(first)), info });
    },
  });
  const desk = createDirectoryDesk({ ...shop, filter });
  const names = () => desk.view().rows?.map((row) => row.customer.displayName) ?? null;
  return { desk, names, sent, time };
}

test('the first page is shown while the rest of a long list is loading', async () => {
  const customers = Array.from({ length: 60 }, (_, at) => customer(`Customer ${at}`));
  const whole = Promise.withResolvers<RouterReply>();
  const { desk, names, time } = openDirectory(customers, {
    [LIST]: ({ params }) =>
      params?.first ? accepted({ data: customers.slice(0, 50), info: { totalRecords: 60 } }) : whole.promise,
  });
  desk.open?.();
  await time.advance(0);
  expect([names()?.length, desk.view().found, desk.view().summary]).toEqual([10, 60, null]);
  desk.type('customer 59');
  expect(names()).toBeNull(); // not an empty list: the whole one has not loaded yet
  whole.resolve(accepted({ data: customers }));
  await time.advance(100); // the first rows are rendered before the others are requested
  expect([names(), desk.view().summary?.total]).toEqual([['Customer 59'], 60]);
});

test('paging, searching, sorting and filtering send no request', async () => {
  const people = [
    customer('Émile', { totalBalance: -0.01 }),
    customer('Asha', { totalBalance: 240, lastVisitDate: '2025-12-05 18:30:00' }), // 30 days ago in the shop's time zone
    customer('bina', { totalBalance: -500, nextCollectionDate: TODAY, lastVisitDate: '2025-12-05 18:29:59' }),
    customer('Chand', { totalBalance: -20, nextCollectionDate: '2026-01-03', email: '777@mail.example' }),
    ...Array.from({ length: 7 }, () => customer('Zoya')),
  ];
  const { desk, names, sent } = openDirectory(people);
  await desk.load();
  expect(desk.view().summary).toEqual({
    total: 11,
    toPay: 240,
    toReceive: 520.01,
    counts: { all: 11, balance: 4, settled: 7, recent: 1, dueToday: 1, overdue: 1 },
  });
  for (const [filter, found] of [
    ['recent', ['Asha']],
    ['dueToday', ['bina']],
    ['overdue', ['Chand']],
    ['balance', ['Émile', 'Asha', 'bina', 'Chand']],
  ] as const) {
    desk.filter(filter);
    expect(names()).toEqual(found);
  }
  desk.filter('all');
  desk.turnTo(2);
  expect([names(), desk.view().before]).toEqual([['Zoya'], 10]);
  desk.sortBy('displayName');
  expect([desk.view().page, names()]).toEqual([2, ['Émile']]);
  desk.type('BIN');
  expect([desk.view().page, names()]).toEqual([1, ['bina']]);
  desk.type('777'); // a part of an e-mail address, which is not searched
  expect(names()).toEqual([]);
  desk.type('');
  desk.sortBy('displayName'); // descending
  expect(names()?.at(0)).toBe('Émile');
  desk.sortBy('displayName'); // in the original order again
  expect(names()?.at(0)).toBe('Émile');
  expect(desk.view().order).toBeNull();
  expect(sent).toHaveLength(1);
});

test('a new customer comes first in the list, and stays there when the upload gives him his id', async () => {
  const { desk, names, time } = openDirectory([customer('Asha')]);
  const zoya = readCustomer({ uuid: 'z', serverId: -7, displayName: 'Zoya' });
  await desk.load();
  desk.saved('Customer "Zoya" created', zoya, 'create', true);
  expect(names()).toEqual(['Zoya', 'Asha']);
  desk.openProfile(zoya);
  desk.updated(changedCustomer(zoya, { serverId: 812, totalBalance: -5 }));
  await time.advance(0);
  expect(desk.view().rows).toMatchObject([{ key: 'z', balance: -5, customer: { serverId: 812 } }, {}]);
  expect(desk.view().summary?.toReceive).toBe(5);
});

test('a list requested before a customer was saved doesn’t remove him again', async () => {
  const asha = customer('Asha');
  const early = Promise.withResolvers<RouterReply>();
  const lists = [
    accepted({ data: [asha], info: { totalRecords: 1 } }),
    early.promise,
    accepted({ data: [asha, customer('Zoya')] }),
  ];
  const { desk, names, time } = openDirectory([], { [LIST]: () => lists.shift() ?? accepted() });
  await desk.load();
  void desk.load(); // after an import
  desk.saved('', readCustomer({ uuid: 'z', displayName: 'Zoya' }), 'create', true);
  early.resolve(accepted({ data: [asha] }));
  await time.advance(0);
  expect(names()).toEqual(['Asha', 'Zoya']);
});

test('a list that fails to load shows an error and keeps the customers already shown', async () => {
  const people = [customer('Asha')];
  const answers: RouterReply[] = [offline];
  const { desk, names } = openDirectory(people, { [LIST]: () => answers.shift() ?? accepted({ data: people }) });
  await desk.load();
  expect(desk.view()).toMatchObject({ rows: null, isLoading: false, problem: { words: expect.stringContaining('internet') } });
  await desk.load();
  answers.push(offline);
  await desk.load();
  expect([names(), desk.view().problem]).toEqual([['Asha'], { words: expect.stringContaining('internet') }]);
});

const DELETE = '/v3/Customer/Delete';

test.each([
  ['who owes something by now', 0, -0.005, { key: 'customers.deleteOwes', values: { name: 'Asha', amount: '₹0.01' } }],
  ['who has an advance', 0, 50, { key: 'customers.deleteHasAdvance', values: { name: 'Asha', amount: '₹50.00' } }],
])('a customer %s is not deleted, and the list shows his new balance', async (_, listed, now, message) => {
  const asha = customer('Asha', { totalBalance: listed });
  const { desk } = openDirectory([asha], { '/v3/Customer/Get': () => accepted({ customer: { ...asha, totalBalance: now } }) });
  await desk.load();
  desk.openProfile(readCustomer(asha));
  await desk.askDelete(readCustomer(asha));
  expect(desk.view()).toMatchObject({ asksDelete: null, done: { type: 'error', message }, rows: [{ balance: now }] });
});

test('a customer is deleted once, after a question, and his open profile closes', async () => {
  const [asha, bina] = [customer('Asha', { totalBalance: 0.004 }), customer('Bina')];
  const { desk, names, sent } = openDirectory([asha, bina], { '/v3/Customer/Get': () => offline });
  await desk.load();
  desk.openProfile(readCustomer(asha));
  await desk.askDelete(readCustomer(asha));
  expect([desk.view().asksDelete, names()]).toEqual([readCustomer(asha), ['Asha', 'Bina']]);
  await Promise.all([desk.deleteAsked(), desk.deleteAsked()]);
  expect(sent.filter(({ url }) => url === DELETE)).toMatchObject([{ data: { serverId: asha.serverId } }]);
  expect([names(), desk.view().opened, desk.view().asksDelete]).toEqual([['Bina'], null, null]);
});

test('a deletion that is refused says why and changes nothing', async () => {
  const asha = customer('Asha');
  const refused = accepted({ code: '101', message: 'Upload his bills first' });
  const { desk, names } = openDirectory([asha], { [DELETE]: () => refused });
  await desk.load();
  desk.openProfile(readCustomer(asha));
  await desk.askDelete(readCustomer(asha));
  await desk.deleteAsked();
  expect(desk.view()).toMatchObject({
    opened: readCustomer(asha),
    done: { type: 'error', message: { words: 'Upload his bills first' } },
  });
  expect(names()).toEqual(['Asha']);
});

test('imported customers are listed as soon as a pull has brought them', async () => {
  const people = [customer('Asha')];
  const { shop, sent, time } = openPageShop({ answer: () => accepted({ data: [...people] }) });
  const status = createView(shop.status.getSnapshot());
  const pulls = {
    getSnapshot: status.view,
    subscribe: (heard: (snapshot: SyncSnapshot) => void) => status.subscribe(() => heard(status.view())),
  };
  const desk = createDirectoryDesk({ ...shop, status: pulls, filter: 'all' });
  const pulled = async (catalogChangedAt: number) => {
    status.change({ catalogChangedAt });
    await time.advance(0);
    return desk.view().found;
  };
  desk.open?.();
  await time.advance(0);
  desk.imported(1);
  await time.advance(0);
  expect(await pulled(1)).toBe(1); // a pull that began before the import
  people.push(customer('Bina'));
  expect(await pulled(2)).toBe(2);
  const asked = sent.length;
  await pulled(3);
  expect(sent).toHaveLength(asked);
});
