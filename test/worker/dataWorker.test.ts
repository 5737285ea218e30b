// The data worker from its first message to its end, over real threads, files and HTTP.

import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { MessageChannel, Worker } from 'node:worker_threads';
import { afterEach, describe, expect, it } from 'vitest';
import { ORG_KEY } from '../../sandbox/demo/people.ts';
import { demoUuid } from '../../sandbox/testTill.ts';
import { createRpcClient, RpcEvent } from '../../src/core/rpc.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../src/rules/values.ts';
import { openWorkerTill, type WorkerTill, type WorkerTillOptions } from './workerTill.ts';

const tills: WorkerTill[] = [];
afterEach(async () => {
  for (const till of tills.splice(0).reverse()) await till.close();
});

async function open(options?: WorkerTillOptions): Promise<WorkerTill> {
  const till = await openWorkerTill(options);
  tills.push(till);
  return till;
}

/** A till that is signed in and has pulled its first catalog. */
async function openShop(options?: WorkerTillOptions): Promise<WorkerTill> {
  const till = await open(options);
  expect(await till.signIn()).toMatchObject({ ok: true });
  await pulled(till);
  return till;
}

const pulled = (till: WorkerTill) =>
  till.until(() => till.payloadsOf('pull').some((pull) => isRecord(pull) && pull.result === 'done'));
const dataOf = async (answer: Promise<{ readonly ok: boolean; readonly data?: unknown }>): Promise<JsonRecord> => {
  const { data } = await answer;
  return isRecord(data) ? data : {};
};

it('the worker sells offline, keeps the user signed in after a crash, and uploads when the internet is back', async () => {
  const till = await openShop();
  await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  const bill = till.bill([['milk', 2]]);
  const saved = await till.ask('POST', '/v3/Sales/Order/Create', bill);
  expect(saved).toMatchObject({ ok: true, data: { code: '0' }, meta: { source: 'local' } });
  await till.until(() => till.status()?.state === 'Offline' && till.status()?.unsent === 1);

  await till.kill();
  expect(await till.call('sessionInfo')).toMatchObject({ signedIn: true, accountOpen: true });
  expect(await till.call('unsentCount')).toBe(1);
  expect(till.supervisor.restarts).toBe(1);

  await till.cloud.steer('DELETE', '/faults');
  await till.uploaded();
  expect(await till.onCloud('order', String(bill.uuid))).toMatchObject({ fields: { body: { netPrice: bill.netPrice } } });
});

it('the worker opens the last account offline, and sends no secret to the main process', async () => {
  const first = await openShop();
  await first.call('kvWrite', { set: { 'pos.cart': '[1]' } });
  await first.quit();
  await first.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });

  const second = await open(first);
  const answers = [
    await second.call('sessionInfo'),
    await second.call('info'),
    await second.call('kvLoad'),
    await second.ask('GET', '/v3/Product/list'),
    await second.call('updateCheck'),
  ];
  expect(answers).toMatchObject([
    { signedIn: true, state: 'active', accountOpen: true },
    { version: '1.2.3', profile: 'dev', apiOrigin: first.cloud.origin, pushEnabled: true, signedIn: true },
    { 'pos.cart': '[1]' },
    { ok: true, meta: { source: 'local' } },
    null,
  ]);
  const told = JSON.stringify([answers, first.events, second.events]);
  const { password = '' } = first.cloud.pair ?? {};
  for (const secret of [`${ORG_KEY}|`, password, first.home.deviceKeyHex]) expect(told).not.toContain(secret);
});

it('a bill that is sold after the server ended the session is uploaded after the next sign-in', async () => {
  const till = await openShop();
  await till.cloud.steer('POST', '/end-session', { userId: 1, how: '1012' });
  const bill = till.bill([['milk', 1]]);
  await till.ask('POST', '/v3/Sales/Order/Create', bill);
  await till.until(() => till.payloadsOf('sessionLost').length > 0);
  expect(till.payloadsOf('sessionLost')).toEqual([{ reason: 'LOGGED_IN_ELSEWHERE' }]);
  await till.until(() => till.status()?.sessionEnded === 'terminated');
  expect(await till.call('sessionInfo')).toMatchObject({ signedIn: false, ended: { title: 'You were signed out' } });
  expect(await till.call('unsentCount')).toBe(1);

  expect(await till.signIn()).toMatchObject({ ok: true });
  await till.uploaded();
  expect(till.status()).toMatchObject({ sessionEnded: null });
  expect(await till.onCloud('order', String(bill.uuid))).not.toBeNull();
});

it('the account can be changed at any moment of a pull without a crash of the worker', async () => {
  const till = await open();
  for (const [step, ms] of [0, 100, 200, 300, 400, 500].entries()) {
    expect(await till.signIn(step % 2 === 0 ? 'ravi@banyan.example' : 'asha@banyan.example')).toMatchObject({ ok: true });
    await sleep(ms); // the next sign-in interrupts this one's pull at its request, its writing or its clean-up
  }
  const products = async () => recordsOf((await dataOf(till.ask('GET', '/v3/Product/list'))).data).length;
  await till.until(async () => (await products()) > 0);
  expect(till.supervisor.restarts).toBe(0);
});

it('a price that is changed online at this till applies here at once', async () => {
  const till = await openShop();
  const product = async () => dataOf(till.ask('GET', `/v3/Product/Get/${serverId}`)).then((answer) => answer.product);
  const list = recordsOf((await dataOf(till.ask('GET', '/v3/Product/list'))).data);
  const milk = list.find(({ uuid }) => uuid === demoUuid('product', 'milk')) ?? {};
  const { serverId } = milk;
  const change = { ...milk, categoryId: milk.categoryUUId, sellingPrice: 77, updatedDate: '2030-01-01 00:00:00' };
  expect(await till.ask('PUT', '/v3/Product/Update', change)).toMatchObject({ ok: true, meta: { source: 'network' } });
  await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  expect(await product()).toMatchObject({ sellingPrice: 77 });
  expect(till.payloadsOf(RpcEvent.CatalogChanged)).toHaveLength(1); // without it, the sale screens would keep the old price
});

it('a listed bill of another counter can be opened without the internet', async () => {
  const till = await openShop();
  const bill = till.bill([['milk', 3]]);
  await till.cloud.steer('POST', '/change', { method: 'POST', path: '/v3/Sales/Order/Create', body: bill });
  const wanted = { page: 1, pageSize: 20, status: 1 };
  const listed = recordsOf((await dataOf(till.ask('POST', '/v3/Sales/Order/listPL', wanted))).data);
  const { salesOrderId } = listed.find(({ uuid }) => uuid === bill.uuid) ?? {};
  expect(salesOrderId).toBeGreaterThan(0);
  await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  await till.until(async () => {
    const reply = await till.ask('GET', `/v3/Sales/Order/Get/${salesOrderId}`);
    return reply.ok && reply.meta?.source === 'local';
  });
});

describe('the worker’s start', () => {
  const entry = new URL('../../src/core/app/workerEntry.ts', import.meta.url);
  const profile = {
    name: 'dev',
    apiOrigin: 'http://localhost:5164',
    apiBasePath: '',
    pushEnabled: true,
    allowedOrigins: ['http://localhost:5164'],
  };
  const deviceKeyHex = 'ab'.repeat(32);

  async function start(message: (dir: string) => JsonRecord, withPort = true) {
    const dir = mkdtempSync(join(tmpdir(), 'worker-start-'));
    const { NODE_COMPILE_CACHE } = process.env;
    const worker = new Worker(entry, { env: { NODE_COMPILE_CACHE } });
    const { port1, port2 } = new MessageChannel();
    const rpc = createRpcClient(port1);
    worker.postMessage({ type: 'init', ...message(dir), ...(withPort && { port: port2 }) }, withPort ? [port2] : []);
    const [answer] = await once(worker, 'message');
    const info = answer.type === 'ready' ? await rpc.call('info') : null;
    rpc.close();
    await worker.terminate();
    rmSync(dir, { recursive: true });
    return { answer, info };
  }

  it('accepts the message of an older main process, and needs no account', async () => {
    const { answer, info } = await start((dir) => ({ profile, dbFile: join(dir, 'pos.db'), keyHex: deviceKeyHex }));
    expect(answer).toEqual({ type: 'ready' });
    expect(info).toMatchObject({ version: '0.0.0', profile: 'dev', signedIn: false });
  });

  it.each<[string, (dir: string) => JsonRecord, boolean, object]>([
    ['without a port', (dataDir) => ({ profile, dataDir, deviceKeyHex }), false, { message: 'bad init message' }],
    ['of another kind', (dataDir) => ({ type: 'hello', profile, dataDir }), true, { message: 'bad init message' }],
    [
      'with the mark of a shop build that this is none of',
      (dataDir) => ({ profile: { ...profile, bundled: true }, dataDir, deviceKeyHex }),
      true,
      { message: 'Worker profile refused: build-profile-mismatch', code: 'WORKER_PROFILE_REFUSED' },
    ],
    [
      'without a data folder',
      () => ({ profile, deviceKeyHex }),
      true,
      { message: 'worker init: dataDir missing', code: 'BAD_INIT' },
    ],
    ['with half a key', (dataDir) => ({ profile, dataDir, deviceKeyHex: 'abcd' }), true, { code: 'TypeError' }],
  ])('refuses a message %s', async (_case, message, withPort, expected) => {
    const { answer } = await start(message, withPort);
    expect(answer).toMatchObject({ type: 'init-failed', ...expected });
  });
});
