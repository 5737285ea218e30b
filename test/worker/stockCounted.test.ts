// Two tills sell one product, with and without the internet, while its goods come in, are thrown away and are counted. All parts are real
// except the window: the product's page, both data workers and the cloud. In the end the stock is what really lies on the shelf, and the
// product's history adds up to it.

import { randomUUID } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { afterEach, expect, test } from 'vitest';
import { GROCERY_ID } from '../../sandbox/demo/people.ts';
import { SyncState } from '../../src/contracts/outbox.ts';
import type { ProductRecord } from '../../src/contracts/records.ts';
import { makeApiErrorShape, type RouterReply, WORKER_RESTARTING } from '../../src/contracts/requests.ts';
import { SyncProblemsUrl } from '../../src/contracts/syncProblems.ts';
import { RpcType } from '../../src/core/rpc.ts';
import { readProduct } from '../../src/rules/shop/products/productRecord.ts';
import { type ItemTimelineEntry, TimelineKind } from '../../src/rules/shop/products/timelineEntry.ts';
import { isRecord, numberOf, recordOf, recordsOf } from '../../src/rules/values.ts';
import { createDates } from '../../src/ui/base/dates.ts';
import { wordsOf } from '../../src/ui/base/said.ts';
import { createAdjustDesk } from '../../src/ui/shop/products/detail/adjustDesk.ts';
import { createItemDesk } from '../../src/ui/shop/products/detail/itemDesk.ts';
import { StockAdjustType } from '../../src/ui/shop/products/detail/stockAdjust.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const GOODS = 'milk';
const CREATE = '/v3/Sales/Order/Create';
const ROUNDS = 2;
const MOVE = '/v3/Product/AddStockInStockOut';
/** What the main process answers while the data worker is replaced. */
const RESTARTS: RouterReply = { ok: false, error: makeApiErrorShape('Restarting', 'API_ERROR', { code: WORKER_RESTARTING }) };
const SOON_MS = 10_000; // all stocks are pulled anew after half an hour of the fast clock, which is nine times as long
const NEXT_SECOND_MS = 60; // a second on the tills' fast clocks: events of the same second have no order

const tills: WorkerTill[] = [];
afterEach(async () => {
  for (const till of tills.splice(0).reverse()) await till.close();
});

/** Random numbers that are the same in every run. */
function dice(seed: number) {
  let state = seed;
  return (sides: number) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % sides;
  };
}

/** Returns the product, once the till has pulled the catalog. */
async function productAt(till: WorkerTill, uuid: unknown): Promise<ProductRecord> {
  let found: ProductRecord | undefined;
  await till.until(async () => {
    const reply = await till.ask('GET', '/v3/Product/list');
    found = recordsOf(reply.ok && isRecord(reply.data) ? reply.data.data : null).find((product) => product.uuid === uuid);
    return found;
  });
  return found ?? {};
}

/** The product's page at this till. */
async function openPage(till: WorkerTill, opened: ProductRecord) {
  const { shop } = openPageShop({ answer: (request) => till.request(request).catch(() => RESTARTS) });
  const dates = createDates({ settings: shop.settings, now: till.clock.now, isolate: (text) => text });
  const item = createItemDesk({ ...shop, dates, opened: readProduct(opened) });
  const close = item.open?.();
  await till.until(() => !item.view().isLoading && item.view().timeline.status !== 'loading');
  return { item, adjust: createAdjustDesk({ ...shop, dates, newUuid: randomUUID, item }), close };
}

/** Changes the stock; returns why the till refused, or null. */
async function move(till: WorkerTill, product: ProductRecord, type: StockAdjustType, quantity: number): Promise<string | null> {
  const { adjust, close } = await openPage(till, product);
  adjust.start(type);
  adjust.write({ quantity: String(quantity), ...(type !== StockAdjustType.SET_COUNT && { reason: 'Correction' }) });
  await adjust.save();
  close?.();
  const { problem } = adjust.view();
  return problem && wordsOf(problem, { t: (key: string) => key, lang: 'en' });
}

const EFFECT: Readonly<Record<TimelineKind, (stock: number, entry: ItemTimelineEntry) => number>> = {
  [TimelineKind.SALE]: (stock, { quantity }) => stock - quantity,
  [TimelineKind.REFUND]: (stock, { quantity }) => stock + quantity,
  [TimelineKind.STOCK_ADDED]: (stock, { quantity }) => stock + quantity,
  [TimelineKind.STOCK_REDUCED]: (stock, { quantity }) => stock - quantity,
  [TimelineKind.COUNT_SET]: (_, { countedQuantity }) => countedQuantity ?? Number.NaN,
};

test('the stock is the last count less what was sold since, and the product’s history adds up to it', async () => {
  const asha = await openWorkerTill();
  tills.push(asha);
  const { cloud, time } = asha;
  const ravi = await openWorkerTill({ cloud, time, device: 'till-2' });
  tills.push(ravi);
  await asha.signIn();
  await ravi.signIn('ravi@banyan.example');
  const [line] = recordsOf(asha.bill([[GOODS, 1]]).listOrderItems);
  const [product = {}] = await Promise.all(tills.map((till) => productAt(till, line?.productUUID)));
  const before = (await openPage(asha, product)).item.view().timeline.entries.length;

  const roll = dice(5);
  const began = numberOf(product.stockInHand);
  const sold: { readonly till: WorkerTill; readonly bill: ReturnType<WorkerTill['bill']> }[] = [];
  const done = { sales: 0, refunds: 0 };
  let shelf = began;

  const book = async (till: WorkerTill, url: string, body: object) => {
    const reply = await till.ask('POST', url, body);
    expect(reply.ok && isRecord(reply.data) && numberOf(reply.data.code), JSON.stringify(reply)).toBe(0);
    await sleep(NEXT_SECOND_MS);
  };
  const sell = async () => {
    const till = tills[roll(2)]!;
    const quantity = 1 + roll(3);
    const bill = till.bill([[GOODS, quantity]]);
    await book(till, CREATE, bill);
    sold.push({ till, bill });
    shelf -= quantity;
    done.sales += 1;
  };
  const giveBack = async () => {
    const [{ till, bill }] = sold.splice(roll(sold.length), 1) as [(typeof sold)[number]];
    const items = [{ orderItemUUID: recordsOf(bill.listOrderItems)[0]?.uuid, refundQuantity: 1 }];
    await book(till, '/v3/Sales/Order/Refund', { uuid: randomUUID(), originalOrderUUID: bill.uuid, reason: 'Sour', items });
    shelf += 1;
    done.refunds += 1;
  };
  const trade = async () => {
    for (let turn = 0; turn < 5; turn += 1) await sell();
    await giveBack();
  };
  const adjust = async (type: StockAdjustType, quantity: number) => {
    expect(await move(asha, product, type, quantity)).toBeNull();
    await sleep(NEXT_SECOND_MS);
  };

  for (let round = 0; round < ROUNDS; round += 1) {
    await trade();
    await cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
    await trade();
    expect(await move(asha, product, StockAdjustType.SET_COUNT, shelf + 500)).toMatch(/internet/);
    expect(await move(asha, product, StockAdjustType.ADD, 5)).toMatch(/internet/);

    await cloud.steer('DELETE', '/faults');
    for (const till of tills) {
      await till.until(async () => (await till.ask('POST', '/v1/Report/StockTimeline', { productId: product.serverId })).ok);
      await till.uploaded(); // a count can't include what another till hasn't uploaded yet
    }
    await adjust(StockAdjustType.ADD, 12);
    await adjust(StockAdjustType.REDUCE, 2);
    shelf += 10;
    await sell();
    await Promise.all(tills.map((till) => till.uploaded()));
    shelf -= 1; // one piece was stolen
    await adjust(StockAdjustType.SET_COUNT, shelf);
  }
  await trade();
  await Promise.all(tills.map((till) => till.uploaded()));

  const { item } = await openPage(asha, product);
  const { product: shown, timeline } = item.view();
  expect(shown?.stockInHand).toBe(shelf);
  const since = timeline.entries.slice(0, timeline.entries.length - before).toReversed();
  expect(since.reduce((stock, entry) => EFFECT[entry.kind](stock, entry), began)).toBe(shelf);
  const told = (kind: TimelineKind) => since.filter((entry) => entry.kind === kind).length;
  expect([told('sale'), told('refund'), told('countSet')]).toEqual([done.sales, done.refunds, ROUNDS]);
});

test('a stock count is not changed by a refund that was still waiting to upload', async () => {
  const till = await openWorkerTill();
  tills.push(till);
  await till.signIn();
  const bill = till.bill([[GOODS, 3]]);
  const [line] = recordsOf(bill.listOrderItems);
  const product = await productAt(till, line?.productUUID);
  await till.ask('POST', CREATE, bill);
  await till.uploaded();

  const shelf = numberOf(product.stockInHand) - 2;
  // The server answers the next bill by asking for a long wait, so that the refund after it isn't uploaded before the count.
  await till.cloud.steer('POST', '/faults', { match: { entity: 'order' }, do: { kind: 'status', http: 503, retryAfter: 900 } });
  await till.ask('POST', CREATE, till.bill([['basmati', 1]]));
  await till.until(() => till.status()?.state === SyncState.Backoff);
  const items = [{ orderItemUUID: line?.uuid, refundQuantity: 1 }];
  await till.ask('POST', '/v3/Sales/Order/Refund', { uuid: randomUUID(), originalOrderUUID: bill.uuid, reason: 'Sour', items });
  const { item, close } = await openPage(till, product);
  close?.();
  expect([item.view().product?.stockInHand, (await productAt(till, product.uuid)).stockInHand]).toEqual([shelf, shelf]);
  expect(await move(till, product, StockAdjustType.SET_COUNT, shelf - 1)).toBeNull(); // one piece was stolen

  await till.call(RpcType.SyncNow);
  await till.uploaded();
  expect(await till.onCloud('product', String(product.uuid))).toMatchObject({ fields: { stockInHand: shelf - 1 } });
});

test.each([
  { line: 'slow', fault: { kind: 'slow', ms: 1500, when: 'after' } },
  { line: 'bad', fault: { kind: 'lostAnswer', how: 'reset' } },
])('a delivery that is booked while a sale uploads on a $line line is added to what the sale left', async ({ fault }) => {
  const till = await openWorkerTill();
  tills.push(till);
  const { cloud } = till;
  await till.signIn();
  const bill = till.bill([[GOODS, 3]]);
  const product = await productAt(till, recordsOf(bill.listOrderItems)[0]?.productUUID);
  const stock = async () => numberOf((await productAt(till, product.uuid)).stockInHand) - numberOf(product.stockInHand);
  await cloud.steer('DELETE', '/requests');
  await cloud.steer('POST', '/faults', { match: { path: CREATE }, times: 0, do: fault });
  await till.ask('POST', CREATE, bill);
  await till.until(async () => recordsOf(await cloud.steer('GET', '/requests')).some(({ path }) => path === CREATE));
  expect(await move(till, product, StockAdjustType.ADD, 5)).toBeNull();
  expect(await stock()).toBe(2);
  await cloud.steer('DELETE', '/faults');
  await till.call(RpcType.SyncNow);
  await till.uploaded();
  expect(await stock()).toBe(2);
});

test('a stock count is refused until it is known whether the server has the last sale', async () => {
  const till = await openWorkerTill();
  tills.push(till);
  const { cloud } = till;
  await till.signIn();
  const bill = till.bill([[GOODS, 3]]);
  const product = await productAt(till, recordsOf(bill.listOrderItems)[0]?.productUUID);
  await cloud.steer('POST', '/faults', { match: { path: CREATE }, times: 0, do: { kind: 'lostAnswer', how: 'reset' } });
  await till.ask('POST', CREATE, bill);
  await till.until(() => till.onCloud('order', String(bill.uuid)));
  const other = { userId: 2, businessId: GROCERY_ID, method: 'POST', path: CREATE, body: till.bill([[GOODS, 2]]) };
  expect(await cloud.steer('POST', '/change', other)).toMatchObject({ code: '0' });

  const shelf = numberOf(product.stockInHand) - 6; // 3 sold here, 2 at another till, and one stolen
  expect(await move(till, product, StockAdjustType.SET_COUNT, shelf)).toMatch(/try again in a moment/);
  await cloud.steer('DELETE', '/faults');
  await till.call(RpcType.SyncNow);
  await till.uploaded();
  expect(await move(till, product, StockAdjustType.SET_COUNT, shelf)).toBeNull();
  expect(await till.onCloud('product', String(product.uuid))).toMatchObject({ fields: { stockInHand: shelf } });
});

/** The server books the bill, its answer gets lost, and the next try is refused. */
async function sellUnheard(till: WorkerTill, bill: ReturnType<WorkerTill['bill']>): Promise<void> {
  await till.cloud.steer('POST', '/faults', { match: { path: CREATE }, do: { kind: 'lostAnswer', how: 'reset' } });
  await till.cloud.steer('POST', '/faults', { match: { uuid: bill.uuid }, do: { kind: 'refuse', message: 'Not this one' } });
  await till.ask('POST', CREATE, bill);
  await till.until(() => till.status()?.conflicts);
}

test('a refused bill that the server has booked lowers the stock once, in the list and on the product’s page', async () => {
  const till = await openWorkerTill();
  tills.push(till);
  const { cloud } = till;
  await till.signIn();
  const bill = till.bill([[GOODS, 3]]);
  const product = await productAt(till, recordsOf(bill.listOrderItems)[0]?.productUUID);
  const shelf = numberOf(product.stockInHand) - 3;
  const stocks = async () => {
    const { item, close } = await openPage(till, product);
    close?.();
    return [item.view().product?.stockInHand, (await productAt(till, product.uuid)).stockInHand];
  };
  await sellUnheard(till, bill);
  expect(await till.onCloud('product', String(product.uuid))).toMatchObject({ fields: { stockInHand: shelf } });
  expect(await stocks()).toEqual([shelf, shelf]);
  expect(await move(till, product, StockAdjustType.SET_COUNT, shelf)).toMatch(/Sync problems/);

  // The refused bill may wait for days, while others go on selling.
  const other = { userId: 2, businessId: GROCERY_ID, method: 'POST', path: CREATE, body: till.bill([[GOODS, 2]]) };
  expect(await cloud.steer('POST', '/change', other)).toMatchObject({ code: '0' });
  await till.signIn(); // starts a full pull
  await till.until(async () => (await productAt(till, product.uuid)).stockInHand !== shelf);
  const [onPage, listed] = await stocks();
  expect(onPage).toBe(listed);
});

test('after a refused bill is discarded, the stock is the server’s', async () => {
  const till = await openWorkerTill();
  tills.push(till);
  await till.signIn();
  const bill = till.bill([[GOODS, 3]]);
  const product = await productAt(till, recordsOf(bill.listOrderItems)[0]?.productUUID);
  await sellUnheard(till, bill);
  const discard = async (data: object) => {
    const reply = await till.ask('POST', SyncProblemsUrl.Discard, data, true);
    return recordOf(reply.ok ? reply.data : null);
  };
  const problems = await till.ask('GET', SyncProblemsUrl.List);
  const { items } = recordOf(problems.ok ? problems.data : null);
  const { token } = await discard({ ids: recordsOf(items).map(({ id }) => id) });
  expect(await discard({ commitToken: token })).toMatchObject({ discarded: 1 });
  const shelf = numberOf(product.stockInHand) - 3;
  await till.until(async () => (await productAt(till, product.uuid)).stockInHand === shelf, SOON_MS);
});

test('a delivery is booked once even when the data worker dies and "Save" is pressed again', async () => {
  const till = await openWorkerTill();
  tills.push(till);
  const { cloud } = till;
  await till.signIn();
  const product = await productAt(till, recordsOf(till.bill([[GOODS, 1]]).listOrderItems)[0]?.productUUID);
  const began = numberOf(product.stockInHand);
  const booked = async () => {
    const { fields } = (await till.onCloud('product', String(product.uuid))) ?? {};
    return isRecord(fields) && numberOf(fields.stockInHand) - began;
  };
  const { item, adjust, close } = await openPage(till, product);
  const typed = { quantity: '5', reason: 'Purchase' };
  adjust.start(StockAdjustType.ADD);
  adjust.write(typed);
  await cloud.steer('POST', '/faults', { match: { path: MOVE }, do: { kind: 'slow', ms: 60_000, when: 'after' } });
  const saved = adjust.save();
  await till.until(async () => (await booked()) === 5);
  await till.kill();
  await saved;
  expect(adjust.view()).toMatchObject({ isOpen: true, problem: { words: 'Restarting' } });

  await adjust.save();
  expect(adjust.view()).toMatchObject({ isOpen: false, problem: null });
  expect([await booked(), numberOf(item.view().product?.stockInHand) - began]).toEqual([5, 5]);

  adjust.start(StockAdjustType.ADD); // as many again
  adjust.write(typed);
  await adjust.save();
  expect([await booked(), numberOf(item.view().product?.stockInHand) - began]).toEqual([10, 10]);
  close?.();
});
