import { expect, test } from 'vitest';
import type { RouterReply } from '../../contracts/requests.ts';
import {
  createAutoPrintTracker,
  isCashMoveRequest,
  isSaleRequest,
  isShiftCloseRequest,
  replyOk,
  type SaleContext,
  saleContextOf,
  saleStep,
} from './saleRules.ts';

const CREDIT = 1;
const CASH = 2;
const CARD = 3;
const pay = (paymentTypeId: number, paymentTotal: number) => ({ paymentTypeId, paymentTotal });
const ok = (data: unknown): RouterReply => ({ ok: true, data });
const create = (data: unknown) => ({ method: 'POST', url: '/v3/Sales/Order/Create', data });
const saved = ok({ code: '0', salesOrder: { uuid: 'b-1', status: 1 } });

test('sale, cash and shift requests are recognised by method and path, in any letter case', () => {
  const request = (method: string, url: string) => ({ method, url });
  expect(isSaleRequest(request('post', '/v3/sales/order/create/?x=1'))).toBe(true);
  expect(isSaleRequest(request('PUT', '/v3/Sales/Order/Update'))).toBe(true);
  expect(isSaleRequest(request('GET', '/v3/Sales/Order/Create'))).toBe(false);
  expect(isSaleRequest(request('PUT', '/v3/Sales/Order/Create'))).toBe(false);
  expect(isCashMoveRequest(request('POST', '/v3/Expense/Create'))).toBe(true);
  expect(isShiftCloseRequest(request('PUT', '/v3/Shift/Close'))).toBe(true);
  expect(isShiftCloseRequest(request('PUT', '/v3/Shift/Close/9'))).toBe(false);
});

test('a reply with an error code of the cloud is no success', () => {
  const refused = { ok: false, error: { message: '', type: 'BUSINESS_ERROR', errorList: null, code: null } } as const;
  expect([ok({ code: '0' }), ok({ code: 0 }), ok({}), ok(null)].map(replyOk)).toEqual([true, true, true, true]);
  expect([ok({ code: -1 }), ok({ code: null }), refused, null].map(replyOk)).toEqual([false, false, false, false]);
  expect(saleContextOf(create({ status: 1 }), ok({ code: -1 }), 0)).toBeNull();
  expect(saleContextOf({ method: 'POST', url: '/v3/Expense/Create' }, saved, 0)).toBeNull();
});

const everyDrawer = { autoPrint: true, kicksDrawerOnCashSale: true };
test.each([
  ['paid in cash', [pay(CASH, 100)], {}, everyDrawer, 'print+drawer'],
  ['paid in cash, auto print off', [pay(CASH, 100)], {}, { ...everyDrawer, autoPrint: false }, 'drawer'],
  ['paid in cash, no drawer', [pay(CASH, 100)], {}, { ...everyDrawer, kicksDrawerOnCashSale: false }, 'print'],
  ['paid by card', [pay(CARD, 100)], {}, everyDrawer, 'print'],
  ['a credit line of nothing beside cash', [pay(CREDIT, 0), pay(CASH, 100)], {}, everyDrawer, 'print+drawer'],
  ['part credit, part cash', [pay(CREDIT, 50), pay(CASH, 50)], {}, everyDrawer, 'drawer'],
  ['part credit, part card', [pay(CREDIT, 50), pay(CARD, 50)], {}, everyDrawer, 'skip'],
  ['all credit', [pay(CREDIT, 100)], {}, everyDrawer, 'skip'],
  ['held', [pay(CASH, 100)], { status: 3 }, everyDrawer, 'skip'],
  ['without a status', [pay(CASH, 100)], { status: undefined }, everyDrawer, 'skip'],
  ['called part-paid by the reply', [pay(CASH, 100)], { paymentStatus: 12 }, everyDrawer, 'drawer'],
  ['with other payments in the reply', [pay(CASH, 100)], { listOrderPayments: [pay(CARD, 100)] }, everyDrawer, 'print'],
])('a bill %s decides whether the receipt prints and the drawer opens', (_what, listOrderPayments, order, settings, step) => {
  const reply = ok({ code: '0', salesOrder: { uuid: 'b-1', status: 1, ...order } });
  const sale = saleContextOf(create({ listOrderPayments }), reply, 5);
  expect(sale).toMatchObject({ uuid: 'b-1', at: 5 });
  expect(saleStep(sale!, settings)).toBe(step);
});

test('the payments of a held bill that is completed online are read from the request', () => {
  const update = {
    method: 'PUT',
    url: '/v3/Sales/Order/Update',
    data: { uuid: 'h-1', status: 1, listOrderPayments: [pay(CASH, 5)] },
  };
  expect(saleContextOf(update, ok({ code: 0, message: 'Success' }), 7)).toEqual({
    uuid: 'h-1',
    fullyPaid: true,
    held: false,
    paidInCash: true,
    at: 7,
  });
});

const sale = (at: number, more: Partial<SaleContext> = {}): SaleContext => ({
  uuid: `b-${at}`,
  fullyPaid: true,
  held: false,
  paidInCash: true,
  at,
  ...more,
});

test('for 20 s after a sale, as many print windows as copies count as its automatic receipts', () => {
  const tracker = createAutoPrintTracker();
  tracker.sale(sale(0), { autoPrint: true, copies: 2 });
  expect([tracker.window(100).auto, tracker.pending(), tracker.window(20_000).auto, tracker.pending()]).toEqual([
    true,
    1,
    true,
    0,
  ]);
  expect(tracker.window(200)).toEqual({ auto: false, print: true, sale: null });

  tracker.sale(sale(0), { autoPrint: true, copies: 1 });
  expect([tracker.window(20_001).auto, tracker.window(1).auto]).toEqual([false, false]);
  tracker.sale(sale(1000), { autoPrint: true, copies: 1 });
  expect(tracker.window(999).auto).toBe(false); // the clock went back
});

test('the automatic print window of an unpaid bill is not printed, and with auto print off no window counts as automatic', () => {
  const tracker = createAutoPrintTracker();
  const held = sale(0, { fullyPaid: false, held: true });
  tracker.sale(sale(0), { autoPrint: true, copies: 3 });
  tracker.sale(held, { autoPrint: true, copies: 1 });
  expect(tracker.window(1)).toEqual({ auto: true, print: false, sale: held });
  tracker.sale(sale(0), { autoPrint: true, copies: 1 });
  tracker.sale(sale(5), { autoPrint: false, copies: 1 });
  expect([tracker.pending(), tracker.window(6).auto]).toEqual([0, false]);
});
