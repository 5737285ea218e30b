// A month of one customer's credit at two tills, half of it without the internet. Whatever waits, the till that made it shows what the cloud will say
// when everything is up: each line, what was owed after it, and what is owed on which bill.

import { expect, test } from 'vitest';
import { newDebtor } from './creditCounter.ts';
import { expectAsInBook, openTwoCounters } from './twoCounters.ts';

/** Nobody may change an entry while it is on its way, and who tries is told to try again. */
const inTheEnd = (change: () => Promise<boolean>) => expect.poll(change, { timeout: 20_000 }).toBe(true);

test('a month of credit agrees to the last paisa, at both tills and on the cloud', async () => {
  const { counters, goOffline, expectEverywhere } = await openTwoCounters();
  const [asha, ravi] = counters;
  const nila = newDebtor();

  // She is new, and the line is down: nobody could tell the cloud of her yet.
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

  // Half of a bill in cash, a part of the oldest bill for no bill in particular, and goods that come back.
  const soap = await ravi.sell(nila, 6, 0.5);
  const SOAP = String(soap.receiptNumber);
  const loose = await ravi.payUnnamed(nila, LITRE + 50);
  await ravi.takeBack(nila, soap, 1);
  const afterSecondWeek = { [RICE]: 3 * LITRE - 50, [OIL]: LITRE - 1, [SOAP]: 2.5 * LITRE };
  await expectEverywhere(nila, afterSecondWeek);

  // Offline she pays the rest of a bill and brings a part of it back: that part is her advance. The shop gives some of it out.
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
