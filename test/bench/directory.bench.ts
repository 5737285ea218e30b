// The customer list of a shop with 10,000 customers. The time from the key to the painted rows may be 100 ms at the 95th
// percentile: when the list is opened from the menu, when a customer is searched, and when the page is turned.

import type { Bench, Round } from '../../scripts/runBenches.ts';
import { startTill } from '../e2e/till.ts';
import { paintedAfter } from '../support/paintedAfter.ts';
import { signInAt } from '../support/tillPage.ts';

const CUSTOMERS = 10_000;
const WITHIN_MS = 100;
const ROUNDS = 40;
const FIRST_NAME = '.directory .who b';
const LETTERS = ['b', 'c']; // each finds another customer first

export default async function directory(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  const { keyboard } = page;
  const press = (name: string) => async () => {
    await page.getByRole('button', { name, exact: true }).first().focus();
    return { ms: await paintedAfter(page, { key: 'Enter', selector: FIRST_NAME }, () => keyboard.press('Enter')) };
  };
  const compare = (figure: string, run: Round) =>
    bench.compare({
      figure,
      run,
      limit: 'a picture without any change',
      runLimit: async () => ({ ms: await paintedAfter(page, { key: 'Shift' }, () => keyboard.press('Shift')) }),
      rounds: ROUNDS,
      withinMs: WITHIN_MS,
    });
  const all = page.getByText(/^10\d{3} customers$/);

  try {
    await till.cloud.steer('POST', '/fill', { customers: CUSTOMERS });
    await signInAt(page);
    while (!(await all.isVisible())) {
      await page.evaluate(`location.hash = '#shiftList'`);
      await page.waitForTimeout(3000); // the customers are still being downloaded
      await page.evaluate(`location.hash = '#customerList'`);
      await page.waitForTimeout(3000);
    }

    await compare('The first page, from the menu', async () => {
      await page.evaluate(`location.hash = '#shiftList'`); // not the dashboard, which reads all customers too
      await page.locator(FIRST_NAME).waitFor({ state: 'detached' });
      await page.waitForTimeout(500);
      const ms = await press('Customers')();
      await all.waitFor();
      return ms;
    });
    await compare('The next page', press('Next'));

    let letter = 0;
    await page.getByRole('textbox').focus();
    await compare('A letter typed into the search, and whom it finds', async () => {
      await keyboard.press('Control+A');
      const key = LETTERS[letter++ % LETTERS.length]!;
      return { ms: await paintedAfter(page, { key, selector: FIRST_NAME }, () => keyboard.press(key)) };
    });
  } finally {
    await till.close();
  }
}
