// The owner opens the dashboard many times a day. Its figures must be painted within 300 ms at the 95th percentile, however slow
// the server is: until it answers, the page shows the figures of the last time.

import type { Bench } from '../../scripts/runBenches.ts';
import { startTill } from '../e2e/till.ts';
import { paintedAfter } from '../support/paintedAfter.ts';
import { signInAt } from '../support/tillPage.ts';

const WITHIN_MS = 300;
const SERVER_MS = 1_000; // figures painted sooner than this can't have come from the server
const ROUNDS = 20;
const FIGURE = '.dashboard .kpis .fig';

export default async function dashboard(bench: Bench): Promise<void> {
  const till = await startTill();
  const page = till.page();
  await signInAt(page);
  await page.locator(FIGURE).first().waitFor();
  await till.cloud.steer('POST', '/faults', {
    match: { path: '/v1/Dashboard/Summary' },
    times: 0,
    do: { kind: 'slow', ms: SERVER_MS, when: 'before' },
  });
  const entry = (name: string) => page.getByRole('button', { name, exact: true }).first();
  await bench.compare({
    figure: 'The dashboard, from the menu to its figures',
    async run() {
      await entry('Order History').click();
      await page.waitForTimeout(SERVER_MS); // the answer of the last round is still to come
      const ms = await paintedAfter(page, { key: 'Enter', selector: FIGURE }, () => entry('Dashboard').press('Enter'));
      return { ms };
    },
    limit: 'the next frame of a page that stands',
    runLimit: async () => ({ ms: await paintedAfter(page, { key: 'F9' }, () => page.keyboard.press('F9')) }),
    rounds: ROUNDS,
    withinMs: WITHIN_MS,
  });
  await till.close();
}
