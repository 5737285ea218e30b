// A month of one customer's credit at two tills, half of it offline. Before the upload, a till already shows its own entries as the cloud
// will show them afterwards: each line, the balance after it, and the open amount of each bill.

import { expect, test } from 'vitest';
import { newDebtor } from './creditCounter.ts';
import { expectAsInBook, openTwoCounters } from './twoCounters.ts';

/** Repeats a change until it succeeds: an entry can't be changed while it is being uploaded. */
const inTheEnd = (change: () => Promise<boolean>) => expect.poll(change, { timeout: 20_000 }).toBe(true);

test('after a month of credit, both tills and the cloud agree to the last paisa', async () => {
  const { counters, goOffline, expectEverywhere } = await openTwoCounters();
  const [asha, ravi] = counters;
  const nila = newDebtor();

  // A new customer while the till is offline: the cloud doesn't know her yet.
  await goOffline();
  await asha.addCustomer(nila);
  const rice = await asha.sell(nila, 4);
  const oil = await asha.sell(nila, 2);
  const [RICE, OIL, LITRE] = [String(rice.receiptNumber), String(oil.receiptNumber), Math.round(Number(rice.netPrice) * 25)];
  const mistaken = await asha.payBills(nila, 55);
  await inTheEnd(() => asha.remove(nila, mistaken));
  await asha.payBills(nila, LITRE + 1, (number) => number === OIL);
  const afterFirstWeek = { [RICE]: 4 * LITRE, [OIL]: LITRE - 1 };
  expect(await expectAsInBook(asha, nila)).toEqual(afterFirstWeek);
  await expectEverywhere(nila, afterFirstWeek);

  // She pays half of a bill in cash, then some money for no bill in particular, which counts for the oldest one, and returns goods.
  const soap = await ravi.sell(nila, 6, 0.5);
  const SOAP = String(soap.receiptNumber);
  const loose = await ravi.payUnnamed(nila, LITRE + 50);
  await ravi.takeBack(nila, soap, 1);
  const afterSecondWeek = { [RICE]: 3 * LITRE - 50, [OIL]: LITRE - 1, [SOAP]: 2.5 * LITRE };
  await expectEverywhere(nila, afterSecondWeek);

  // Offline she pays the rest of a bill and returns some of its goods: that money is now her advance, and the shop pays some of it out.
  await goOffline();
  const whole = await asha.payBills(nila, 3 * LITRE - 50, (number) => number === RICE);
  await inTheEnd(() => asha.note(nila, whole, 'In coins'));
  await asha.takeBack(nila, rice, 1);
  await asha.payOut(nila, 500);
  await inTheEnd(() => asha.note(nila, loose, 'By her son'));
  const afterThirdWeek = { [OIL]: LITRE - 1, [SOAP]: 2.5 * LITRE };
  expect(await expectAsInBook(asha, nila)).toEqual(afterThirdWeek);
  await expectEverywhere(nila, afterThirdWeek);

  // A payment turns out to be somebody else's: its bills are owed again. Then she pays more than everything.
  await goOffline();
  await inTheEnd(() => asha.remove(nila, loose));
  const owedAgain = { ...afterThirdWeek, [RICE]: LITRE + 50 };
  expect(await expectAsInBook(asha, nila)).toEqual(owedAgain);
  await expectEverywhere(nila, owedAgain);
  await ravi.payUnnamed(nila, 100 * LITRE);
  await expectEverywhere(nila, {});
  expect(nila.book.owed()).toBeLessThan(0);
});
