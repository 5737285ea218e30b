import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { JsonRecord } from '../../../src/rules/values.ts';
import { recordOf, recordsOf } from '../../../src/rules/values.ts';
import { type Sandbox, startSandbox } from '../../startSandbox.ts';
import { createBillMaker, createTestTill, type TestTill } from '../../testTill.ts';

let now = Date.parse('2026-12-30T18:20:00+05:30');
const MINUTE_MS = 60_000;
const ORDERS = '/v1/OnlineOrders';

let sandbox: Sandbox;
let asha: TestTill;
let ravi: TestTill;

beforeAll(async () => {
  sandbox = await startSandbox({ now: () => now, seed: 1 });
  [asha, ravi] = [createTestTill(sandbox, 'till-1'), createTestTill(sandbox, 'till-2')];
  await Promise.all([asha.signIn(), ravi.signIn('ravi@banyan.example')]);
});
afterAll(() => sandbox.stop());

const listed = async (query = '') => recordsOf(recordOf((await asha.send('GET', `${ORDERS}${query}`)).body.data).orders);
const place = async (order: object = {}) => recordOf(await sandbox.steer('POST', '/online-order', order)).onlineOrderId;
const step = async (till: TestTill, id: unknown, name: string, body: JsonRecord = {}) =>
  (await till.send('POST', `${ORDERS}/${id}/${name}`, body)).body;

it('the demo shop starts with three waiting online orders, one of them expired, and two accepted ones', async () => {
  const count = recordOf((await asha.send('GET', `${ORDERS}/Count`)).body.data);
  expect(count).toMatchObject({ waiting: 3, open: 2, paused: false, setUp: true, manyFromOneSource: false });
  const open = await listed('?tab=open');
  expect(open.map(({ statusId }) => statusId).sort()).toEqual([10, 10, 10, 20, 20]);
  const late = open.filter((order) => order.statusId === 10 && Date.parse(`${order.expiresAtUtc}Z`) < now);
  expect(late).toHaveLength(1);
  expect(await step(ravi, late[0]?.id, 'accept')).toMatchObject({ code: -1, reason: 'expired' });
  expect((await listed('?tab=completed&from=2026-12-01&to=2026-12-29')).length).toBeGreaterThan(15);
});

describe('an order', () => {
  it('goes from the customer to the bill, step by step', async () => {
    const id = await place({ lines: [{ productId: 1, qty: 2 }], phoneCc: '91', phoneLocal: '9000010015', table: '7' });
    expect(await step(ravi, id, 'status', { status: 'Ready' })).toMatchObject({ reason: 'badStep' });
    expect(await step(ravi, id, 'accept')).toMatchObject({ code: '0', data: { statusId: 20, notBilled: true } });
    expect(await step(asha, id, 'accept')).toMatchObject({ reason: 'alreadyHandled', data: { handledBy: 'Ravi' } });
    await step(ravi, id, 'status', { status: 'Preparing' });
    expect(await step(ravi, id, 'status', { status: 'Ready' })).toMatchObject({ data: { statusId: 40 } });

    const cart = recordOf((await ravi.send('GET', `${ORDERS}/${id}/cart?deviceKey=two`)).body.data);
    expect(cart).toMatchObject({
      lines: [{ productId: 1, qty: 2 }],
      suggestedCustomer: { customerId: 15 },
      note: `Online #${cart.orderNo} · Table 7`,
      billingBy: null,
    });
    const bill: JsonRecord = { ...createBillMaker(now)([['tomato', 2]]), onlineOrderId: id };
    expect((await ravi.send('POST', '/v3/Sales/Order/Create', bill)).body).toMatchObject({ onlineOrderLink: 'linked' });
    const detail = recordOf((await asha.send('GET', `${ORDERS}/${id}`)).body.data);
    expect(detail).toMatchObject({ statusId: 50, notBilled: false, receiptNumber: bill.receiptNumber });
    expect(recordsOf(detail.events).map(({ toStatusId }) => toStatusId)).toEqual([20, 30, 40, 50]);
    expect(await step(asha, id, 'cancel', { reasonCode: 5 })).toMatchObject({ reason: 'alreadyHandled' });
  });

  it('can be billed at one counter only, until that counter releases it or stays silent', async () => {
    const id = await place();
    await step(ravi, id, 'accept');
    expect(await step(ravi, id, 'bill-lock', { deviceKey: 'two' })).toMatchObject({ data: { held: true, renewSeconds: 300 } });
    const refused = { reason: 'beingBilled', data: { billingBy: { name: 'Ravi', sameUser: false } } };
    expect(await step(asha, id, 'bill-lock', { deviceKey: 'one' })).toMatchObject(refused);
    expect(await step(asha, id, 'cancel', { reasonCode: 6 })).toMatchObject(refused);
    expect(recordOf((await asha.send('GET', `${ORDERS}/${id}/cart?deviceKey=one`)).body.data).billingBy).toMatchObject({
      name: 'Ravi',
    });
    now += 16 * MINUTE_MS;
    expect(await step(asha, id, 'bill-lock', { deviceKey: 'one' })).toMatchObject({ data: { held: true } });
    expect(await step(ravi, id, 'bill-lock', { deviceKey: 'two', release: true })).toMatchObject({ data: { released: false } });
    expect(await step(asha, id, 'bill-lock', { deviceKey: 'one', release: true })).toMatchObject({ data: { released: true } });
    expect(await step(asha, id, 'cancel', { reasonCode: 6 })).toMatchObject({ data: { statusId: 80, reasonCode: 6 } });
    expect(await step(asha, id, 'cancel', { reasonCode: 6 })).toMatchObject({ data: { alreadyDone: true } });
  });
});

it('online orders can be paused for 30 minutes, or until midnight in the shop’s time zone', async () => {
  const settings = async (body: object) => recordOf((await asha.send('POST', `${ORDERS}/settings`, body)).body.data);
  expect(await settings({ pauseFor: '30m', isPaused: true })).toMatchObject({ isPaused: true, takeOrders: true });
  expect(recordOf((await asha.send('GET', `${ORDERS}/Count`)).body.data).paused).toBe(true);
  now += 31 * MINUTE_MS;
  expect(recordOf((await asha.send('GET', `${ORDERS}/Count`)).body.data).paused).toBe(false);
  expect(await settings({ pauseFor: 'today' })).toMatchObject({ isPaused: true, pausedUntilUtc: '2026-12-30 18:30:00' });
  expect(await settings({ pauseFor: 'off' })).toMatchObject({ isPaused: false });
  expect(
    (await asha.send('POST', `${ORDERS}/settings`, { allowPickup: false, allowDineIn: false, allowDelivery: false })).body.code,
  ).toBe(-1);
});
