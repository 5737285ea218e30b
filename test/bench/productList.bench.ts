// The owner of a shop with 20,000 products searches for one to change its price. The time from the press to the painted rows may
// be 100 ms at the 95th percentile, with and without the internet; for the search it starts when the pause after typing ends.

import type { Bench } from '../../scripts/runBenches.ts';
import { isRecord } from '../../src/rules/values.ts';
import { startTill } from '../e2e/till.ts';
import { painted } from '../support/paintedRows.ts';
import { askTill, signInAt } from '../support/tillPage.ts';

const PRODUCTS = 20_000;
const WITHIN_MS = 100;
const ROUNDS = 30;
const TYPING_PAUSE_MS = 500;
const LOOK_EVERY_MS = 5_000;
const DASHBOARD_MS = 1_000; // until the dashboard's last answer is painted, which would count as the list's time

export default async function productList(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  await till.cloud.steer('POST', '/fill', { products: PRODUCTS });
  await signInAt(page);
  const isHere = async () => {
    const reply = await askTill(page, 'GET', '/v3/Product/list');
    return reply.ok && isRecord(reply.data) && Array.isArray(reply.data.data) && reply.data.data.length >= PRODUCTS;
  };
  while (!(await isHere())) await page.waitForTimeout(LOOK_EVERY_MS);

  const press = (name: string) => () => page.getByRole('button', { name, exact: true }).first().click();
  const rows = () => page.locator('[aria-busy="false"] tbody tr').nth(9).waitFor();
  const field = page.getByRole('textbox', { name: 'Search products...' });
  const search = async () => {
    await field.fill('Toned mil');
    await page.keyboard.press('k');
  };
  const searchAll = async () => {
    await field.fill('');
    await page.waitForTimeout(TYPING_PAUSE_MS);
    await rows();
  };
  const choices = page.getByRole('button', { name: 'All Categories' });
  const pick = async () => {
    await choices.click();
    await page.getByRole('option', { name: 'Dairy' }).click();
  };
  const pickAll = async () => {
    await choices.click();
    await page.getByRole('option', { name: 'All Categories' }).click();
    await rows();
  };

  const asked = `zelmarDesktop.request({ method: 'POST', url: '/v3/Product/listM', data: { page: 1, pageSize: 25 } })`;
  const measure = (figure: string, act: () => Promise<unknown>, back: () => Promise<unknown>, pause = 0) =>
    bench.compare({
      figure,
      async run() {
        const ms = (await painted(page, act)) - pause;
        await back();
        return { ms };
      },
      limit: 'the newest 25, asked for and not drawn',
      runLimit: () =>
        page.evaluate(
          `(async () => { const began = performance.now(); await ${asked}; return { ms: performance.now() - began }; })()`,
        ),
      rounds: ROUNDS,
      withinMs: WITHIN_MS,
    });

  const toDashboard = async () => {
    await press('Dashboard')();
    await page.waitForTimeout(DASHBOARD_MS);
  };

  for (const line of ['online', 'offline']) {
    if (line === 'offline') await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
    await measure(`The first page, from the menu, ${line}`, press('Products'), toDashboard);
    await press('Products')();
    await rows();
    await measure(`The search for a product, after its pause, ${line}`, search, searchAll, TYPING_PAUSE_MS);
    await measure(`The products of one category, ${line}`, pick, pickAll);
    await press('Dashboard')();
  }
  await till.close();
}
