// A cashier makes bill after bill while a big shop is pulled, as happens every half hour. A bill may take at most twice its usual
// time at the 95th percentile. Two complete tills, each with its worker and its maintenance thread, take turns; only one of them
// pulls.

import { setTimeout as sleep } from 'node:timers/promises';
import type { Bench } from '../../scripts/runBenches.ts';
import { RpcEvent, RpcType } from '../../src/core/rpc.ts';
import { isRecord } from '../../src/rules/values.ts';
import { fastTime } from '../support/fastTime.ts';
import { openWorkerTill, type WorkerTill } from '../worker/workerTill.ts';

const PRODUCTS = 20_000;
const CUSTOMERS = 10_000;
const FIRST_CATALOG_LIMIT_MS = 120_000;
const BUSY_MS = 11_000; // a pull waits for a pause of the cashier, but after this time it continues between two taps
const TAP_EVERY_MS = 200;
const SHORTEST_GAP_MS = 80; // from the last tap to "Pay"
const LONGER_GAP_MS = 250;
const ROUNDS = 100;
const MOST = 2;

const fullPulls = (till: WorkerTill) =>
  till.payloadsOf(RpcEvent.Pull).filter((pull) => isRecord(pull) && pull.kind === 'full' && pull.result === 'done').length;

async function bill(till: WorkerTill) {
  await till.call(RpcType.Activity);
  await sleep(SHORTEST_GAP_MS + Math.random() * LONGER_GAP_MS);
  const body = till.bill([
    ['milk', 2],
    ['basmati', 1],
  ]);
  const began = performance.now();
  const reply = await till.ask('POST', '/v3/Sales/Order/Create', body);
  const ms = performance.now() - began;
  if (!reply.ok) throw new Error(reply.error.message);
  return { ms };
}

export default async function bigPull(bench: Bench): Promise<void> {
  const options = { time: fastTime(1), profile: { pushEnabled: false } }; // uploads are measured elsewhere
  const pulling = await openWorkerTill(options);
  const { cloud } = pulling;
  await cloud.steer('POST', '/fill', { products: PRODUCTS, customers: CUSTOMERS });
  const quiet = await openWorkerTill({ ...options, cloud, device: 'till-2' });
  await Promise.all([pulling.signIn(), quiet.signIn('ravi@banyan.example')]);
  await Promise.all([pulling, quiet].map((till) => till.until(() => fullPulls(till) === 1, FIRST_CATALOG_LIMIT_MS)));

  await pulling.signIn(); // starts another full pull
  for (let busy = 0; busy < BUSY_MS; busy += TAP_EVERY_MS) {
    await pulling.call(RpcType.Activity);
    await sleep(TAP_EVERY_MS);
  }
  await bench.compare({
    figure: `A bill while ${PRODUCTS} products and ${CUSTOMERS} customers are pulled`,
    run: () => bill(pulling),
    limit: 'the same bill at a till that pulls nothing',
    runLimit: () => bill(quiet),
    rounds: ROUNDS,
    most: MOST,
    percentile: 95,
  });
  if (fullPulls(pulling) !== 1) throw new Error('the pull was over before the last bill');
  await quiet.close();
  await pulling.close();
}
