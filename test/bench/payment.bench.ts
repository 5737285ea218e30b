// The last key press of a sale, while the customer waits for his change.

import { setTimeout as sleep } from 'node:timers/promises';
import type { Bench } from '../../scripts/runBenches.ts';
import { startTill } from '../e2e/till.ts';
import { payOnPage } from '../support/billOnPage.ts';
import { askTill, signInAt } from '../support/tillPage.ts';

const SALES = 20;
const SETTLED_MS = 1000; // the page has only just loaded, which is never so when a customer pays

const PICTURE = `
  await new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
  return performance.now() - began;`;

const VALIDATE = `(async () => {
  const key = [...document.querySelectorAll('.pay')].find((one) => one.textContent.startsWith('Validate Payment'));
  const began = performance.now();
  key.click();
  while (!document.querySelector('.sold h1')) {
    if (performance.now() - began > 10_000) throw new Error('Not sold: ' + document.body.innerText);
    await new Promise((done) => setTimeout(done));
  }
  ${PICTURE}
})()`;

export default async function payment(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  await signInAt(page);
  const now = new Date().toISOString();
  const uuid = crypto.randomUUID();
  await askTill(page, 'POST', '/v3/Shift/Create', { uuid, cashOnStart: 1000, openedDate: now, updatedDate: now });
  await bench.compare({
    figure: 'From "Validate Payment" to the painted success screen',
    run: async () => {
      await payOnPage(page, { prices: [40, 116, 60, 50, 124, 140] });
      await page.keyboard.press('F1');
      await page.getByText('Fully Paid').first().waitFor();
      await sleep(SETTLED_MS);
      return { ms: await page.evaluate(VALIDATE) };
    },
    limit: 'the next picture of the browser',
    runLimit: async () => ({ ms: await page.evaluate(`(async () => { const began = performance.now(); ${PICTURE} })()`) }),
    rounds: SALES,
    withinMs: 100,
  });
  await till.close();
}
