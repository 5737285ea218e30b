// A new customer is created at a counter that is offline: the next bill can be his at once, with his opening debt, and the cloud has him
// once when the line is back.

import { randomUUID } from 'node:crypto';
import { expect, onTestFinished, test } from 'vitest';
import { type Customer, changedCustomer } from '../../src/rules/shop/customers/customerRecord.ts';
import { isRecord, parseRecord, recordsOf } from '../../src/rules/values.ts';
import { createCustomerDesk } from '../../src/ui/shop/customers/customerDesk.ts';
import { createDirectoryDesk } from '../../src/ui/shop/customers/directory/directoryDesk.ts';
import { createProfileDesk } from '../../src/ui/shop/customers/profile/profileDesk.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill } from './workerTill.ts';

const CREDIT = 1;

test('a customer who is created, billed and changed offline is uploaded with his latest data', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  const { shop } = openPageShop({ answer: till.request });
  const save = (customer: Customer | null, answers: Parameters<ReturnType<typeof createCustomerDesk>['fill']>[0]) => {
    const desk = createCustomerDesk(customer, { ...shop, calls: shop.calls.customers });
    desk.fill(answers);
    return desk.save({ mayWriteLedger: true });
  };
  const nila = async () =>
    (await shop.calls.customers.listCustomers()).filter(({ displayName }) => displayName === 'Nila Selvan');

  await till.signIn();
  await till.until(() => till.payloadsOf('pull').length > 0);
  const offline = await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });

  const saved = await save(null, {
    displayName: 'Nila Selvan',
    mobileNumber: '93450 12345',
    openingBalance: '250.5',
    enableCreditLimit: true,
    creditLimit: '2000',
  });
  expect(saved).toMatchObject({ openingRefused: null, customer: { totalBalance: -250.5 } });
  const bill = till.bill([['milk', 2]], { customerUuid: String(saved?.customer.uuid), paid: [{ paymentTypeId: CREDIT }] });
  expect(await till.ask('POST', '/v3/Sales/Order/Create', bill)).toMatchObject({ ok: true });
  const owes = 250.5 + Number(bill.netPrice);
  const [listed] = await nila();
  expect(listed).toMatchObject({ totalBalance: -owes, creditLimit: 2000 });
  expect(await save(listed ?? null, { address: '5, Temple Street' })).toMatchObject({ customer: { totalBalance: -owes } });

  await till.cloud.steer('DELETE', `/faults/${isRecord(offline) ? offline.id : ''}`);
  await till.uploaded();
  const { customer } = saved!;
  expect(await till.onCloud('customer', String(customer.uuid))).toMatchObject({
    fields: { displayName: 'Nila Selvan', mobileNumber: '9345012345', address: '5, Temple Street', creditLimit: 2000 },
  });
  expect(await nila()).toMatchObject([{ totalBalance: -owes }]);
});

test('a customer who is created offline can be opened at once, and keeps his place in the list when he gets his id', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  const { shop } = openPageShop({ answer: till.request });
  await till.signIn();
  await till.until(() => till.payloadsOf('pull').length > 0);
  const offline = await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });

  const list = createDirectoryDesk({ ...shop, filter: 'all' });
  await list.load();
  const form = createCustomerDesk(null, { ...shop, calls: shop.calls.customers });
  form.fill({ displayName: 'Nila Selvan', mobileNumber: '93450 12345', openingBalance: '250.5' });
  const saved = await form.save({ mayWriteLedger: true });
  list.saved('', saved!.customer, 'create', true);
  const [first] = list.view().rows ?? [];
  expect(first).toMatchObject({ customer: { displayName: 'Nila Selvan' }, balance: -250.5 });

  const profile = createProfileDesk({ ...shop, customer: first!.customer, tell: () => {}, onUpdated: list.updated });
  profile.open?.();
  await till.until(() => profile.view().isFresh && profile.view().ledger !== 'loading');
  expect(profile.view()).toMatchObject({ customer: { totalBalance: -250.5 }, entries: [{ amount: 250.5 }] });

  await till.cloud.steer('DELETE', `/faults/${isRecord(offline) ? offline.id : ''}`);
  await till.uploaded();
  const day = '2027-01-15';
  const { customer } = profile.view();
  await shop.calls.customers.setNextCollectionDate(customer, day);
  profile.collectionSet(changedCustomer(customer, { nextCollectionDate: day }), '');
  profile.take(customer);
  await till.until(() => Number(profile.view().customer.serverId) > 0);
  expect(list.view().rows?.[0]).toMatchObject({ key: first?.key, customer: { nextCollectionDate: day }, balance: -250.5 });
});

test('a new customer’s payments and changes are uploaded even when his id can’t be read at first', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  await till.signIn();
  const spoil = (path: string, fault: object) => till.cloud.steer('POST', '/faults', { match: { path }, do: fault });
  await spoil('/v3/Customer/Create', { kind: 'lostAnswer', how: 'reset' });
  await spoil('/v3/Customer/list', { kind: 'reset' });
  const uuid = randomUUID();
  await till.ask('POST', '/v3/Customer/Create', { uuid, displayName: 'Nila Rao' });
  await till.until(() => till.onCloud('customer', uuid));
  await till.ask('PUT', '/v3/Customer/Update', { uuid, displayName: 'Nila Rao', address: 'Beach Road' });
  await till.ask('POST', '/v3/Ledger/Create', { uuid: randomUUID(), customerUUId: uuid, type: 1, amount: 20 });
  await till.uploaded(); // long before the next full pull
  expect(await till.onCloud('customer', uuid)).toMatchObject({ fields: { address: 'Beach Road' } });
});

test('discarding a refused change of a customer restores his old data on this till', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  const { customers } = openPageShop({ answer: till.request }).shop.calls;
  const ask = async (method: string, url: string, data?: unknown) => {
    const reply = await till.ask(method, `/v1/Desktop/SyncProblems/${url}`, data, true);
    return parseRecord(reply.ok && reply.data);
  };
  await till.signIn();
  await till.until(async () => (await customers.listCustomers()).length > 0);
  const refusal = { match: { path: '/v3/Customer/Update' }, times: 0, do: { kind: 'refuse', message: 'No' } };
  await till.cloud.steer('POST', '/faults', refusal);
  const [customer] = await customers.listCustomers();
  const addressNow = async () => (await customers.listCustomers()).find(({ uuid }) => uuid === customer?.uuid)?.address;
  await till.ask('PUT', '/v3/Customer/Update', { ...customer, address: 'Elsewhere' });
  expect(await addressNow()).toBe('Elsewhere');
  await till.until(async () => recordsOf((await ask('GET', 'List')).items)[0]?.canDiscard);
  const ids = recordsOf((await ask('GET', 'List')).items).map(({ id }) => id);
  const { token: commitToken } = await ask('POST', 'Discard', { ids });
  expect(await ask('POST', 'Discard', { commitToken })).toMatchObject({ discarded: 1 });
  await till.until(async () => (await addressNow()) === customer?.address);
});
