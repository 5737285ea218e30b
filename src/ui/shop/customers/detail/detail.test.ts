import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { type Customer, readCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { createDetailDesk } from './detailDesk.ts';

const ASHA = readCustomer({ serverId: 8, displayName: 'Asha' });

function openDetail(customer: Customer | null, customerId: number | null, answer: Answer) {
  const { shop, sent, time } = openPageShop({ answer });
  const desk = createDetailDesk({ ...shop, customer, customerId });
  desk.open?.();
  return { desk, sent, time };
}

test('a customer passed as a record is shown without a request, and one passed by id is loaded', async () => {
  const handed = openDetail(ASHA, null, () => offline);
  await handed.time.advance(0);
  expect([handed.desk.view(), handed.sent]).toMatchObject([{ customer: ASHA, isLoading: false, problem: null }, []]);
  const named = openDetail(null, 8, () => accepted({ customer: ASHA.record }));
  await named.time.advance(0);
  expect(named.desk.view()).toMatchObject({ customer: ASHA, isLoading: false });
});

test.each([
  ['nobody was chosen', null, { key: 'customers.noCustomerSelected' }],
  ['he can’t be read', 8, { words: expect.stringContaining('internet') }],
])('the page says so when %s', async (_, customerId, problem) => {
  const { desk, time } = openDetail(null, customerId, () => offline);
  await time.advance(0);
  expect(desk.view()).toMatchObject({ customer: null, isLoading: false, problem });
});

test('a tab that failed to load is not shown as empty, and loads when it is opened again', async () => {
  const answers = [offline, accepted({ data: [{ serverId: 1 }] })];
  const { desk } = openDetail(ASHA, null, () => answers.shift() ?? offline);
  await desk.openTab('ledger');
  expect(desk.view().ledger).toEqual({ rows: [], hasFailed: true });
  for (const tab of ['details', 'ledger', 'details', 'ledger'] as const) await desk.openTab(tab);
  expect(desk.view().ledger).toMatchObject({ rows: [{ serverId: 1 }], hasFailed: false });
});
