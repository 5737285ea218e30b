// The list of bills to collect, with all real parts except the window: the page's desks, its calls, the data worker and the cloud.

import { expect, onTestFinished, test } from 'vitest';
import { createCollectDesk } from '../../../src/ui/shop/customers/collect/collectDesk.ts';
import { createCreditDueDesk } from '../../../src/ui/shop/customers/dues/creditDueDesk.ts';
import { dueBills, NO_FILTERS, openAmountOf } from '../../../src/ui/shop/customers/dues/creditDueRows.ts';
import { openPageShop } from '../../support/pageShop.ts';
import { openWorkerTill } from '../workerTill.ts';
import { newDebtor, openCreditCounter } from './creditCounter.ts';

test('offline, the list of bills to collect drops a collected one and gets a new one on credit', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  await till.signIn();
  await till.until(() => till.payloadsOf('pull').length > 0);
  const { shop } = openPageShop({ answer: till.request });
  const counter = openCreditCounter(till);
  const desk = createCreditDueDesk({ ...shop, seesAccounts: true });
  const due = async () => {
    desk.load();
    await till.until(() => !desk.view().isLoading);
    const { bills, open } = desk.view();
    return dueBills(bills ?? [], open, NO_FILTERS).map((bill) => ({ bill, owed: openAmountOf(open, bill) ?? 0 }));
  };
  for (const debtor of [newDebtor(), newDebtor()]) {
    await counter.addCustomer(debtor);
    await counter.sell(debtor, 2);
  }
  await till.uploaded();
  await shop.calls.customers.loadLedgerPaymentTypes(); // as every till has them after its first minute
  const onlineThen = await due();
  expect(onlineThen).toHaveLength(2);

  await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  const [first, ...others] = onlineThen;
  const collecting = createCollectDesk({
    ...shop,
    bill: first!.bill,
    outstanding: first!.owed,
    usualNote: 'Collected',
    newUuid: () => crypto.randomUUID(),
    onSaved: () => undefined,
  });
  collecting.open?.();
  await till.until(() => !collecting.view().isLoading);
  await collecting.save();
  expect(collecting.view().problem).toBeNull();
  const nila = newDebtor();
  await counter.addCustomer(nila);
  const sold = await counter.sell(nila, 3);

  const receiptsOf = (list: typeof onlineThen) => list.map(({ bill, owed }) => [bill.receiptNumber, owed]);
  const offlineNow = receiptsOf(await due());
  expect(offlineNow).toEqual([[sold.receiptNumber, sold.netPrice], ...receiptsOf(others)]);
  await till.cloud.steer('DELETE', '/faults');
  await till.uploaded();
  expect(receiptsOf(await due())).toEqual(offlineNow);
});
