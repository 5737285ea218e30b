// The data worker dies again and again, each time at another moment of an upload or a pull, while the shop goes on selling. What a
// page was told is saved is on the cloud once; what it was refused it may send again.

import { randomInt } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { afterEach, expect, it } from 'vitest';
import { RpcErrorCode, RpcEvent } from '../../src/core/rpc.ts';
import { FULL_PATH } from '../../src/core/sync/pull/onePull.ts';
import { recordsOf } from '../../src/rules/values.ts';
import { fastTime } from '../support/fastTime.ts';
import { cloudCounts, expectOnceOnCloud, type Made, tradeShift } from './offlineTrade.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const SPEED = 100; // a new worker may upload once the dead one's lease is a minute old
const TELLS_WITHIN_MS = 20_000; // for a busy computer; the dead one's lease holds the uploads up for a minute
const LIMIT_MS = 60_000; // for a busy computer
const PRODUCTS = 1_000;
const ROUNDS = 5;
const LONGEST_WORK_MS = 300;
const NEXT_CUSTOMER_MS = 150; // bills every second would never let the uploads end
const MOST_TRIES = 100;

const ORDER_PATH = '/v3/Sales/Order/Create';
/** What the worker has just begun when its end comes; a sixth death would be its last. */
const DEATHS = [ORDER_PATH, ORDER_PATH, ORDER_PATH, FULL_PATH, FULL_PATH];

let till: WorkerTill;
afterEach(() => till.close());

/** Presses "Pay" until the bill is saved, as a cashier does. */
async function sell(): Promise<Made> {
  const bill = till.bill([['milk', 2]]);
  const { uuid, netPrice, receiptNumber } = bill;
  for (let tries = 0; tries < MOST_TRIES; tries += 1) {
    const reply = await till.ask('POST', ORDER_PATH, bill).catch((error: unknown) => {
      expect(error).toMatchObject({ code: RpcErrorCode.Closed });
      return null;
    });
    if (reply) {
      expect(reply).toMatchObject({ ok: true, data: { code: '0', salesOrder: { uuid, netPrice } } });
      return { kind: 'order', uuid: String(uuid), fields: { body: { netPrice, receiptNumber } } };
    }
    await sleep(NEXT_CUSTOMER_MS);
  }
  throw new Error('never saved');
}

/** Until the cloud is asked for it anew. */
async function asked(path: string): Promise<void> {
  const { cloud, until } = till;
  await cloud.steer('DELETE', '/requests');
  await until(async () => recordsOf(await cloud.steer('GET', '/requests')).some((call) => call.path === path), LIMIT_MS);
}

it('tells right after a crash what waits, though nothing may upload for a minute', async () => {
  till = await openWorkerTill({ time: fastTime(1) });
  await till.signIn();
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await sell();
  await till.kill();
  const told = till.payloadsOf(RpcEvent.Sync).length;
  await till.until(() => till.payloadsOf(RpcEvent.Sync).length > told, TELLS_WITHIN_MS);
  expect(till.payloadsOf(RpcEvent.Sync)[told]).toMatchObject({ unsent: 1 });
});

it('loses and doubles nothing when the worker dies five times while it uploads and pulls', async () => {
  till = await openWorkerTill({ time: fastTime(SPEED) });
  const { cloud, supervisor } = till;
  await cloud.steer('POST', '/fill', { products: PRODUCTS });
  await till.signIn();
  await cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  const before = await cloudCounts(till);
  const made = await tradeShift(till, ROUNDS);
  await cloud.steer('DELETE', '/faults');

  let isOver = false;
  const trade = (async () => {
    while (!isOver) {
      made.push(await sell());
      await sleep(NEXT_CUSTOMER_MS);
    }
  })();
  for (const [deaths, path] of DEATHS.entries()) {
    if (path === FULL_PATH) await till.signIn(); // brings everything anew
    await asked(path);
    await sleep(randomInt(LONGEST_WORK_MS));
    await till.kill();
    await till.until(() => supervisor.restarts > deaths, LIMIT_MS);
  }
  isOver = true;
  await trade;

  await till.uploaded(LIMIT_MS);
  await expectOnceOnCloud(till, made, before);
}, 120_000);
