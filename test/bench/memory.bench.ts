// Memory of the data worker after a garbage collection, measured inside its thread: after the first pull of a big shop, and
// during a day of ten hours on the fast clock, with a bill every eighteen seconds and a full pull every half hour.

import type { Bench } from '../../scripts/runBenches.ts';
import { RpcEvent } from '../../src/core/rpc.ts';
import { isRecord } from '../../src/rules/values.ts';
import { fastTime, runTime } from '../support/fastTime.ts';
import { openWorkerTill, type WorkerTill } from '../worker/workerTill.ts';

const PRODUCTS = 20_000;
const CUSTOMERS = 10_000;
const BILLS = 2_000;
const HOURS = 10;
const HOUR_MS = 3_600_000;
const SPEED = 400;
const PULL_LIMIT_MS = 180_000;

const MOST_MB = 150;
const MOST_GROWTH_MB = 5; // the compiler still works after the first hour; bill bodies kept in memory would take 10 MB

const isDone = (pull: unknown) => isRecord(pull) && pull.result === 'done';

async function held(till: WorkerTill): Promise<number> {
  const { heapUsed, external } = await till.memory();
  return (heapUsed + external) / 1e6;
}

/**
 * Measured without the catalog of a running pull, which is only in memory for a while: the connection is cut until a pull has
 * failed.
 */
async function heldAtRest(till: WorkerTill): Promise<number> {
  const { cloud, payloadsOf, until } = till;
  await until(() => isDone(payloadsOf(RpcEvent.Pull).at(-1)), PULL_LIMIT_MS);
  await cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  await until(() => !isDone(payloadsOf(RpcEvent.Pull).at(-1)), PULL_LIMIT_MS);
  await held(till); // memory freed by one collection is only subtracted after the next
  const megabytes = await held(till);
  await cloud.steer('DELETE', '/faults');
  return megabytes;
}

export default async function memory(bench: Bench): Promise<void> {
  const time = fastTime(SPEED);
  const { clock, sleep } = runTime(time);
  const till = await openWorkerTill({ time });
  await till.cloud.steer('POST', '/fill', { products: PRODUCTS, customers: CUSTOMERS });
  await till.signIn();
  const samples = [await heldAtRest(till)];

  async function sellForAnHour(): Promise<void> {
    const beganAt = clock.now();
    for (let bill = 1; bill <= BILLS / HOURS; bill += 1) {
      await sleep(Math.max(0, beganAt + (bill * HOUR_MS * HOURS) / BILLS - clock.now()));
      const reply = await till.ask('POST', '/v3/Sales/Order/Create', till.bill([['milk', 2]]));
      if (!reply.ok) throw new Error(reply.error.message);
    }
    samples.push(await held(till));
  }

  await sellForAnHour();
  const afterFirstHour = await heldAtRest(till);
  for (let hour = 2; hour <= HOURS; hour += 1) await sellForAnHour();
  await till.uploaded(PULL_LIMIT_MS);
  const afterLastHour = await heldAtRest(till);
  await till.close();

  const most = Math.max(...samples, afterFirstHour, afterLastHour);
  bench.weigh({ figure: `The data worker of a big shop in a day of ${BILLS} bills`, megabytes: most, most: MOST_MB });
  const growth = afterLastHour - afterFirstHour;
  bench.weigh({
    figure: 'Its growth from the end of the first hour to that of the last',
    megabytes: growth,
    most: MOST_GROWTH_MB,
  });
}
