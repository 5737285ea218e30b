// A customer pays on his account with all real parts except the window: the panel's desk, the page's calls, the data worker and the cloud.
// The worker dies while it saves the payment, and again at the second try; the cashier, who saw no answer, presses "Save" once more.

import { expect, onTestFinished, test } from 'vitest';
import { makeApiErrorShape, WORKER_RESTARTING } from '../../src/contracts/requests.ts';
import { readLedgerPaymentType } from '../../src/rules/shop/customers/ledgerPaymentTypes.ts';
import { numberOf } from '../../src/rules/values.ts';
import { createLedgerPaymentDesk } from '../../src/ui/shop/customers/payments/ledgerPaymentDesk.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill } from './workerTill.ts';

const CREDIT = 1;
const CASH = readLedgerPaymentType({ ledgerPaymentTypeId: 3, name: 'Cash' });
const DEATHS = 2;

test('a payment for several credit bills is booked once, and on the bills that the screen showed', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  let deaths = 0;
  const { shop } = openPageShop({
    async answer({ method, url, data }) {
      const reply = await till.ask(method, url, data);
      if (url !== '/v3/Ledger/Create' || ++deaths > DEATHS) return reply;
      await till.kill();
      return { ok: false, error: makeApiErrorShape('', 'API_ERROR', { code: WORKER_RESTARTING }) };
    },
  });
  const { listCustomers, getCustomerLedger, getPendingPayments } = shop.calls.customers;
  const sunita = async () => (await listCustomers()).find(({ displayName }) => displayName === 'Sunita Rao');
  await till.signIn();
  await till.until(sunita);
  const customer = (await sunita())!;
  const id = numberOf(customer.serverId);
  const before = (await getPendingPayments(id)).length;

  for (const milk of [1, 2, 3]) {
    const sale = { customerUuid: String(customer.uuid), paid: [{ paymentTypeId: CREDIT }] };
    await till.ask('POST', '/v3/Sales/Order/Create', till.bill([['milk', milk]], sale));
  }
  await till.uploaded();

  const desk = createLedgerPaymentDesk({ ...shop, isIn: true, customer, edited: null });
  desk.open?.();
  await till.until(() => desk.view().billsState !== 'loading');
  const { bills } = desk.view();
  expect(bills).toHaveLength(before + 3);
  const owed = bills.reduce((sum, { pendingAmount }) => sum + pendingAmount, 0);
  const amount = owed - 10;
  desk.type({ amount: String(amount), comment: 'Cash at the counter' });
  const told = desk.view().bills.map((bill) => bill.pendingAmount - bill.amount);
  expect(told).toEqual([...bills.slice(1).map(() => 0), 10]);

  const entries = async () => (await getCustomerLedger(id)).filter(({ comment }) => comment === 'Cash at the counter');
  expect(await desk.save({ type: CASH, owed })).toBeNull();
  expect(desk.view().problems).toHaveLength(1);
  expect(await desk.save({ type: CASH, owed })).toMatchObject({ advance: 0 });
  await till.uploaded();
  expect(await entries()).toMatchObject([{ amount }]);
  expect(await getPendingPayments(id)).toMatchObject([{ pendingAmount: 10 }]);
});
