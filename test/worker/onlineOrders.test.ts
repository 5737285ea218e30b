// Two counters with one cloud, each with its own data worker, handle the same online orders at the same time. Only one of them accepts an
// order and only one makes its bill; the other is told who has it.

import { afterEach, beforeEach, expect, test } from 'vitest';
import { makeApiErrorShape, WORKER_RESTARTING } from '../../src/contracts/requests.ts';
import type { SalesOrderPayload } from '../../src/rules/shop/billing/writeBill.ts';
import { type OnlineOrder, readOnlineOrder } from '../../src/rules/shop/online/onlineOrderRecord.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../src/rules/values.ts';
import type { OnlineOrderCart } from '../../src/ui/base/screenData.ts';
import { createSaveSale } from '../../src/ui/shop/billing/payment/saveSale.ts';
import { createInboxDesk } from '../../src/ui/shop/online/inbox/inboxDesk.ts';
import { createMakeBillDesk } from '../../src/ui/shop/online/inbox/makeBillDesk.ts';
import { type Answer, openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const ORDER_PATH = '/v3/Sales/Order/Create';
const never = () => () => undefined;
const page = { isOnline: () => true, isVisible: () => true, onNetwork: never, onLeave: never };

const tills: WorkerTill[] = [];
beforeEach(async () => {
  const first = await openWorkerTill();
  tills.push(first);
  tills.push(await openWorkerTill({ cloud: first.cloud, time: first.time, device: 'till-2' }));
  await Promise.all([tills[0]!.signIn(), tills[1]!.signIn('ravi@banyan.example')]);
});
afterEach(async () => {
  for (const till of tills.splice(0).reverse()) await till.close();
});

const askOf =
  (till: WorkerTill): Answer =>
  ({ method, url, params, data }) =>
    till.ask(method, params ? `${url}?${new URLSearchParams(params as Record<string, string>)}` : url, data);

/** One counter: its inbox, its way to the bill, and its payment. */
function openCounter(till: WorkerTill, device: string, answer = askOf(till)) {
  const { shop, time } = openPageShop({ answer, stored: { channelDeviceId: device } });
  time.setWall(till.clock.now());
  const carts: OnlineOrderCart[] = [];
  const inbox = createInboxDesk({ ...shop, page, canView: true, today: shop.dates.todayKey });
  const billDesk = createMakeBillDesk({
    ...shop,
    page,
    nowUtcStamp: shop.dates.nowUtcStamp,
    shopCountryCode: () => '91',
    onBill: (cart) => void carts.push(cart),
  });
  billDesk.open!();
  const saveSale = createSaveSale({ ...shop, decimals: () => 2, now: till.clock.now });
  const said = () => {
    const what = inbox.view().toast?.text;
    return typeof what === 'object' && 'key' in what ? [what.key, what.values?.name] : what;
  };
  const makeBill = (order: OnlineOrder) => inbox.take(order, () => billDesk.begin(order));
  const pay = (order: OnlineOrder) => {
    const bill = { ...till.bill([['milk', 1]]), onlineOrderId: order.id } as SalesOrderPayload;
    return saveSale({ bill, items: [], customer: null, credit: 0, orderCode: { onlineOrderId: order.id } });
  };
  return { inbox, billDesk, carts, said, makeBill, pay };
}

async function placed(customerName: string): Promise<OnlineOrder> {
  const order = await tills[0]!.cloud.steer('POST', '/online-order', { customerName, phoneCc: '91', phoneLocal: '9000010015' });
  return isRecord(order)
    ? readOnlineOrder({ id: order.onlineOrderId, orderNo: order.orderNo }, 0)
    : expect.fail('No order was placed.');
}

async function onServer(order: OnlineOrder): Promise<JsonRecord> {
  const reply = await tills[0]!.ask('GET', `/v1/OnlineOrders/${order.id}`);
  const body = reply.ok && isRecord(reply.data) ? reply.data.data : null;
  return isRecord(body) ? body : expect.fail('The order was not read.');
}

test('when two counters take the same order, one gets it and the other is told who has it', async () => {
  const [asha, ravi] = [openCounter(tills[0]!, 'till-1'), openCounter(tills[1]!, 'till-2')];
  for (const till of tills) {
    await till.until(async () => {
      const reply = await till.ask('GET', '/v3/Customer/list');
      return reply.ok && isRecord(reply.data) && recordsOf(reply.data.data).length > 0;
    });
  }
  const order = await placed('Meera');
  await asha.inbox.take(order, async () => null); // reads the list
  asha.inbox.accept(order);
  ravi.inbox.accept(order);
  await tills[0]!.until(() => [asha, ravi].every(({ inbox }) => inbox.view().busy.size === 0));
  const refused = [asha, ravi].map(({ said }) => said()).filter(Boolean);
  expect(refused).toEqual([['onlineOrders.errAlreadyHandled', expect.stringMatching(/^(Asha|Ravi)$/)]]);

  await Promise.all([asha.makeBill(order), ravi.makeBill(order)]);
  const [has, lacks] = asha.billDesk.view().bill ? [asha, ravi] : [ravi, asha];
  expect(lacks.billDesk.view().bill).toBeNull();
  expect(lacks.said()).toEqual(['onlineOrders.errBeingBilledDevice', has === asha ? 'Asha' : 'Ravi']);

  await tills[0]!.until(() => has.billDesk.view().bill?.customer);
  await has.billDesk.confirm({ useMatch: true, saveNew: false }, null);
  expect(has.carts).toMatchObject([{ onlineOrderId: order.id, customer: { mobileNumber: '9000010015' } }]);
  expect(await lacks.pay(order)).toMatchObject({ kind: 'refused' }); // it had the order on the screen already
  expect(await has.pay(order)).toMatchObject({ kind: 'saved' });
});

test('each of ten orders gets one bill even when answers get lost and the worker dies', async () => {
  const [till, other] = [tills[0]!, tills[1]!];
  let saves = 0;
  const asha = openCounter(till, 'till-1', async (request) => {
    const reply = await askOf(till)(request);
    if (request.url !== ORDER_PATH || ++saves !== 4) return reply;
    await till.kill(); // the bill is stored, but the page got no answer
    return { ok: false, error: makeApiErrorShape('', 'API_ERROR', { code: WORKER_RESTARTING }) };
  });
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, skip: 2, do: { kind: 'lostAnswer', how: 'cut' } });
  const orders: OnlineOrder[] = [];
  for (let at = 0; at < 10; at++) {
    const order = await placed(`Guest ${at}`);
    orders.push(order);
    asha.inbox.accept(order);
    await till.until(() => asha.inbox.view().busy.size === 0);
    expect(await asha.pay(order)).toMatchObject({ kind: 'saved' });
  }
  expect(saves).toBe(11);
  expect(await asha.pay(orders[3]!)).toMatchObject({ kind: 'blocked' });
  await till.uploaded();

  const ravi = openCounter(other, 'till-2');
  for (const order of orders) {
    expect(await onServer(order)).toMatchObject({ statusId: 50, notBilled: false });
    expect(await ravi.pay(order)).toMatchObject({ kind: 'blocked', refusal: { reason: 'onlineOrderBilled' } });
  }
  const receipts = await Promise.all(orders.map(async (order) => (await onServer(order)).receiptNumber));
  expect(new Set(receipts).size).toBe(10);
  const listed = await other.ask('GET', '/v1/OnlineOrders?tab=completed');
  expect(listed.ok && isRecord(listed.data) && recordsOf((listed.data.data as JsonRecord).orders)).toHaveLength(10);
});
