// One counter changes a bill or a customer, while the other one is offline and has changes of its own to the same one.

import { expect, test } from 'vitest';
import { RpcType } from '../../../src/core/rpc.ts';
import { recordsOf } from '../../../src/rules/values.ts';
import { newDebtor } from './creditCounter.ts';
import { openTwoCounters } from './twoCounters.ts';

const LIMIT_MS = 90_000;

test(
  'when two counters take money for the same bill, the surplus stays on the customer’s account',
  async () => {
    const { counters, goOffline, expectEverywhere } = await openTwoCounters();
    const [first, second] = counters;
    const debtor = newDebtor();
    await first.addCustomer(debtor);
    const bill = await first.sell(debtor, 4);
    const paise = Math.round(Number(bill.netPrice) * 100);
    await expectEverywhere(debtor, { [String(bill.receiptNumber)]: paise });
    await goOffline();
    await first.payBills(debtor, paise);
    await second.payBills(debtor, paise);
    await expectEverywhere(debtor, {});
    expect(debtor.book.owed()).toBe(-paise);
  },
  LIMIT_MS,
);

test(
  'a payment for a bill that was partly refunded at another counter pays what is left of it, and no other bill',
  async () => {
    const { counters, steer, goOffline, expectEverywhere } = await openTwoCounters();
    const [first, second] = counters;
    const debtor = newDebtor();
    await first.addCustomer(debtor);
    const bills = [await first.sell(debtor, 4), await first.sell(debtor, 2)] as const;
    const [returned, other] = bills.map(({ netPrice }) => Math.round(Number(netPrice) * 100)) as [number, number];
    const [returnedNo, otherNo] = bills.map(({ receiptNumber }) => String(receiptNumber)) as [string, string];
    await expectEverywhere(debtor, { [returnedNo]: returned, [otherNo]: other });
    await goOffline();
    await first.takeBack(debtor, bills[0], 3);
    await second.payBills(debtor, returned);
    await steer('DELETE', '/faults');
    await first.till.uploaded();
    await expectEverywhere(debtor, { [otherNo]: other });
  },
  LIMIT_MS,
);

test(
  'after "Retry", the bills of a customer who was deleted at another counter are uploaded, and he owes them',
  async () => {
    const { counters, steer, expectEverywhere } = await openTwoCounters();
    const [first, second] = counters;
    const debtor = newDebtor();
    await second.addCustomer(debtor);
    await expectEverywhere(debtor, {});
    const { id } = await first.read(debtor);
    await steer('POST', '/faults', { match: { entity: 'order' }, times: 0, do: { kind: 'status', http: 503 } });
    const bills = [await second.sell(debtor, 2), await second.sell(debtor, 1)];
    await first.ask('DELETE', '/v3/Customer/Delete', { serverId: id });
    await steer('DELETE', '/faults');

    const { till, ask } = second;
    const customers = async () => recordsOf((await ask('GET', '/v3/Customer/list')).data);
    await till.signIn('ravi@banyan.example'); // the sign-in brings what was deleted elsewhere
    await till.until(async () => !(await customers()).some(({ uuid }) => uuid === debtor.uuid));
    await till.until(async () => {
      await till.call(RpcType.SyncNow);
      return recordsOf((await ask('GET', '/v1/Desktop/SyncProblems/List')).items).some(
        ({ reason }) => reason === 'customerDeleted',
      );
    });
    await till.until(async () => {
      await ask('POST', '/v1/Desktop/SyncProblems/Retry', {});
      await till.call(RpcType.SyncNow);
      return (await till.call(RpcType.UnsentCount)) === 0;
    });
    const owing = (await customers()).filter(({ displayName }) => displayName === `Debtor ${debtor.uuid}`);
    expect(owing).toMatchObject([{ totalBalance: -bills.reduce((sum, { netPrice }) => sum + Number(netPrice), 0) }]);
    for (const { uuid } of bills) {
      expect(await till.onCloud('order', String(uuid))).toMatchObject({ fields: { body: { customerUUID: owing[0]?.uuid } } });
    }
  },
  LIMIT_MS,
);
