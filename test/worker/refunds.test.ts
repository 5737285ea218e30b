// Refunds with all real parts except the window: the refund's desk, the page's calls, the data worker and the cloud. Random bills are
// refunded in parts until nothing is left, and each time the screen, the stored refund and the receipt must have the same amount.

import { randomUUID } from 'node:crypto';
import { afterEach, expect, test } from 'vitest';
import { makeApiErrorShape, type RouterReply, WORKER_RESTARTING } from '../../src/contracts/requests.ts';
import { cleanSum } from '../../src/rules/rounding.ts';
import { readBill } from '../../src/rules/shop/receipts/billRecord.ts';
import { receiptOrderFromStoredOrder } from '../../src/rules/shop/receipts/storedReceipt.ts';
import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../src/rules/values.ts';
import { createRefundDesk, type RefundDesk } from '../../src/ui/shop/refunds/refundDesk.ts';
import { isOpen } from '../../src/ui/shop/refunds/refundLines.ts';
import { refundPreviewOf } from '../../src/ui/shop/refunds/refundPreview.ts';
import { type CartBody, cartBody, included, onTop } from '../support/cart.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const [CREDIT, CASH, ONLINE] = [1, 2, 3];
const KIOSK = 102;

const tills: WorkerTill[] = [];
afterEach(async () => {
  for (const till of tills.splice(0).reverse()) await till.close();
});
async function openTill(email?: string, options?: Parameters<typeof openWorkerTill>[0]): Promise<WorkerTill> {
  const till = await openWorkerTill(options);
  tills.push(till);
  await till.signIn(email);
  return till;
}

/** Random numbers that are the same in every run. */
function dice(seed: number) {
  let state = seed;
  const roll = () => {
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
  return { roll, number: (from: number, to: number) => from + Math.floor(roll() * (to - from + 1)) };
}
type Dice = ReturnType<typeof dice>;

interface ShopRules {
  readonly decimals: number;
  readonly roundOffMode: number;
}

function randomBill({ roll, number }: Dice, rules: ShopRules, customerUUID: string): CartBody {
  const unit = 10 ** rules.decimals;
  const taxes = [[], [onTop('VAT', 5)], [included('CGST', 2.5), included('SGST', 2.5)]];
  return cartBody({
    ...rules,
    lines: Array.from({ length: number(1, 4) }, () => ({
      quantity: number(1, 7),
      sellingPrice: roll() < 0.1 ? 0 : number(1, 90 * unit) / unit,
      discountPercent: roll() < 0.3 ? number(1, 100) : 0,
      taxes: taxes[number(0, 2)]!,
    })),
    discount: { type: roll() < 0.5 ? 'percentage' : 'fixed', value: number(0, 20) },
    charges: roll() < 0.3 ? [{ type: 1, amount: 1.5 }] : [],
    paid: [[[CASH]], [[CASH, 0.37], [ONLINE]], [[CREDIT, 0.5], [CASH]]][number(0, 2)] as [number, number?][],
    bill: { customerUUID },
  });
}

async function save(till: WorkerTill, url: string, record: JsonRecord): Promise<void> {
  const reply = await till.ask('POST', url, record);
  if (!reply.ok || !isRecord(reply.data) || reply.data.code !== '0') throw new Error(`${url}: ${JSON.stringify(reply)}`);
}

function billIn(reply: RouterReply): JsonRecord {
  const bill = reply.ok && isRecord(reply.data) ? reply.data.salesOrder : null;
  if (!isRecord(bill)) throw new Error(`No bill: ${JSON.stringify(reply)}`);
  return bill;
}

const orderOf = async (till: WorkerTill, id: unknown) => billIn(await till.ask('GET', `/v3/Sales/Order/Get/${id}`));

/** `lose` may replace the answer to the refund; `booked` returns the refund as it was really answered. */
async function openRefund(
  till: WorkerTill,
  sale: unknown,
  lose: (reply: RouterReply) => Promise<RouterReply> | RouterReply = (reply) => reply,
) {
  let booked: JsonRecord = {};
  const { shop } = openPageShop({
    async answer({ method, url, data }) {
      const reply = await till.ask(method, url, data);
      if (!url.endsWith('/Refund')) return reply;
      booked = billIn(reply);
      return lose(reply);
    },
  });
  const desk = createRefundDesk({ ...shop, newUuid: randomUUID, orderId: String(sale), onDone: () => undefined });
  desk.open?.();
  await till.until(() => !desk.view().isLoading);
  desk.write('Torn');
  return { desk, booked: () => booked };
}

function pickSome(desk: RefundDesk, { roll, number }: Dice): void {
  const open = desk.view().lines.flatMap((line, at) => (isOpen(line) ? [at] : []));
  for (const at of open) {
    if (roll() < 0.5 && at !== open[0]) continue;
    desk.tick(at);
    for (let less = number(0, 6); less > 0; less -= 1) desk.count(at, -1);
  }
}

/** Refunds a random part of the bill, and returns the amount that was paid back. */
async function refundPart(till: WorkerTill, sale: unknown, rolls: Dice, rules: ShopRules): Promise<number> {
  const refund = await openRefund(till, sale);
  const { desk } = refund;
  pickSome(desk, rolls);
  const { sold, lines } = desk.view();
  const preview = refundPreviewOf(sold!, lines, rules);
  expect(await desk.submitRefund(), JSON.stringify(desk.view().problem)).toBe(true);

  const { salesOrderId, uuid } = refund.booked();
  const booked = await orderOf(till, salesOrderId ?? uuid); // a bill that this till doesn't keep is refunded by the server
  const { totals } = receiptOrderFromStoredOrder(readBill(booked), 2);
  const ways = recordsOf(booked.listOrderPayments).map(({ paymentTotal }) => numberOf(paymentTotal));
  expect([booked.netPrice, totals.grandTotal]).toEqual([preview.total, preview.total]);
  const isPaid = (amount: number) => amount > 0;
  expect(preview.payments.map(({ amount }) => amount).filter(isPaid)).toEqual(ways.filter(isPaid));
  expect(
    cleanSum(
      ways.reduce((sum, way) => sum + way, 0),
      rules.decimals,
    ),
  ).toBe(preview.total);
  return preview.total;
}

const isAllBack = async (till: WorkerTill, sale: unknown) =>
  recordsOf((await orderOf(till, sale)).listOrderItems).every((line) => line.refundedQuantity === line.quantity);

const paidForGoods = ({ netPrice, totalOtherCharges }: CartBody, { decimals }: ShopRules) =>
  Math.max(0, cleanSum(netPrice - totalOtherCharges, decimals));

test.each([
  ['whole rupees', null, { decimals: 2, roundOffMode: 1 }],
  ['thousandths', KIOSK, { decimals: 3, roundOffMode: 0 }],
])(
  'a refund has one amount on the screen, in the books and on paper, and never exceeds what was paid: %s',
  async (_, businessId, rules) => {
    const till = await openTill();
    if (businessId) await till.ask('POST', '/v1/Business/Switch', { businessId, channelDeviceId: 'till-1' });
    const customer = randomUUID();
    await save(till, '/v3/Customer/Create', { uuid: customer, displayName: 'Nila Rao' });
    const rolls = dice(7);
    for (let bill = 0; bill < 25; bill += 1) {
      if (bill === 12) await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
      const sale = randomBill(rolls, rules, customer);
      await save(till, '/v3/Sales/Order/Create', sale);
      let back = 0;
      while (!(await isAllBack(till, sale.uuid)))
        back = cleanSum(back + (await refundPart(till, sale.uuid, rolls, rules)), rules.decimals);
      expect(back).toBe(paidForGoods(sale, rules));
    }
  },
);

test('refunds at two tills in turn never exceed what was paid', async () => {
  const rules = { decimals: 2, roundOffMode: 1 };
  const asha = await openTill();
  const { cloud, time } = asha;
  const ravi = await openTill('ravi@banyan.example', { cloud, time, device: 'till-2' });
  const customer = randomUUID();
  await save(asha, '/v3/Customer/Create', { uuid: customer, displayName: 'Nila Rao' });
  const rolls = dice(11);
  for (let bill = 0; bill < 4; bill += 1) {
    const sale = randomBill(rolls, rules, customer);
    await save(asha, '/v3/Sales/Order/Create', sale);
    await asha.uploaded();
    const { salesOrderId } = await orderOf(asha, sale.uuid);
    let back = 0;
    for (let turn = 0; !(await isAllBack(asha, salesOrderId)); turn += 1) {
      const till = turn % 2 === 0 ? ravi : asha;
      back = cleanSum(back + (await refundPart(till, salesOrderId, rolls, rules)), rules.decimals);
      await till.uploaded();
    }
    expect(back).toBe(paidForGoods(sale, rules));
  }
});

test('an item refunded at another till counts as refunded here, even when a refused refund has the same number', async () => {
  const asha = await openTill();
  const { cloud, time } = asha;
  const ravi = await openTill('ravi@banyan.example', { cloud, time, device: 'till-2' });
  const sale = asha.bill([['milk', 4]]);
  await save(asha, '/v3/Sales/Order/Create', sale);
  await asha.uploaded();
  const [waiting, other] = [randomUUID(), randomUUID()];
  await cloud.steer('POST', '/faults', {
    match: { uuid: waiting },
    times: 0,
    do: { kind: 'code', code: -1, message: 'Not now' },
  });
  const items = [{ orderItemUUID: recordsOf(sale.listOrderItems)[0]?.uuid, refundQuantity: 1 }];
  const refund = { originalOrderUUID: sale.uuid, reason: 'Torn', items };
  await save(asha, '/v3/Sales/Order/Refund', { ...refund, uuid: waiting });
  await save(ravi, '/v3/Sales/Order/Refund', { ...refund, uuid: other });
  await ravi.uploaded();
  const { desk } = await openRefund(asha, sale.uuid);
  expect(desk.view()).toMatchObject({ lines: [{ availableQty: 2 }], sold: { refunds: [{ uuid: waiting }, { uuid: other }] } });
});

test('a refund is paid once despite a double click, a killed worker and another press', async () => {
  const till = await openTill();
  const sale = till.bill([['milk', 6]]);
  await save(till, '/v3/Sales/Order/Create', sale);
  let lost = 0;
  const { desk } = await openRefund(till, sale.uuid, async (reply) => {
    if (lost === 2) return reply;
    lost += 1;
    await till.kill(); // the refund is stored, but the cashier got no answer
    return { ok: false, error: makeApiErrorShape('', 'API_ERROR', { code: WORKER_RESTARTING }) };
  });
  desk.tick(0);
  for (let less = 0; less < 4; less += 1) desk.count(0, -1);
  expect(await Promise.all([desk.submitRefund(), desk.submitRefund()])).toEqual([false, false]);
  expect(desk.view().problem).not.toBeNull();
  desk.forgetProblem();
  expect(await Promise.all([desk.submitRefund(), desk.submitRefund()])).toEqual([true, false]);
  expect(await desk.submitRefund()).toBe(false); // the screen is still there for a moment
  expect(recordsOf((await orderOf(till, sale.uuid)).listOrderItems)).toMatchObject([{ quantity: 6, refundedQuantity: 2 }]);
});
