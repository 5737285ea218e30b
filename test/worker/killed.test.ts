// The data worker is killed again and again, each time at another moment of an upload or a pull, while the shop goes on selling. Each
// bill that was reported as saved is in the cloud once, also when the page had to send it again.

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
const NEXT_CUSTOMER_MS = 150; // with a bill every second, the uploads would never end
const MOST_TRIES = 100;

const ORDER_PATH = '/v3/Sales/Order/Create';
/** The request that the worker has just begun when it is killed. After a sixth death it wouldn't be started again. */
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

/** Waits until the cloud gets the next request for this path. */
async function asked(path: string): Promise<void> {
  const { cloud, until } = till;
  await cloud.steer('DELETE', '/requests');
  await until(async () => recordsOf(await cloud.steer('GET', '/requests')).some((call) => call.path === path), LIMIT_MS);
}

it('the worker tells right after a crash how many items wait, before it may upload again', async () => {
  till = await openWorkerTill({ time: fastTime(1) });
  await till.signIn();
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await sell();
  await till.kill();
  const told = till.payloadsOf(RpcEvent.Sync).length;
  await till.until(() => till.payloadsOf(RpcEvent.Sync).length > told, TELLS_WITHIN_MS);
  expect(till.payloadsOf(RpcEvent.Sync)[told]).toMatchObject({ unsent: 1 });
});

it('no record is lost or doubled when the worker dies five times during uploads and pulls', async () => {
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
    if (path === FULL_PATH) await till.signIn(); // starts a full pull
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
