// The worst moment for the data worker to die: the bill is stored, and nobody has told the cashier. He gets his receipt, and the customer pays
// once.

import { afterEach, expect, it } from 'vitest';
import { makeApiErrorShape, WORKER_RESTARTING } from '../../src/contracts/requests.ts';
import type { PaymentLine } from '../../src/rules/shop/billing/payment/tender.ts';
import type { WrittenBill } from '../../src/rules/shop/billing/writeBill.ts';
import type { ReceiptOrder } from '../../src/ui/shop/billing/payment/receiptOrder.ts';
import { createSaleDesk } from '../../src/ui/shop/billing/payment/saleDesk.ts';
import { createSaveSale } from '../../src/ui/shop/billing/payment/saveSale.ts';
import { tenderFiguresOf } from '../../src/ui/shop/billing/payment/tenderFigures.ts';
import { openPageShop } from '../support/pageShop.ts';
import { cloudCounts } from './offlineTrade.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const ORDER_PATH = '/v3/Sales/Order/Create';

let till: WorkerTill;
afterEach(() => till.close());

it('makes one bill of a payment whose answer was lost', async () => {
  till = await openWorkerTill();
  await till.signIn();
  const before = await cloudCounts(till);
  let saves = 0;
  const { shop, logged } = openPageShop({
    async answer({ method, url, data }) {
      const reply = await till.ask(method, url, data);
      if (url !== ORDER_PATH || ++saves > 1) return reply;
      expect(reply.ok).toBe(true);
      await till.kill();
      return { ok: false, error: makeApiErrorShape('', 'API_ERROR', { code: WORKER_RESTARTING }) };
    },
  });
  const decimals = () => 2;
  const { now } = till.clock;
  const desk = createSaleDesk({ saveSale: createSaveSale({ ...shop, decimals, now }), decimals, now, log: shop.log });
  const bill = till.bill([['milk', 2]]) as WrittenBill;
  const lines: PaymentLine[] = [{ id: 1, method: 'Cash', methodId: 2, label: 'Cash', amount: bill.netPrice, note: '' }];
  const loyalty = { minRedeem: 0, maxRedeemPercent: 100 };
  const receipts: ReceiptOrder[] = [];
  await desk.validateAndCreateOrder({
    cart: {
      items: [],
      totals: {},
      customer: null,
      diningOption: null,
      orderNote: '',
      orderCode: null,
      buildOrderPayload: () => bill,
      clearCart: () => undefined,
    },
    lines,
    figures: tenderFiguresOf(lines, { total: bill.netPrice, decimals: 2, loyalty, loyaltyBalance: null }),
    businessDetail: null,
    onComplete: (order) => void receipts.push(order),
  });
  expect(desk.view()).toEqual({ creating: false, problem: null, blocked: null });
  expect(receipts).toMatchObject([{ uuid: bill.uuid, receiptNumber: bill.receiptNumber }]);
  expect([saves, logged]).toEqual([2, ['orders.sentAgain']]);

  await till.uploaded();
  expect(await cloudCounts(till)).toEqual({ ...before, bill: before.bill + 1 });
});
