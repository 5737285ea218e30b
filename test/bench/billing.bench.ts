// What a cashier waits for in a shop with years of sales: 100,000 stored bills, 20,000 products, a week of finished uploads and a
// morning without the internet. Each step may take 50 ms at the 95th percentile.

import { randomUUID } from 'node:crypto';
import type { Bench } from '../../scripts/runBenches.ts';
import { Entity } from '../../src/contracts/entities.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';
import { createOpenOutboxQuery } from '../../src/core/db/outbox/openOutboxQuery.ts';
import { createSalesOrderQuery } from '../../src/core/db/records/salesOrderQuery.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { type HandlerDeps, isPassThrough } from '../../src/core/routes/handlerTypes.ts';
import { billPassesCreditLimit } from '../../src/core/shop/customers/creditLimit.ts';
import { createStockView } from '../../src/core/shop/products/stockView.ts';
import { createOrderList } from '../../src/core/shop/receipts/receiptsLists.ts';
import { utcStamp } from '../../src/rules/values.ts';
import { sampleBill } from '../support/cart.ts';
import { openTestDatabase } from '../support/openTestDatabase.ts';
import { BUSINESS, openTestShop, type TestShop } from '../support/openTestShop.ts';

const WITHIN_MS = 50;
const BILLS = 100_000;
const PRODUCTS = 20_000;
const DELIVERED = 2_100; // uploads of a week; older ones are deleted
const WAITING = 200;
const WAITING_BY_NIGHT = 1_000;
const BATCH = 1_000;
const BILL_EVERY_MS = 120_000;
const FIRST_SERVER_ID = 1_000_000; // higher than the ids of the shop's own uploads

export default async function billing(bench: Bench): Promise<void> {
  const shop = await openTestShop();
  const products = stockUp(shop);
  fillWithBills(shop, products);
  await opening(bench, shop);
  await receipts(bench, shop);
  await stock(bench, shop, products);
  await credit(bench, shop, products);
  shop.close();
}

function inBatches(shop: TestShop, count: number, write: (index: number) => void): void {
  for (let from = 0; from < count; from += BATCH) {
    shop.database.driver.transaction(() => {
      for (let index = from; index < Math.min(count, from + BATCH); index += 1) write(index);
    });
  }
}

function stockUp(shop: TestShop): string[] {
  const products = Array.from({ length: PRODUCTS }, () => randomUUID());
  inBatches(shop, PRODUCTS, (index) => {
    const uuid = products[index]!;
    const json = { uuid, title: `Product ${index}`, stockInHand: 50, sellingPrice: 10 };
    shop.repositories.entities.upsertFromServer(Entity.Product, { uuid, serverId: index + 1, businessId: BUSINESS, json });
  });
  return products;
}

/** The bill that was made `number` bills ago, with products of this shop. */
function billOf(shop: TestShop, products: readonly string[], number: number) {
  const bill = sampleBill(`R${BILLS - number}`);
  const listOrderItems = bill.listOrderItems.map((item, line) => ({
    ...item,
    productUUID: products[(number * 8 + line) % PRODUCTS],
  }));
  return { ...bill, listOrderItems, orderedDate: utcStamp(shop.time.clock.now() - number * BILL_EVERY_MS) };
}

function fillWithBills(shop: TestShop, products: readonly string[]): void {
  const { entities } = shop.repositories;
  const older = BILLS - DELIVERED - WAITING;
  inBatches(shop, older, (index) => {
    const json = billOf(shop, products, BILLS - index);
    entities.upsertFromServer(Entity.SalesOrder, {
      uuid: json.uuid,
      serverId: FIRST_SERVER_ID + index,
      businessId: BUSINESS,
      json,
    });
  });
  inBatches(shop, DELIVERED, (index) => {
    shop.deliver(shop.sell(billOf(shop, products, BILLS - older - index)));
  });
  inBatches(shop, WAITING, (index) => {
    shop.sell(billOf(shop, products, WAITING - index));
  });
  shop.database.driver.exec('PRAGMA wal_checkpoint(TRUNCATE)');
}

async function opening(bench: Bench, shop: TestShop): Promise<void> {
  const empty = await openTestDatabase();
  await bench.compare({
    figure: 'Opening an account with 100,000 bills',
    run: async () => createRepositories(await shop.database.openAnother()),
    limit: 'opening an empty one',
    runLimit: async () => createRepositories(await empty.openAnother()),
    rounds: 40,
    withinMs: WITHIN_MS,
  });
  empty.close();
}

function firstPage(shop: TestShop, deps: HandlerDeps = shop.deps) {
  const answer = createOrderList(deps, false)(shop.ask({ body: { page: 1, pageSize: 10 } })); // a new list has no cached totals
  if (answer instanceof Promise || !isPassThrough(answer) || typeof answer.fallback !== 'function') throw new Error('no list');
  return { merge: answer.merge, fallback: answer.fallback };
}

async function receipts(bench: Bench, shop: TestShop): Promise<void> {
  const agreed = {
    limit: 'the same rows through their index',
    runLimit: () => shop.deps.salesOrders.recent(BUSINESS, 10),
    withinMs: WITHIN_MS,
  };
  const data = Array.from({ length: 10 }, (_, index) => ({ uuid: randomUUID(), receiptNumber: `S${index}` }));
  const page: RouterReply = { ok: true, data: { code: '0', data, info: { totalRecords: BILLS, netSales: 1 } } };
  await bench.compare({
    figure: "The first receipts page, the server's with our unsent bills",
    run: () => firstPage(shop).merge?.(page),
    ...agreed,
  });
  await bench.compare({ figure: 'The same offline, made here', run: () => firstPage(shop).fallback(), ...agreed });
  await bench.compare({
    figure: 'The same offline, as the first thing after opening',
    run: async () => {
      const driver = await shop.database.openAnother();
      const { entities, ...repositories } = createRepositories(driver);
      const queries = { openOutbox: createOpenOutboxQuery(driver), salesOrders: createSalesOrderQuery(driver) };
      const began = performance.now();
      firstPage(shop, { ...shop.deps, ...repositories, repo: entities, ...queries }).fallback();
      const ms = performance.now() - began;
      driver.close();
      return { ms };
    },
    ...agreed,
    rounds: 20,
  });
}

async function stock(bench: Bench, shop: TestShop, products: readonly string[]): Promise<void> {
  const view = createStockView({ driver: shop.database.driver, repos: shop.repositories, defer: (step) => step() });
  view.deltasNow();
  const uuid = products[0]!;
  const read = () => shop.repositories.entities.getByUuid(Entity.Product, uuid);
  await bench.compare({
    figure: "A product's shown stock, right after a sale",
    run: () => {
      shop.sell(billOf(shop, products, 0));
      const began = performance.now();
      view.stockOf(JSON.parse(read()?.json ?? '{}'), uuid);
      return { ms: performance.now() - began };
    },
    limit: "the product's record",
    runLimit: read,
    withinMs: WITHIN_MS,
  });
}

async function credit(bench: Bench, shop: TestShop, products: readonly string[]): Promise<void> {
  inBatches(shop, WAITING_BY_NIGHT - WAITING, () => void shop.sell(billOf(shop, products, 0)));
  const customerUUID = shop.addCustomer({ totalBalance: -10, enableCreditLimit: true, creditLimit: 1000 });
  const bill = { uuid: randomUUID(), customerUUID, listOrderPayments: [{ paymentTypeId: 1, paymentTotal: 5 }] };
  await bench.compare({
    figure: 'The credit check of a sale, after a whole day without the internet',
    run: () => billPassesCreditLimit(shop.deps, BUSINESS, bill),
    limit: "the customer's record",
    runLimit: () => shop.repositories.entities.getByUuid(Entity.Customer, customerUUID),
    withinMs: WITHIN_MS,
  });
}
