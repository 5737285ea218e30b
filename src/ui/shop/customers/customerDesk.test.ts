import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply } from '../../../contracts/requests.ts';
import { readCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import { recordOf } from '../../../rules/values.ts';
import { createCustomerDesk } from './customerDesk.ts';

const RIGHTS = { mayWriteLedger: true };
const ASHA = { displayName: 'Asha', mobileNumber: '9876543210' };

function open(answer: Answer) {
  const { shop, sent } = openPageShop({ answer });
  const desk = createCustomerDesk(null, { ...shop, calls: shop.calls.customers });
  desk.fill(ASHA);
  const bodies = () => sent.map(({ data }) => recordOf(data));
  return { desk, bodies };
}

test('the server’s messages and the fields that it refused stay marked until one of these fields is changed', async () => {
  const errorList = [
    { field: 'mobileNumber', errors: ['Is taken', 'Is short'] },
    { field: 'email', errors: ['Is unknown'] },
    { errors: ['The group is full'] },
    { errors: ['The shop is closed'] },
  ];
  const { desk } = open(() => ({ ok: true, data: { code: '101', errorList } }));
  expect(await desk.save(RIGHTS)).toBeNull();
  const refused = {
    busy: false,
    reasons: [{ words: 'Is taken, Is short\nIs unknown\nThe group is full\nThe shop is closed' }],
    wrong: ['mobileNumber', 'email'],
  };
  expect(desk.view()).toMatchObject(refused);
  desk.fill({ note: 'Calls back' });
  expect(desk.view()).toMatchObject(refused);
  desk.fill({ mobileNumber: '9876543211' });
  expect(desk.view()).toMatchObject({ reasons: [], wrong: [], form: { displayName: 'Asha', note: 'Calls back' } });
});

test('a second save makes no second customer, neither during the first one nor after its answer was lost', async () => {
  const replies: RouterReply[] = [
    { ok: false, error: makeApiErrorShape('Sync is restarting', 'API_ERROR') },
    accepted({ details: { id: -4 } }),
  ];
  const { desk, bodies } = open(() => replies.shift() ?? accepted());
  const [first, meanwhile] = await Promise.all([desk.save(RIGHTS), desk.save(RIGHTS)]);
  expect([first, meanwhile]).toEqual([null, null]);
  expect(await desk.save(RIGHTS)).toMatchObject({ customer: { serverId: -4 } });
  expect(bodies()).toHaveLength(2);
  expect(bodies()[1]?.uuid).toBe(bodies()[0]?.uuid);
});

test('a customer stays saved when his opening balance is refused, and the refusal is reported', async () => {
  const { desk } = open(({ url }) =>
    url === '/v3/Ledger/Create'
      ? { ok: true, data: { code: '-1', message: 'No ledger today' } }
      : accepted({ details: { id: -4 } }),
  );
  desk.fill({ openingBalance: '250' });
  const saved = await desk.save(RIGHTS);
  expect(saved?.openingRefused).toEqual({ words: 'No ledger today' });
  expect(saved?.customer).toMatchObject({ displayName: 'Asha', serverId: -4 });
  expect(saved?.customer.totalBalance).toBe(0);
});

test.each([
  ['nothing', '0.00', true],
  ['what he may not write', '250', false],
])('no ledger entry is made when the opening balance is %s', async (_, openingBalance, mayWriteLedger) => {
  const { desk, bodies } = open(() => accepted());
  desk.fill({ openingBalance });
  expect(await desk.save({ mayWriteLedger })).toMatchObject({ openingRefused: null });
  expect(bodies()).toHaveLength(1);
});

test('correcting a phone number keeps the credit limit that the office has lowered meanwhile', async () => {
  const raja = {
    serverId: 7,
    uuid: 'r',
    displayName: 'Raja',
    mobileNumber: '9876543210',
    enableCreditLimit: true,
    creditLimit: 15_000,
  };
  let now: RouterReply = accepted({ customer: { ...raja, creditLimit: 2000, note: 'Pays late' } });
  const { shop, sent } = openPageShop({ answer: ({ method }) => (method === 'GET' ? now : accepted()) });
  const desk = createCustomerDesk(readCustomer({ ...raja, whatsappOptOut: true }), { ...shop, calls: shop.calls.customers });
  desk.fill({ mobileNumber: '9876543211' });
  await desk.save(RIGHTS);
  const body = { serverId: 7, mobileNumber: '9876543211', whatsappOptOut: true };
  expect(sent.at(-1)?.data).toMatchObject({ ...body, creditLimit: 2000, note: 'Pays late' });
  now = offline;
  await desk.save(RIGHTS);
  expect(sent.at(-1)?.data).toMatchObject({ ...body, creditLimit: 15_000 });
});
