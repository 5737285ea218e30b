// The owner opens a report over a whole year. It may take 200 ms at the 95th percentile until the report is painted, measured
// from the key and including the server's answer.

import type { Bench } from '../../scripts/runBenches.ts';
import { addDaysToKey } from '../../src/rules/dateKeys.ts';
import { startTill } from '../e2e/till.ts';
import { paintedAfter } from '../support/paintedAfter.ts';
import { signInAt } from '../support/tillPage.ts';

const WITHIN_MS = 200;
const ROUNDS = 30;
const CHART = '.report .chart';
const YEAR = Array.from({ length: 366 }, (_, day) => ({
  orderDate: addDaysToKey('2025-12-30', day),
  netSale: 40_000 + 9_000 * Math.sin(day / 3),
  totalGrossSale: 42_000 + 9_500 * Math.sin(day / 3),
  profit: 9_000 + 3_000 * Math.cos(day / 5),
}));
const ASK = `(async () => {
  const began = performance.now();
  await zelmarDesktop.request({ method: 'POST', url: '/v1/Report/DayWiseSales', data: { page: 1, pageSize: 10000 } });
  return performance.now() - began;
})()`;

export default async function report(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  await signInAt(page);
  await till.cloud.steer('POST', '/faults', {
    match: { path: '/v1/Report/DayWiseSales' },
    times: 0,
    do: { kind: 'code', code: 0, data: YEAR },
  });
  await page.evaluate(`location.hash = '#reportDayWiseSales'`);
  const chart = page.locator(CHART);
  const press = (name: string) => page.getByRole('button', { name, exact: true }).press('Enter');
  await bench.compare({
    figure: 'The sales of a year, from the key to the drawn chart',
    async run() {
      await chart.waitFor();
      await press('Reset');
      await chart.waitFor({ state: 'detached' });
      return { ms: await paintedAfter(page, { key: 'Enter', selector: CHART }, () => press('Search')) };
    },
    limit: 'the same question, with nothing drawn',
    runLimit: async () => ({ ms: await page.evaluate<number>(ASK) }),
    rounds: ROUNDS,
    withinMs: WITHIN_MS,
  });
  await till.close();
}
