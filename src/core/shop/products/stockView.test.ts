import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow } from '../../../contracts/outbox.ts';
import { orderLinesOfPayload, shownStock, stockDeltas } from '../../../rules/shop/products/stockMovements.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { PULL_STARTED_KEY } from '../../db/syncStateStore.ts';
import { countingRowsSql, createStockView, type StockView, type StockViewOptions, stockFnFor } from './stockView.ts';

const RICE = 'rice';
const SALT = 'salt';
let shop: TestShop;
let steps: (() => void)[];
let events: [string, unknown][];
beforeEach(async () => {
  shop = await openTestShop();
  steps = [];
  events = [];
});
afterEach(() => shop.close());

const viewOf = (options: Partial<StockViewOptions> = {}): StockView =>
  createStockView({
    driver: shop.database.driver,
    repos: shop.repositories,
    defer: (step) => steps.push(step),
    log: (event, data) => events.push([event, data]),
    now: shop.time.clock.elapsed,
    countEveryMs: 0,
    ...options,
  });

const line = (productUUID: string, quantity: unknown) => ({ uuid: `line of ${productUUID}`, productUUID, quantity });
const sell = (quantity: unknown, bill: JsonRecord = {}, productUUID = RICE) =>
  shop.sell({ listOrderItems: [line(productUUID, quantity)], ...bill });

function refund(originalOrderUUID: string, refundQuantity: number, orderItemUUID = `line of ${RICE}`): string {
  const uuid = randomUUID();
  const request = { originalOrderUUID, items: [{ orderItemUUID, refundQuantity }] };
  shop.queue(EntityType.Refund, Op.Create, uuid, { request, localNetPrice: -1 });
  return uuid;
}

const pullStartedAt = (ms: number) => shop.repositories.syncState.set(PULL_STARTED_KEY, String(ms));
const now = () => shop.time.clock.now();
/** The changes computed from all rows at once, with which the view must always agree. */
const overlay = () => {
  const stored = shop.repositories.syncState.get(PULL_STARTED_KEY);
  const marker = stored === undefined ? null : Number(stored);
  const { sql, params } = countingRowsSql(marker);
  const orderLinesOf = (uuid: string) =>
    orderLinesOfPayload(JSON.parse(shop.repositories.entities.getByUuid(Entity.SalesOrder, uuid)?.json ?? '{}'));
  return stockDeltas(shop.database.driver.all<OutboxRow>(sql, params), { lastPullStartedAt: marker, orderLinesOf });
};

describe('the shown stock', () => {
  it('goes down with sales and up with refunds, without rounding errors', () => {
    const view = viewOf();
    const product = { uuid: RICE, stockInHand: 10 };
    expect(view.stockOf(product)).toBe(10);
    const bill = sell(1.1);
    sell(2.2);
    expect(view.stockOf(product)).toBe(6.7);
    refund(bill, 1);
    expect(view.stockOf(product)).toBe(7.7);
    expect(view.stockOf({ stockInHand: '4.0005' })).toBe(4.0005);
    expect(view.stockOf({ stockInHand: 'none' }, RICE)).toBe(-2.3);
    expect(shownStock(product, shop.repositories.outbox.listOpen())).toBe(7.7);
    expect(stockFnFor({ stockDeltasNow: view.deltasNow })(product, RICE)).toBe(7.7);
  });

  it('is not changed by held bills, edits, unknown lines and unreadable payloads', () => {
    sell(1, { status: 0 });
    sell(1, { status: null });
    sell('some');
    shop.queue(EntityType.Order, Op.Update, randomUUID(), { status: 1, listOrderItems: [line(RICE, 5)] });
    const bill = sell(2, {}, SALT);
    refund(bill, 1, 'no such line');
    refund(randomUUID(), 1);
    shop.database.driver.run("UPDATE outbox SET payloadJson = '{' WHERE entityUuid = ?", [sell(9)]);
    expect([...viewOf().deltasNow()]).toEqual([[SALT, -2]]);
    expect([...overlay()]).toEqual([[SALT, -2]]);
  });

  it('counts an uploaded bill until a pull that started after the upload', () => {
    const view = viewOf();
    const bill = sell(3);
    shop.deliver(bill);
    const shown = () => view.stockOf({ uuid: RICE, stockInHand: 0 });
    expect(shown()).toBe(-3);
    pullStartedAt(now());
    expect(shown()).toBe(-3);
    pullStartedAt(now() + 1);
    expect(shown()).toBe(0);
    refund(bill, 1); // its sale no longer counts: the lines come from the stored bill
    expect(shown()).toBe(1);
    expect(overlay()).toEqual(view.deltasNow());
  });

  it('equals a full recount after every kind of change', async () => {
    const view = viewOf({ chunk: 7 });
    const bills: string[] = [];
    for (let round = 0; round < 40; round += 1) {
      await shop.time.advance(1000);
      bills.push(sell(1 + (round % 4), {}, round % 3 === 0 ? SALT : RICE));
      if (round % 5 === 4) refund(bills[round - 2]!, 1);
      if (round % 2 === 1) shop.deliver(bills[round - 1]!);
      if (round % 16 === 15) pullStartedAt(now() - 5000);
      view.deltasNow();
      while (steps.length > 0) steps.shift()?.();
      expect(view.deltasNow(), `round ${round}`).toEqual(overlay());
    }
    expect(view.deltasNow()).toBe(view.deltasNow());
  });
});

describe('a long history', () => {
  const deliverMany = (count: number) => {
    for (let bill = 0; bill < count; bill += 1) shop.deliver(sell(1));
  };

  it('is added up in steps between the requests', () => {
    deliverMany(25);
    const view = viewOf({ chunk: 10 });
    expect(view.stockOf({ uuid: RICE, stockInHand: 100 })).toBe(90);
    expect([view.ready(), steps.length]).toEqual([false, 1]);
    while (steps.length > 0) steps.shift()?.();
    expect(view.stockOf({ uuid: RICE, stockInHand: 100 })).toBe(75);
    expect([view.ready(), events]).toEqual([true, [['stock-view-built', { rows: 25 }]]]);
  });

  it('stops a step when its time is up', () => {
    deliverMany(250);
    let elapsed = 0;
    const view = viewOf({
      now: () => {
        elapsed += 10;
        return elapsed;
      },
    });
    expect(view.deltasNow().get(RICE)).toBe(-200); // two pages of 100, then 15 ms are over
  });

  it('drops its remaining steps when a new pull makes them useless', () => {
    deliverMany(25);
    const view = viewOf({ chunk: 10 });
    view.deltasNow();
    pullStartedAt(now() + 1);
    expect(view.deltasNow().size).toBe(0);
    while (steps.length > 0) steps.shift()?.();
    expect([view.deltasNow().size, view.ready()]).toEqual([0, true]);
  });

  it('goes on after a failed step', () => {
    deliverMany(25);
    let isBroken = false;
    const { get, all } = shop.database.driver;
    const driver = {
      get,
      all: <T>(sql: string, params?: Parameters<typeof all>[1]): T[] => {
        if (isBroken) throw new Error('disk');
        return all<T>(sql, params);
      },
    };
    const view = viewOf({ driver, chunk: 10 });
    view.deltasNow();
    isBroken = true;
    steps.shift()?.();
    expect(events).toEqual([['stock-view-build-failed', { message: 'disk' }]]);
    isBroken = false;
    expect(view.deltasNow().get(RICE)).toBe(-20);
  });

  it('includes a bill that was uploaded with an older time at the next count', async () => {
    const view = viewOf({ countEveryMs: 1000 });
    deliverMany(2);
    view.deltasNow();
    shop.time.setWall(now() - 3_600_000);
    shop.deliver(sell(5));
    expect(view.deltasNow().get(RICE)).toBe(-2);
    await shop.time.advance(1000);
    expect(view.deltasNow().get(RICE)).toBe(-7);
  });

  it('tells which uploaded sales a server stock already contains, by the time when it was read', () => {
    const bill = sell(2);
    shop.deliver(bill);
    sell(4);
    const view = viewOf();
    expect([...view.doneDeltasBefore(now() + 1)]).toEqual([[RICE, -2]]);
    expect(view.doneDeltasBefore(now()).size).toBe(0);
    expect(view.doneDeltasBefore(Number.NaN).size).toBe(0);
  });

  it('works in a database that lacks the index of delivery times', () => {
    shop.database.driver.exec('DROP INDEX ix_outbox_status_updated');
    sell(1);
    pullStartedAt(now());
    shop.database.driver.run("UPDATE outbox SET status = 'Done'");
    const { sql, params } = countingRowsSql(now(), { doneIndex: false });
    expect(viewOf().deltasNow()).toEqual(stockDeltas(shop.database.driver.all<OutboxRow>(sql, params)));
    expect(viewOf().deltasNow().get(RICE)).toBe(-1);
  });
});
