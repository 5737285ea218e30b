import { expect, test } from 'vitest';
import { createManualTime } from '../../../../../test/support/manualTime.ts';
import { ApiErrorType } from '../../../../contracts/requests.ts';
import { computeCartTotals } from '../../../../rules/shop/billing/cartTotals.ts';
import type { PaymentLine } from '../../../../rules/shop/billing/payment/tender.ts';
import { writeBill } from '../../../../rules/shop/billing/writeBill.ts';
import { readCustomer, readKeptCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { readOnlineOrderDetail } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { readBill } from '../../../../rules/shop/receipts/billRecord.ts';
import type { SoldOrder } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { type JsonRecord, numberOf } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import { readItem } from '../../../base/bills/storedBills.ts';
import { wordsOf } from '../../../base/said.ts';
import type { Translate } from '../../../locales/translate.ts';
import { recalculateItem } from '../cart/cartItem.ts';
import { createSaleDesk, type SaleAtHand } from './saleDesk.ts';
import { createSaveSale } from './saveSale.ts';
import { tenderFiguresOf } from './tenderFigures.ts';

const NOW = Date.UTC(2026, 2, 1, 9, 15, 2, 123);
const ITEM = { productUUID: 'p1', productId: 5, name: 'Rice', sellingPrice: 430, quantity: 1, trackStock: true };
const [CREDIT, CASH, CARD, POINTS] = [1, 2, 7, 100];
const debtor = { uuid: 'c1', serverId: 3, enableCreditLimit: true, creditLimit: 1000, totalBalance: -700 };

const t = ((key: string, values?: object) => (values ? `${key} ${JSON.stringify(values)}` : key)) as Translate;
const offline = new ApiError('No internet', ApiErrorType.NEEDS_INTERNET);

const NEVER = new Promise<never>(() => undefined);

type Paid = readonly (readonly [methodId: number | null, amount: number])[];

interface Till {
  customer?: JsonRecord | null;
  orderCode?: JsonRecord | null;
  /** What the server knows of the customer. */
  latest?: JsonRecord | Error;
  onlineOrder?: JsonRecord | Error;
  lock?: Error;
  /** The server answers nothing about online orders. */
  isSilent?: boolean;
  post?: () => Promise<JsonRecord>;
  short?: string;
  /** By its own setting. */
  sellsOnlyStock?: boolean;
  onComplete?: (order: SoldOrder) => void;
}

const answer = async (value: JsonRecord | Error): Promise<JsonRecord> => {
  if (value instanceof Error) throw value;
  return value;
};

function tillOf(till: Till = {}) {
  const { customer = null, orderCode = null, latest = {}, onlineOrder = {}, lock, short } = till;
  const posted: JsonRecord[] = [];
  const done: string[] = [];
  const receipts: SoldOrder[] = [];
  const logged: string[] = [];
  const log = (event: string) => void logged.push(event);
  const time = createManualTime(NOW);
  const saveSale = createSaveSale({
    calls: {
      customers: { getCustomer: async () => readKeptCustomer((await answer(latest)).customer) },
      orders: {
        postSalesOrder: async (bill) => {
          posted.push({ ...bill });
          const saved = await (till.post?.() ?? answer({ salesOrderId: 88, receiptNumber: 'R1' }));
          return readBill({ ...bill, ...saved });
        },
        closeOrderCodeAfterBill: async (code) => {
          done.push(`code ${code}`);
          throw offline;
        },
      },
      onlineOrders: {
        getOnlineOrder: async () => readOnlineOrderDetail(await (till.isSilent ? NEVER : answer(onlineOrder)), NOW),
        renewBillLock: async () => numberOf(await (till.isSilent ? NEVER : answer(lock ?? {}))),
      },
    },
    stock: {
      isLimitedByShop: () => till.sellsOnlyStock ?? true,
      checkStockBeforeSale: async () => (short ? { productId: 5, name: short, quantity: 3, stock: 2 } : null),
      unsentStockOut: { add: () => void done.push('stock') },
    },
    decimals: () => 2,
    now: () => NOW,
    timers: time.timers,
    log,
  });
  const desk = createSaleDesk({ saveSale, decimals: () => 2, log });
  const items = [recalculateItem(readItem(ITEM), 2)];
  const totals = computeCartTotals(items, null, [], 0, 2);

  function pay(paid: Paid): Promise<void> {
    const lines = paid.map(
      ([methodId, amount], id): PaymentLine => ({ id, methodId, method: `M${methodId}`, label: '', amount, note: '' }),
    );
    const figures = tenderFiguresOf(lines, {
      total: totals.netPrice,
      decimals: 2,
      loyalty: { minRedeem: 0, maxRedeemPercent: 100 },
      loyaltyBalance: 500,
    });
    const sale: SaleAtHand = {
      cart: {
        items,
        totals,
        customer: customer && readCustomer(customer),
        diningOption: null,
        orderNote: '',
        orderCode,
        clearSold: () => void done.push('cart'),
        isSaving: false,
        setSaving: () => undefined,
        buildOrderPayload: (payments) =>
          writeBill({
            totals,
            payments,
            decimals: 2,
            uuid: 'bill 1',
            lineUuid: String,
            receiptNumber: '123',
            orderedAt: NOW,
            onlineOrderId: orderCode?.onlineOrderId,
          }),
      },
      lines,
      figures,
      business: null,
      onComplete: (order) => {
        done.push('receipt');
        till.onComplete?.(order);
        receipts.push(order);
      },
    };
    return desk.validateAndCreateOrder(sale);
  }
  return { desk, pay, posted, done, receipts, logged, time };
}

test('a sale with change saves the cash that stays in the drawer, opens the receipt and empties the cart', async () => {
  const { pay, posted, done, receipts } = tillOf({ orderCode: { code: 'AB12' } });
  await pay([
    [CASH, 100],
    [CARD, 300],
    [CASH, 50],
  ]);
  expect(posted[0]?.listOrderPayments).toEqual([
    { paymentTypeId: CASH, paymentAmountTendered: 150, paymentTotal: 130, paymentChange: 20 }, // each way to pay once
    { paymentTypeId: CARD, paymentAmountTendered: 300, paymentTotal: 300, paymentChange: 0 },
  ]);
  expect(done).toEqual(['stock', 'code AB12', 'receipt', 'cart']);
  expect(receipts[0]).toMatchObject({
    bill: { uuid: 'bill 1', salesOrderId: 88, invoiceNo: null },
    number: 'R1',
    change: 20,
    paidAt: '2026-03-01 09:15:02',
    points: null,
  });
});

test('pressing the pay key several times saves one bill', async () => {
  const { pay, posted } = tillOf();
  await Promise.all([pay([[CASH, 430]]), pay([[CASH, 430]])]);
  await pay([[CASH, 430]]);
  expect(posted).toHaveLength(1);
});

test('an error after the save doesn’t fail the sale: the cart empties, and nothing is saved again', async () => {
  const { desk, pay, posted, done, logged } = tillOf({
    onComplete: () => {
      throw new Error('the next screen fell over');
    },
  });
  await pay([[CASH, 430]]);
  await pay([[CASH, 430]]);
  expect(posted).toHaveLength(1);
  expect(done).toEqual(['stock', 'receipt', 'cart']);
  expect(desk.view()).toEqual({ creating: false, problem: null, blocked: null });
  expect(logged).toEqual(['sale.notFinished']);
});

const suggested = { onlineOrderId: 12, customerConfirmed: false };
const beingBilled = new ApiError('Busy', ApiErrorType.BUSINESS_ERROR, {
  reason: 'beingBilled',
  data: { billingBy: { name: 'Asha', minutesAgo: 2 } },
});

test.each<[string, Till, Paid, string]>([
  ['credit over the limit', { customer: debtor }, [[CREDIT, 430]], 'payment.creditLimitExceeded'],
  [
    'credit over what another counter has left',
    { customer: { ...debtor, totalBalance: 0 }, latest: { customer: debtor } },
    [[CREDIT, 430]],
    'payment.creditLimitExceeded',
  ],
  ['credit for nobody', {}, [[CREDIT, 430]], 'payment.creditRequiresCustomer'],
  ['points of nobody', {}, [[POINTS, 430]], 'payment.loyaltyRequiresCustomer'],
  [
    'credit for a customer nobody looked at',
    { customer: debtor, orderCode: suggested },
    [[CREDIT, 430]],
    'payment.confirmOnlineCustomer',
  ],
  [
    'a part of nothing',
    {},
    [
      [CASH, 430],
      [CARD, 0],
    ],
    'payment.amountGreaterZero',
  ],
  ['more than there is', { short: 'Rice' }, [[CASH, 430]], 'billing.itemOutOfStock {"name":"Rice"}'],
  ['more than there is of one product', { short: 'Rice', sellsOnlyStock: false }, [[CASH, 430]], 'Rice: billing.stockOut'],
  [
    'an order that another counter bills',
    { orderCode: suggested, lock: beingBilled },
    [[CASH, 430]],
    'onlineOrders.errBeingBilled {"name":"Asha","minutes":2}',
  ],
])('%s is refused with a message, and nothing is saved', async (_, till, paid, said) => {
  const { desk, pay, posted, done } = tillOf(till);
  await pay(paid);
  expect(wordsOf(desk.view().problem!, { t, lang: 'en' })).toBe(said);
  expect(desk.view().creating).toBe(false);
  expect([posted, done]).toEqual([[], []]);
});

test.each<[string, Till, Paid]>([
  ['credit up to the limit', { customer: { ...debtor, totalBalance: -570 } }, [[CREDIT, 430]]],
  ['credit without a limit', { customer: { ...debtor, enableCreditLimit: false } }, [[CREDIT, 430]]],
  [
    'a part on credit that the limit allows',
    { customer: debtor },
    [
      [CASH, 130],
      [CREDIT, 300],
    ],
  ],
  ['credit while the server is away', { customer: { ...debtor, totalBalance: 0 }, latest: offline }, [[CREDIT, 430]]],
  ['an online order while the server is away', { orderCode: suggested, onlineOrder: offline, lock: offline }, [[CASH, 430]]],
])('%s is saved', async (_, till, paid) => {
  const { desk, pay, posted, done } = tillOf(till);
  await pay(paid);
  expect(desk.view().problem).toBeNull();
  expect(posted).toHaveLength(1);
  expect(done).toContain('cart');
});

test.each<[string, Till]>([
  ['before the save', { onlineOrder: { statusId: 50, orderNo: 21 } }],
  [
    'by the save',
    {
      post: () =>
        answer(
          new ApiError('Billed', ApiErrorType.BUSINESS_ERROR, {
            reason: 'onlineOrderBilled',
            data: { statusId: 50, orderNo: 21 },
          }),
        ),
    },
  ],
])('an online order that was billed elsewhere is blocked %s', async (_, till) => {
  const { desk, pay, done } = tillOf({ ...till, orderCode: suggested });
  await pay([[CASH, 430]]);
  expect(desk.view().blocked).toEqual({ reason: 'onlineOrderBilled', status: 'completed', orderNo: 21 });
  expect(done).toEqual([]);
});

test('a refused save says why, keeps the cart, and may be tried again', async () => {
  const answers = [new ApiError('Points need the internet', ApiErrorType.NEEDS_INTERNET), {}];
  const { desk, pay, posted, done } = tillOf({ customer: debtor, post: () => answer(answers.shift()!) });
  await pay([[POINTS, 430]]);
  expect(desk.view().problem).toEqual({ words: 'Points need the internet' });
  expect(done).toEqual([]);
  await pay([[CASH, 430]]);
  expect(posted).toHaveLength(2);
  expect(done).toContain('cart');
});

test('a lost connection delays the sale of an online order by eight seconds at most', async () => {
  const { pay, posted, receipts, time } = tillOf({ orderCode: { onlineOrderId: 12 }, isSilent: true });
  const paid = pay([[CASH, 430]]);
  await time.advance(7_900);
  expect(posted).toEqual([]);
  await time.advance(100);
  await paid;
  expect([posted.length, receipts.length, time.waiting]).toEqual([1, 1, 0]);
});
