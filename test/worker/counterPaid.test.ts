// Saves bills at the counter with all real parts except the window: the cart, the tabs of other customers, the page's calls, the data
// worker and the cloud.

import { afterEach, beforeEach, expect, test } from 'vitest';
import { makeApiErrorShape, WORKER_RESTARTING } from '../../src/contracts/requests.ts';
import { readPaymentType } from '../../src/rules/shop/billing/payment/paymentTypes.ts';
import { readCustomer } from '../../src/rules/shop/customers/customerRecord.ts';
import { readProduct } from '../../src/rules/shop/products/productRecord.ts';
import type { ReceiptOrder } from '../../src/rules/shop/receipts/receiptOrder.ts';
import { type JsonRecord, recordsOf } from '../../src/rules/values.ts';
import { wordsOf } from '../../src/ui/base/said.ts';
import type { Translate } from '../../src/ui/locales/translate.ts';
import { createCart } from '../../src/ui/shop/billing/cart/cart.ts';
import { createCounterSale, type SaveEnd } from '../../src/ui/shop/billing/counter/pay/counterSale.ts';
import { counterMethodsOf } from '../../src/ui/shop/billing/counter/pay/paymentChoice.ts';
import { createCounterTabs } from '../../src/ui/shop/billing/counter/tabs/counterTabs.ts';
import { createTabStore } from '../../src/ui/shop/billing/counter/tabs/tabStore.ts';
import { createSaveSale } from '../../src/ui/shop/billing/payment/saveSale.ts';
import { prepareProduct } from '../../src/ui/shop/billing/shopData/prepareProduct.ts';
import { NO_LISTS } from '../../src/ui/shop/billing/shopData/shopLists.ts';
import { type Answer, openPageShop } from '../support/pageShop.ts';
import { cloudCounts } from './offlineTrade.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const ORDER_PATH = '/v3/Sales/Order/Create';
const [CREDIT, CASH, CARD] = [1, 2, 4];
const inKeys = ((key: string) => key) as Translate;

let till: WorkerTill;
beforeEach(async () => {
  till = await openWorkerTill();
  await till.signIn();
});
afterEach(() => till.close());

const askWorker: Answer = (request) => till.request(request);

async function listAt(url: string): Promise<readonly JsonRecord[]> {
  let list: readonly JsonRecord[] = [];
  await till.until(async () => {
    const reply = await till.ask('GET', url);
    list = reply.ok ? recordsOf((reply.data as JsonRecord).data) : [];
    return list.length > 0;
  });
  return list;
}

const found = (list: readonly JsonRecord[], matches: (record: JsonRecord) => boolean): JsonRecord =>
  list.find(matches) ?? expect.fail('Not in the demo shop.');

/** `answer` handles the page's requests; by default it passes them on to the worker. */
async function openCounter(answer = askWorker) {
  const { shop, time, logged } = openPageShop({ answer, stored: { businessId: '7' } });
  time.setWall(till.clock.now());
  const { clock, log } = shop;
  const cart = createCart({ shop: { ...shop, newUuid: () => crypto.randomUUID() }, draftTag: 'a', backupTag: 'b' });
  const saveSale = createSaveSale({ ...shop, decimals: () => 2, now: clock.now });
  const sale = createCounterSale({ cart, saveSale, decimals: () => 2, clock, log });
  const tabs = createCounterTabs({
    cart,
    tabStore: createTabStore({ ...shop, labelOf: String }),
    now: clock.now,
    timers: time.timers,
  });
  tabs.open!();
  sale.open!();
  const products = await listAt('/v3/Product/list');
  const methods = counterMethodsOf((await listAt('/v3/PaymentType/list')).map(readPaymentType));
  const sell = (product: JsonRecord) => expect(cart.addProduct(prepareProduct(readProduct(product), NO_LISTS))).toBe(true);
  const printed: ReceiptOrder[] = [];
  const save = async (prints = false): Promise<SaveEnd['kind'] | string> => {
    const print = prints ? (receipt: ReceiptOrder) => void printed.push(receipt) : null;
    const end = await sale.saveCounterBill({ print, methods, finishActiveTab: tabs.finishActiveTab });
    return 'why' in end ? wordsOf(end.why, { t: inKeys, lang: 'en' }) : end.kind;
  };
  const lines = () => cart.view().items.length;
  return { cart, tabs, sale, products, methods, sell, save, printed, lines, time, logged };
}

const counted = (paymentTypeId: number, tendered: number, change = 0) => ({
  ...{ paymentTypeId, method: '', amount: tendered - change, tendered, change },
});

const isCoconut = ({ skuCode }: JsonRecord) => skuCode === 'FV-09'; // 45 each

test('one press saves one bill, not the next customer’s too, and not twice when the worker dies', async () => {
  const before = await cloudCounts(till);
  let saves = 0;
  const { cart, tabs, sale, products, sell, save, printed, lines, time } = await openCounter(async (request) => {
    const reply = await askWorker(request);
    if (request.url !== ORDER_PATH || ++saves > 1) return reply;
    await till.kill();
    return { ok: false, error: makeApiErrorShape('', 'API_ERROR', { code: WORKER_RESTARTING }) };
  });
  const goods = found(products, isCoconut);
  sell(goods);
  sell(goods);
  tabs.createBillTab();
  sell(goods);
  sale.choose([counted(CASH, 500, 455)]);

  const first = save(true);
  tabs.switchBillTab(1); // the cashier is faster than the worker
  sale.choose([]);
  expect([await save(), await save(true), await first]).toEqual(['quiet', 'quiet', 'saved']);
  expect([tabs.view().activeTab, lines(), cart.view().payBy]).toEqual([1, 1, []]); // the other customer's bill
  expect([sale.view().notice?.tendered, printed.length]).toEqual([500, 1]);
  expect(await save()).toBe('quiet'); // the second half of a double click
  await time.advance(600);
  expect([await save(), lines(), await save()]).toEqual(['saved', 0, 'quiet']);

  sell(goods);
  const late = save();
  cart.clearCart(); // from another screen
  sell(goods);
  expect([await late, lines()]).toEqual(['saved', 1]);

  await till.uploaded();
  expect(await cloudCounts(till)).toEqual({ ...before, bill: before.bill + 3 });
});

test('a bill that has grown since its parts were counted is not saved until the rest is counted too', async () => {
  const { sale, products, sell, save, lines } = await openCounter();
  const goods = found(products, isCoconut);
  const parts = [counted(CASH, 20), counted(CARD, 25)];
  sell(goods);
  sale.choose(parts);
  sell(goods);
  expect([await save(), lines()]).toEqual(['needsPayment', 1]);
  sale.choose([...parts, counted(CASH, 50, 5)]);
  expect([await save(), sale.view().notice]).toMatchObject(['saved', { total: 90, tendered: 95, change: 5 }]);
});

test('the chosen payment stays with its bill, and no other bill gets it', async () => {
  const { cart, tabs, sale, products, sell, save, time } = await openCounter();
  const goods = found(products, isCoconut);
  const paid: unknown[] = [];
  const ways = [[counted(CARD, 45)], [], [counted(CARD, 25), counted(CASH, 50, 30)]];
  for (const way of ways) {
    if (way !== ways[0]) tabs.createBillTab();
    sell(goods);
    expect(cart.view().payBy).toEqual([]);
    sale.choose(way);
  }
  tabs.switchBillTab(1);
  for (const _tab of ways) {
    paid.push(cart.view().payBy);
    expect(await save()).toBe('saved');
    await time.advance(600);
  }
  expect(paid).toEqual(ways);
  expect(sale.view().notice).toMatchObject({ total: 45, tendered: 75, change: 30 }); // as counted before the other bills were saved
});

test('a bill that may not be sold is refused with the reason, and stays in the cart', async () => {
  const { cart, sale, products, sell, save, lines } = await openCounter();
  const before = await cloudCounts(till);
  const debtor = found(await listAt('/v3/Customer/list'), ({ displayName }) => displayName === 'Farida Khan'); // may owe up to 5,000
  sell({ ...found(products, isCoconut), preventSaleWhenOutOfStock: true, stockInHand: 200 }); // a stock that the page loaded an hour ago
  cart.updateItemQuantity(cart.view().items[0]!.id, 112);
  sale.choose([counted(CREDIT, cart.view().totals.netPrice)]);
  expect(await save()).toBe('counter.customerMandatoryCredit');
  cart.setCustomer(readCustomer(debtor));
  expect(await save()).toBe('payment.creditLimitExceeded');
  expect(sale.view().problem).toBe('payment.creditLimitExceeded');
  sale.choose([]);
  expect(sale.view().problem).toBeNull();

  expect(await save()).toBe('Tender coconut: billing.stockOut');
  cart.updateItemQuantity(cart.view().items[0]!.id, 1);

  await till.uploaded();
  expect([lines(), await cloudCounts(till)]).toEqual([1, before]);

  const online = { onlineOrderId: 12, orderNo: 34, customerConfirmed: true };
  cart.setOrderCode(online);
  expect(await save()).toBe('saved');
  sell(found(products, isCoconut));
  cart.setOrderCode(online); // the same order, opened a second time
  expect([await save(), sale.view().blocked?.reason, lines()]).toEqual(['quiet', 'onlineOrderBilled', 1]);
});
