// A customer's account with all real parts except the window: its desks, the page's calls, the data worker and the cloud. The worker dies
// while it saves a payment, the cashier presses twice, and the balances are still right while the payment waits for the internet.

import { expect, onTestFinished, test } from 'vitest';
import { GROCERY_ID } from '../../sandbox/demo/people.ts';
import { makeApiErrorShape, WORKER_RESTARTING } from '../../src/contracts/requests.ts';
import { RpcType } from '../../src/core/rpc.ts';
import { buildLedgerTimeline } from '../../src/rules/shop/customers/ledgerTimeline.ts';
import { numberOf } from '../../src/rules/values.ts';
import { createAccountDesk } from '../../src/ui/shop/customers/ledger/screen/accountDesk.ts';
import { createEntryDesk, type EntryWay } from '../../src/ui/shop/customers/ledger/screen/entryDesk.ts';
import { statementPeriod } from '../../src/ui/shop/customers/ledger/statement/statement.ts';
import { openPageShop } from '../support/pageShop.ts';
import { newDebtor, openCreditCounter } from './credit/creditCounter.ts';
import { openWorkerTill } from './workerTill.ts';

const PAID = 120.5;

test('a payment that is taken offline while the worker dies is booked once, and every balance includes it', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  let dies = true;
  const { shop, time } = openPageShop({
    async answer({ method, url, data }) {
      const reply = await till.ask(method, url, data);
      if (url !== '/v3/Ledger/Create' || !dies) return reply;
      dies = false;
      await till.kill();
      return { ok: false, error: makeApiErrorShape('', 'API_ERROR', { code: WORKER_RESTARTING }) };
    },
  });
  const { listCustomers, getCustomerLedger } = shop.calls.customers;
  await till.signIn();
  const find = async () => (await listCustomers()).find(({ displayName }) => displayName === 'Sunita Rao');
  await till.until(find);
  const customer = (await find())!;
  const desk = createAccountDesk({ ...shop, customer, tell: () => undefined, onDeleted: () => undefined });
  desk.open?.();
  const settled = () => till.until(() => !desk.view().isLoading && desk.view().paymentTypes.length > 0);
  await settled();
  const { balance, entries } = desk.view();

  await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  const write = async (way: EntryWay, amount: number) => {
    const saved = Promise.withResolvers<void>();
    const entry = createEntryDesk({
      ...shop,
      customer: desk.view().customer,
      entry: way,
      paymentTypes: () => desk.view().paymentTypes,
      onSaved: saved.resolve,
    });
    entry.type({ amount: String(amount) });
    await Promise.all([entry.save(), entry.save()]);
    await saved.promise;
    await time.advance(1_000);
    desk.entrySaved('customers.ledgerCreated');
    await settled();
  };
  await write('in', PAID);
  await write('out', 20);

  const shown = desk.view();
  expect([shown.problem, shown.balance, shown.entries.length]).toEqual([null, balance + PAID - 20, entries.length + 2]);
  const timeline = buildLedgerTimeline(shown.entries, shown.balance, { toDateKey: shop.dates.toDateKey, decimals: 2 });
  expect(timeline.slice(0, 2).map(({ kind, amount, balanceAfter }) => [kind, amount, balanceAfter])).toEqual([
    ['out', 20, -shown.balance],
    ['in', PAID, -balance - PAID],
  ]);
  expect(statementPeriod(timeline, -shown.balance, 2, {})).toMatchObject({ opening: 0, closing: -shown.balance });

  await till.cloud.steer('DELETE', '/faults');
  await till.uploaded();
  const booked = await getCustomerLedger(numberOf(customer.serverId));
  expect(booked.slice(0, 2).map(({ kind, amount }) => [kind, amount])).toEqual([
    ['out', 20],
    ['in', PAID],
  ]);
  expect(booked).toHaveLength(entries.length + 2);
});

test('a payment that is deleted after a crash during its upload is deleted on the cloud, too', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  await till.signIn();
  const counter = openCreditCounter(till);
  const debtor = newDebtor();
  await counter.addCustomer(debtor);
  await till.uploaded();
  await counter.read(debtor); // so that the account can be read offline
  const lostAnswer = { match: { path: '/v3/Ledger/Create' }, do: { kind: 'lostAnswer', how: 'hang' } };
  await till.cloud.steer('POST', '/faults', lostAnswer);
  const payment = await counter.payUnnamed(debtor, 5_000);
  await till.until(() => till.onCloud('ledger', payment));
  await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  await till.kill();
  await till.until(() => counter.remove(debtor, payment)); // refused as long as the payment counts as being uploaded

  await till.cloud.steer('DELETE', '/faults');
  await till.call(RpcType.SyncNow);
  await till.uploaded();
  expect(await counter.onCloud(debtor, GROCERY_ID)).toMatchObject({ owed: 0, lines: [] });
});
