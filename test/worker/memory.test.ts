// A till runs all day, so anything that the worker keeps in memory for each bill would add up. test/bench/memory.bench.ts measures a
// whole day.

import { afterEach, expect, it } from 'vitest';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const BILLS = 100;
const LINES = 40;
const MB = 1e6;

let till: WorkerTill;
afterEach(() => till.close());

async function holdsAfterBills() {
  for (let bill = 0; bill < BILLS; bill += 1) {
    const lines = Array.from({ length: LINES }, () => ['milk', 1] as const);
    expect(await till.ask('POST', '/v3/Sales/Order/Create', till.bill(lines))).toMatchObject({ ok: true });
  }
  await till.uploaded(60_000);
  const { heapUsed } = await till.memory();
  return heapUsed;
}

it('the worker keeps nothing of a bill in memory once it is uploaded', async () => {
  till = await openWorkerTill();
  await till.signIn();
  const early = await holdsAfterBills();
  const late = await holdsAfterBills();
  // A hundred bills would take two megabytes or more; compiled code still grows by a few hundred kilobytes.
  expect((late - early) / MB).toBeLessThan(1);
}, 120_000);
