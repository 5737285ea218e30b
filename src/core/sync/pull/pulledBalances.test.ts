import { afterEach, beforeEach, expect, test } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { type JsonRecord, parseRecord, recordsOf } from '../../../rules/values.ts';
import { createCustomerList } from '../../shop/customers/customers.ts';
import { createPullApplier } from './pullApplier.ts';

let shop: TestShop;
beforeEach(async () => {
  shop = await openTestShop();
});
afterEach(() => shop.close());

const DEBT = 50;

/** A debt of 50 whose upload happens at another moment of the pull; the server's answer holds it whenever it could. */
test.each<[string, when: 'before' | 'meanwhile' | 'after' | 'unanswered', pulled: number]>([
  ['uploaded before the pull', 'before', -DEBT],
  ['uploaded while the server answers, and in its answer', 'meanwhile', -DEBT],
  ['uploaded while the server answers, and not in its answer', 'meanwhile', 0],
  ['uploaded after the pull', 'after', 0],
  ['sent before the pull without an answer', 'unanswered', -DEBT],
])('a customer owes a debt only once when it was %s', async (_, when, totalBalance) => {
  const { outbox } = shop.repositories;
  const uuid = shop.addCustomer({ totalBalance: 0, desktopBalanceReadAt: 0 });
  const listOrderPayments = [{ paymentTypeId: 1, paymentTotal: DEBT }];
  const bill = shop.sell({ customerUUID: uuid, listOrderPayments });
  if (when === 'before') shop.deliver(bill);
  if (when === 'unanswered') {
    const { id } = outbox.rowsOfEntity(bill)[0]!;
    outbox.markInFlight(id);
    outbox.markRetry(id, { attempts: 1, failures: 0, refusals: 0, nextAttemptAt: 0, lastError: 'Offline' });
  }
  await shop.time.advance(1000);
  const startedAt = shop.time.clock.now();
  await shop.time.advance(1000);
  if (when === 'meanwhile') shop.deliver(bill);
  const customer = [{ uuid, serverId: 1, displayName: 'Asha', totalBalance }];
  createPullApplier({ driver: shop.database.driver, repos: shop.repositories }).applyFull(
    { customer },
    { businessId: BUSINESS, startedAt },
  );

  const deps = { ...shop.deps, lastFullPullStartedAt: () => startedAt };
  const listed = async (): Promise<JsonRecord | undefined> => {
    const reply = await createCustomerList(deps)(shop.ask());
    return recordsOf(parseRecord(reply.ok ? reply.data : null).data)[0];
  };
  expect(await listed()).toMatchObject({ displayName: 'Asha', totalBalance: -DEBT });
  await shop.time.advance(1000);
  if (when === 'after' || when === 'unanswered') shop.deliver(bill);
  expect(await listed()).toMatchObject({ totalBalance: -DEBT });
});
