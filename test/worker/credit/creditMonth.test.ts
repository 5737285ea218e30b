// A month of one customer's credit at two tills, half of it without the internet. Whatever waits, the till that made it shows what the cloud will say
// when everything is up: each line, what was owed after it, and what is owed on which bill.

import { afterEach, expect, test } from 'vitest';
import { GROCERY_ID } from '../../../sandbox/demo/people.ts';
import { isRecord, numberOf } from '../../../src/rules/values.ts';
import { openWorkerTill, type WorkerTill } from '../workerTill.ts';
import { type CreditCounter, type Debtor, newDebtor, openCreditCounter } from './creditCounter.ts';

const tills: WorkerTill[] = [];
afterEach(async () => {
  for (const till of tills.splice(0).reverse()) await till.close();
});

const PEOPLE = ['asha@banyan.example', 'ravi@banyan.example'];

/** Signs everybody in anew: what happened at the other till comes with it. */
async function beginDay(): Promise<void> {
  const startedAt = tills[0]!.clock.now();
  await Promise.all(tills.map((till, at) => till.signIn(PEOPLE[at])));
  const hasPulled = (pull: unknown) => isRecord(pull) && pull.kind === 'full' && numberOf(pull.lastFull) >= startedAt;
  await Promise.all(tills.map((till) => till.until(() => till.payloadsOf('pull').some(hasPulled))));
}

async function openCounters(): Promise<readonly [CreditCounter, CreditCounter]> {
  const first = await openWorkerTill();
  tills.push(first);
  const second = await openWorkerTill({ cloud: first.cloud, time: first.time, device: 'till-2' });
  tills.push(second);
  await beginDay();
  return [openCreditCounter(first), openCreditCounter(second)];
}

async function expectAsInBook(counter: CreditCounter, debtor: Debtor) {
  const seen = await counter.read(debtor);
  expect(seen.lines).toEqual(debtor.book.lines());
  expect(seen.owed).toBe(debtor.book.owed());
  return seen.bills;
}

test('a month of credit agrees to the last paisa, at both tills and on the cloud', async () => {
  const [asha, ravi] = await openCounters();
  const { cloud } = asha.till;
  const nila = newDebtor();
  const goOffline = () => cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  async function expectEverywhere(bills: Readonly<Record<string, number>>) {
    await cloud.steer('DELETE', '/faults');
    await Promise.all(tills.map((till) => till.uploaded()));
    await beginDay();
    const onCloud = await asha.onCloud(nila, GROCERY_ID);
    expect([onCloud.lines, onCloud.bills]).toEqual([nila.book.lines(), bills]);
    for (const counter of [asha, ravi]) expect(await expectAsInBook(counter, nila)).toEqual(bills);
  }

  // She is new, and the line is down: nobody could tell the cloud of her yet.
  await goOffline();
  await asha.addCustomer(nila);
  const rice = await asha.sell(nila, 4);
  const oil = await asha.sell(nila, 2);
  const [RICE, OIL, LITRE] = [String(rice.receiptNumber), String(oil.receiptNumber), Math.round(Number(rice.netPrice) * 25)];
  await asha.remove(nila, await asha.payBills(nila, 55));
  await asha.payBills(nila, LITRE + 1, (number) => number === OIL);
  const afterFirstWeek = { [RICE]: 4 * LITRE, [OIL]: LITRE - 1 };
  expect(await expectAsInBook(asha, nila)).toEqual(afterFirstWeek);
  await expectEverywhere(afterFirstWeek);

  // Half of a bill in cash, a part of the oldest bill for no bill in particular, and goods that come back.
  const soap = await ravi.sell(nila, 6, 0.5);
  const SOAP = String(soap.receiptNumber);
  const loose = await ravi.payUnnamed(nila, LITRE + 50);
  await ravi.takeBack(nila, rice, 1);
  const afterSecondWeek = { [RICE]: 2 * LITRE - 50, [OIL]: LITRE - 1, [SOAP]: 3 * LITRE };
  await expectEverywhere(afterSecondWeek);

  // Offline she pays the rest of a bill and brings a part of it back: that part is her advance. The shop gives some of it out.
  await goOffline();
  const whole = await asha.payBills(nila, 2 * LITRE - 50, (number) => number === RICE);
  await asha.note(nila, whole, 'In coins');
  await asha.takeBack(nila, rice, 1);
  await asha.payOut(nila, 500);
  await asha.note(nila, loose, 'By her son');
  const afterThirdWeek = { [OIL]: LITRE - 1, [SOAP]: 3 * LITRE };
  expect(await expectAsInBook(asha, nila)).toEqual(afterThirdWeek);
  await expectEverywhere(afterThirdWeek);

  // A payment turns out to be somebody else's: its bills are owed again. Then she pays more than everything.
  await goOffline();
  await asha.remove(nila, loose);
  const owedAgain = { ...afterThirdWeek, [RICE]: LITRE + 50 };
  expect(await expectAsInBook(asha, nila)).toEqual(owedAgain);
  await expectEverywhere(owedAgain);
  await ravi.payUnnamed(nila, 100 * LITRE);
  await expectEverywhere({});
  expect(nila.book.owed()).toBeLessThan(0);
});
