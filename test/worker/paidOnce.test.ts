// A payment with all real parts except the window: the payment's desk, the page's calls, the data worker and the cloud. Even when the
// worker dies right after it has stored the bill, or an answer gets lost, each payment is booked once.

import { afterEach, beforeEach, expect, test } from 'vitest';
import { GROCERY_ID } from '../../sandbox/demo/people.ts';
import { makeApiErrorShape, WORKER_RESTARTING } from '../../src/contracts/requests.ts';
import { RpcType } from '../../src/core/rpc.ts';
import { paymentLinesOf } from '../../src/rules/shop/billing/billTotals.ts';
import { computeCartTotals } from '../../src/rules/shop/billing/cartTotals.ts';
import type { PaymentLine } from '../../src/rules/shop/billing/payment/tender.ts';
import type { SalesOrderPayload } from '../../src/rules/shop/billing/writeBill.ts';
import { readCustomer } from '../../src/rules/shop/customers/customerRecord.ts';
import type { SoldOrder } from '../../src/rules/shop/receipts/receiptOrder.ts';
import { type JsonRecord, numberOf, recordOf, recordsOf } from '../../src/rules/values.ts';
import { wordsOf } from '../../src/ui/base/said.ts';
import type { Translate } from '../../src/ui/locales/translate.ts';
import { createCart } from '../../src/ui/shop/billing/cart/cart.ts';
import { type CartToSell, createSaleDesk } from '../../src/ui/shop/billing/payment/saleDesk.ts';
import { createSaveSale } from '../../src/ui/shop/billing/payment/saveSale.ts';
import { tenderFiguresOf } from '../../src/ui/shop/billing/payment/tenderFigures.ts';
import { type Answer, openPageShop } from '../support/pageShop.ts';
import { toSell } from '../support/toSell.ts';
import { cloudCounts } from './offlineTrade.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const ORDER_PATH = '/v3/Sales/Order/Create';
const [CASH, POINTS] = [2, 100];
const inKeys = ((key: string) => key) as Translate;

let till: WorkerTill;
beforeEach(async () => {
  till = await openWorkerTill();
  await till.signIn();
});
afterEach(() => till.close());

const askWorker: Answer = (request) => till.request(request);

async function customerNamed(name: string): Promise<JsonRecord> {
  let found: JsonRecord | undefined;
  await till.until(async () => {
    const reply = await till.ask('GET', '/v3/Customer/list');
    found = reply.ok ? recordsOf((reply.data as JsonRecord).data).find(({ displayName }) => displayName === name) : undefined;
    return found;
  });
  return found!;
}

interface OpenBill {
  readonly cart: CartToSell;
  readonly total: number;
}

const milkFor = (customer: JsonRecord | null): OpenBill & { readonly bill: SalesOrderPayload } => {
  const bill = till.bill([['milk', 2]], { customerUuid: customer ? String(customer.uuid) : null }) as SalesOrderPayload;
  const cart = {
    items: [],
    totals: computeCartTotals([], null, [], 0, 2),
    customer: customer && readCustomer(customer),
    diningOption: null,
    orderNote: '',
    orderCode: null,
    buildOrderPayload: (payments: Parameters<typeof paymentLinesOf>[0]) => ({
      ...bill,
      listOrderPayments: paymentLinesOf(payments, 2),
    }),
    clearSold: () => undefined,
    isSaving: false,
    setSaving: () => undefined,
  };
  return { cart, total: bill.netPrice, bill };
};

/** A screen for one bill; `pay` gives it the payment lines and presses "Validate payment". */
function openPaymentOf({ cart, total }: OpenBill, answer = askWorker) {
  const { shop, logged } = openPageShop({ answer });
  const decimals = () => 2;
  const { now } = till.clock;
  const desk = createSaleDesk({ saveSale: createSaveSale({ ...shop, decimals, now }), decimals, log: shop.log });
  const receipts: SoldOrder[] = [];

  async function pay(...paid: readonly (readonly [methodId: number, amount: number])[]) {
    const lines = paid.map(
      ([methodId, amount], id): PaymentLine => ({ id, method: 'M', methodId, label: 'M', amount, note: '' }),
    );
    await desk.validateAndCreateOrder({
      cart,
      lines,
      figures: tenderFiguresOf(lines, {
        total,
        decimals: 2,
        loyalty: { minRedeem: 0, maxRedeemPercent: 100 },
        loyaltyBalance: numberOf(cart.customer?.loyaltyPoints),
      }),
      business: null,
      onComplete: (order) => void receipts.push(order),
    });
    const { problem } = desk.view();
    return problem && wordsOf(problem, { t: inKeys, lang: 'en' });
  }
  return { pay, receipts, logged };
}

function openPayment(customer: JsonRecord | null = null, answer = askWorker) {
  const open = milkFor(customer);
  return { ...open, ...openPaymentOf(open, answer) };
}

test('a payment whose answer was lost saves one bill', async () => {
  const before = await cloudCounts(till);
  let saves = 0;
  const { pay, bill, total, receipts, logged } = openPayment(null, async (request) => {
    const reply = await askWorker(request);
    if (request.url !== ORDER_PATH || ++saves > 1) return reply;
    expect(reply.ok).toBe(true);
    await till.kill();
    return { ok: false, error: makeApiErrorShape('', 'API_ERROR', { code: WORKER_RESTARTING }) };
  });
  expect(await pay([CASH, total])).toBeNull();
  expect(receipts).toMatchObject([{ bill: { uuid: bill.uuid }, number: bill.receiptNumber }]);
  expect([saves, logged]).toEqual([2, ['orders.sentAgain']]);

  await till.uploaded();
  expect(await cloudCounts(till)).toEqual({ ...before, bill: before.bill + 1 });
});

test('a payment on a customer’s account whose answer was lost is booked once', async () => {
  const { uuid, serverId } = await customerNamed('Sunita Rao');
  let saves = 0;
  const { shop } = openPageShop({
    async answer(request) {
      const reply = await askWorker(request);
      if (request.url !== '/v3/Ledger/Create' || ++saves > 1) return reply;
      await till.kill();
      return { ok: false, error: makeApiErrorShape('', 'API_ERROR', { code: WORKER_RESTARTING }) };
    },
  });
  const entries = async () => (await shop.calls.customers.getCustomerLedger(numberOf(serverId))).length;
  const before = await entries();
  const entry = { uuid: crypto.randomUUID(), customerUUId: uuid, type: 1, amount: 10.5, comment: 'On account' };
  expect(await shop.calls.customers.createLedgerEntry(entry)).toMatchObject({ serverId: expect.any(Number) });
  expect(saves).toBe(2);

  await till.uploaded();
  expect(await entries()).toBe(before + 1);
});

test.each([
  ['pays again', 200, 10],
  ['adds something', 250, 10],
  ['pays all of it in cash', 250, 0],
])('points whose answer was lost are paid once by a cashier who goes back and %s', async (_, price, points) => {
  const sunita = await customerNamed('Sunita Rao');
  const before = await cloudCounts(till);
  const products = await till.ask('GET', '/v3/Product/list');
  const [product = {}] = recordsOf(products.ok && (products.data as JsonRecord).data);
  const { shop } = openPageShop({ answer: askWorker });
  const cart = createCart({ shop, draftTag: 'of-this-window', backupTag: '' });
  cart.addOrderLine(toSell(product), 1, 200);
  cart.setCustomer(readCustomer(sunita));
  let total = cart.view().totals.netPrice;
  const payment = () => openPaymentOf({ cart: { ...cart, ...cart.view() }, total });

  await till.cloud.steer('POST', '/faults', { match: { path: ORDER_PATH }, do: { kind: 'lostAnswer', how: 'reset' } });
  expect(await payment().pay([POINTS, 10], [CASH, total - 10])).not.toBeNull();
  if (price > 200) cart.addOrderLine(toSell(product), 1, price - 200);
  total = cart.view().totals.netPrice;
  const again = payment();
  if (points === 0) {
    await till.until(async () => {
      await till.ask('POST', '/v3/Sales/Order/listPL', { page: 1, pageSize: 10 }); // the cashier looks whether it was saved
      const reply = await till.ask('GET', `/v3/Sales/Order/Get/${cart.view().sentAs?.uuid}`);
      return reply.ok && (reply.data as JsonRecord).salesOrder;
    });
  }
  const inPoints = points > 0 ? ([[POINTS, points]] as const) : [];
  expect(await again.pay(...inPoints, [CASH, total - points])).toBeNull();
  await till.uploaded();
  expect(await cloudCounts(till)).toEqual({ ...before, bill: before.bill + 1 });
  const { uuid, receiptNumber } = again.receipts[0]!.bill;
  expect(await till.onCloud('bill', String(uuid))).toMatchObject({ fields: { receiptNumber, body: { netPrice: total } } }); // as printed
  if (price === 200) {
    const {
      invoiceNo,
      pointsEarned: earned,
      pointsBalance: balance,
    } = recordOf((await till.onCloud('bill', String(uuid)))?.fields);
    expect(again.receipts).toMatchObject([{ bill: { invoiceNo }, points: { earned, balance } }]); // as if the first answer had come
    const [line] = recordsOf(recordOf(recordOf((await till.onCloud('bill', String(uuid)))?.fields).body).listOrderItems);
    const items = [{ orderItemUUID: line?.uuid, refundQuantity: 1 }]; // as the refund's screen has read them
    const refund = { uuid: crypto.randomUUID(), originalOrderUUID: uuid, items, reason: 'Sour' };
    expect(await till.ask('POST', '/v3/Sales/Order/Refund', refund)).toMatchObject({ ok: true, data: { code: '0' } });
  }
  expect(cart.view().items).toEqual([]);

  cart.addOrderLine(toSell(product), 1, 200);
  const late = payment().pay([CASH, total]);
  cart.clearCart(); // he has left the screen, and serves the next customer
  cart.addOrderLine(toSell(product), 1, 300);
  expect([await late, cart.view().totals.netPrice > total]).toEqual([null, true]);
});

test('a bill with points whose answer was lost is booked as the next cashier takes the payment', async () => {
  const { bill, total, pay } = openPayment(await customerNamed('Sunita Rao'));
  await till.cloud.steer('POST', '/faults', { match: { path: ORDER_PATH }, do: { kind: 'lostAnswer', how: 'reset' } });
  expect(await pay([POINTS, 10], [CASH, total - 10])).not.toBeNull();
  await till.call(RpcType.KvWrite, { set: { [`heldOrders:${GROCERY_ID}`]: '[{"holdId":1}]' } });
  await till.ask('POST', '/v1/account/Signout', {});
  await till.signIn('ravi@banyan.example');
  await customerNamed('Sunita Rao');
  expect(await pay([CASH, total])).toBeNull();
  await till.uploaded();
  const listOrderPayments = [{ paymentTypeId: CASH, paymentTotal: total }];
  expect(await till.onCloud('bill', bill.uuid)).toMatchObject({ fields: { body: { listOrderPayments } } });
});

test('points can pay a part of a bill online, and are refused offline until cash replaces them', async () => {
  const sunita = await customerNamed('Sunita Rao');
  const online = openPayment(sunita);
  expect(await online.pay([POINTS, 10], [CASH, 500])).toBeNull();
  expect(online.receipts).toMatchObject([{ change: 510 - online.total, points: { used: 10 } }]);

  await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  const offline = openPayment(sunita);
  expect(await offline.pay([POINTS, 10], [CASH, offline.total - 10])).toMatch(/internet/i);
  expect(offline.receipts).toEqual([]);
  expect(await offline.pay([CASH, offline.total])).toBeNull();
  expect(offline.receipts).toMatchObject([{ bill: { uuid: offline.bill.uuid } }]);
});
