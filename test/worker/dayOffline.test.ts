// A whole day of trade offline, by the requests that pages send to the router. At the end the register is compared with the
// test's own books, and each upload row with the records that it depends on.

import { randomUUID } from 'node:crypto';
import { afterEach, expect, test } from 'vitest';
import { Entity } from '../../src/contracts/entities.ts';
import { isRecord, type JsonRecord, recordsOf, utcStamp } from '../../src/rules/values.ts';
import { type Cart, type CartBody, cartBody, included, onTop } from '../support/cart.ts';
import { openOfflineTill } from '../support/openOfflineTill.ts';
import { BUSINESS, type TestShop } from '../support/openTestShop.ts';

const [CREDIT, CASH, CARD, BANK] = [1, 2, 3, 4];
const BILLS = 50;
const LIMIT = 300;
const gst = [included('CGST', 2.5), included('SGST', 2.5)];

type Kind = (n: number, customerUUID: string) => Cart;

const KINDS: Readonly<Record<string, Kind>> = {
  'tax on top': (n) => ({ lines: [{ sellingPrice: 10.05 + n, quantity: 3, taxes: [onTop('VAT', 7.5)] }] }),
  'tax in the price': (n) => ({ lines: [{ sellingPrice: 9.99 + n, quantity: 2, taxes: gst }] }),
  'sold by weight': () => ({ lines: [{ sellingPrice: 48.9, quantity: 1.235, soldBy: 1, taxes: [onTop('VAT', 5)] }] }),
  modifiers: (n) => ({
    lines: [
      { sellingPrice: 6.5, quantity: 2, modifierPrice: 1.25 + n, modifiers: [{ uuid: null, name: 'Cheese', price: 1.25 + n }] },
    ],
  }),
  'a discount on a line': (n) => ({
    lines: [
      { sellingPrice: 4.35 + n, quantity: 3, discountPercent: 15, taxes: gst },
      { sellingPrice: 1.1, quantity: 1 },
    ],
  }),
  'a percentage off the bill': (n) => ({
    lines: [
      { sellingPrice: 7.77, quantity: 2, taxes: gst },
      { sellingPrice: 3.33 + n, quantity: 1, taxes: [onTop('VAT', 18)] },
    ],
    discount: { type: 'percentage', value: 7 },
  }),
  'an amount off the bill': (n) => ({
    lines: [{ sellingPrice: 11.11 + n, quantity: 3, taxes: gst }],
    discount: { type: 'fixed', value: 3.35 },
  }),
  'extra charges': (n) => ({
    lines: [{ sellingPrice: 20 + n, quantity: 2, taxes: [onTop('VAT', 5)] }],
    charges: [
      { type: 0, percentage: 10 },
      { type: 1, amount: 1.5 },
    ],
  }),
  'three ways to pay': (n) => ({ lines: [{ sellingPrice: 33.35 + n, quantity: 2 }], paid: [[CASH, 0.3], [CARD, 0.33], [BANK]] }),
  'part on credit': (_, customerUUID) => ({
    lines: [{ sellingPrice: 8.4, quantity: 3 }],
    paid: [[CASH, 0.5], [CREDIT]],
    bill: { customerUUID },
  }),
  'a gift': () => ({ lines: [{ sellingPrice: 0, quantity: 1 }], paid: [] }),
  'an online order': (n) => ({
    lines: [{ sellingPrice: 15.2, quantity: 1 }],
    paid: [[BANK]],
    bill: { onlineOrderId: 700 + n, note: `Online #${n} · Table 4` },
  }),
};

interface OutboxEntry {
  readonly row: string;
  readonly uuid: string;
  readonly deps: readonly unknown[];
}

const shops: TestShop[] = [];
afterEach(() => {
  for (const shop of shops.splice(0)) shop.close();
});

async function openTill(decimals: number, roundOffMode: number) {
  const till = await openOfflineTill(decimals);
  const { shop, everything } = till;
  shops.push(shop);
  const setting = {
    uuid: 'setting:GENERAL.ROUNDOFF',
    serverId: null,
    businessId: BUSINESS,
    json: { value: String(roundOffMode) },
  };
  shop.repositories.entities.upsertFromServer(Entity.Setting, setting);
  const accepted: [method: string, url: string, data: JsonRecord, reply: JsonRecord][] = [];

  async function ask(method: string, url: string, data?: JsonRecord): Promise<JsonRecord> {
    await shop.time.advance(60_000);
    const reply = await till.ask(method, url, data);
    if (!reply.ok || !isRecord(reply.data)) throw new Error(`${method} ${url}: ${JSON.stringify(reply)}`);
    if (data && reply.data.code === '0') accepted.push([method, url, data, reply.data]);
    return reply.data;
  }

  const now = () => utcStamp(shop.time.clock.now());
  return { shop, ask, accepted, everything, now };
}

test.each([
  { decimals: 2, roundOffMode: 0 },
  { decimals: 3, roundOffMode: 2 },
])(
  'the register of a day offline adds up, with $decimals decimals and rounding $roundOffMode',
  async ({ decimals, roundOffMode }) => {
    const { shop, ask, accepted, everything, now } = await openTill(decimals, roundOffMode);
    const unit = 10 ** decimals;
    const sum = (amounts: readonly unknown[]) =>
      amounts.reduce<number>((all, one) => all + Math.round(Number(one) * unit), 0) / unit;
    const rows: OutboxEntry[] = [];

    const shiftUUID = randomUUID();
    await ask('POST', '/v3/Shift/Create', { uuid: shiftUUID, cashOnStart: 500, openedDate: now() });
    const customerUUID = randomUUID();
    const asha = { uuid: customerUUID, displayName: 'Asha', enableCreditLimit: true, creditLimit: LIMIT };
    const { details } = await ask('POST', '/v3/Customer/Create', asha);
    const customerId = isRecord(details) ? details.id : null;
    const balance = async () => {
      const { customer } = await ask('GET', `/v3/Customer/Get/${customerId}`);
      return isRecord(customer) ? Number(customer.totalBalance) : Number.NaN;
    };

    const bills: CartBody[] = [];
    async function sell(cart: Cart): Promise<JsonRecord> {
      const receiptNumber = String(1001 + bills.length);
      const bill = cartBody({ decimals, roundOffMode, ...cart, bill: { receiptNumber, orderedDate: now(), ...cart.bill } });
      const reply = await ask('POST', '/v3/Sales/Order/Create', bill);
      if (reply.code !== '0') return reply;
      bills.push(bill);
      rows.push({ row: 'Order Create', uuid: bill.uuid, deps: [bill.customerUUID, shiftUUID] });
      return reply;
    }

    const kinds = Object.values(KINDS);
    for (let n = 0; n < BILLS; n += 1) expect(await sell(kinds[n % kinds.length]!(n, customerUUID))).toMatchObject({ code: '0' });
    for (const bill of bills.filter(({ onlineOrderId }) => onlineOrderId)) {
      await ask('POST', `/v1/OnlineOrder/Code/ab-${bill.onlineOrderId}/used`, { orderUuid: bill.uuid });
      rows.push({ row: 'OnlineOrderUsed Create', uuid: bill.uuid, deps: [bill.uuid] });
    }

    // Credit up to the last cent, not a cent more, and again once the customer has paid.
    const onCredit = (sellingPrice: number): Cart => ({
      lines: [{ sellingPrice, quantity: 1 }],
      paid: [[CREDIT]],
      roundOffMode: 0,
      bill: { customerUUID },
    });
    const creditGiven = sum(bills.flatMap((bill) => paidWith(bill, CREDIT)));
    expect(await balance()).toBe(-creditGiven);
    const left = sum([LIMIT, -creditGiven]);
    expect(await sell(onCredit(sum([left, 1 / unit])))).toMatchObject({ code: -1 });
    expect(await sell(onCredit(left))).toMatchObject({ code: '0', salesOrder: { paymentStatus: 10 } });
    expect(await sell(onCredit(1 / unit))).toMatchObject({ code: -1 });
    const payment = {
      uuid: randomUUID(),
      customerUUId: customerUUID,
      type: 1,
      amount: 80.5,
      paymentTypeId: CASH,
      updatedDate: now(),
    };
    await ask('POST', '/v3/Ledger/Create', payment);
    rows.push({ row: 'Ledger Create', uuid: payment.uuid, deps: [customerUUID] });
    expect(await sell(onCredit(80.5))).toMatchObject({ code: '0' });
    expect(await balance()).toBe(-LIMIT);

    // Every third bill goes back, piece by piece, until nothing of it is left.
    const refunds: JsonRecord[] = [];
    for (const bill of bills.filter((_, index) => index % 3 === 0)) {
      const ofBill: JsonRecord[] = [];
      const refund = (orderItemUUID: string, refundQuantity: number) => {
        const items = [{ orderItemUUID, refundQuantity }];
        return ask('POST', '/v3/Sales/Order/Refund', {
          uuid: randomUUID(),
          originalOrderUUID: bill.uuid,
          reason: 'Broken',
          items,
        });
      };
      for (const { uuid, quantity } of bill.listOrderItems) {
        const isPieces = Number.isInteger(quantity);
        for (let piece = 0; piece < (isPieces ? quantity : 1); piece += 1) {
          const { salesOrder } = await refund(uuid, isPieces ? 1 : quantity);
          if (!isRecord(salesOrder)) throw new Error('not refunded');
          ofBill.push(salesOrder);
          rows.push({ row: 'Refund Create', uuid: String(salesOrder.uuid), deps: [bill.uuid, shiftUUID] });
        }
      }
      expect(await refund(bill.listOrderItems[0]!.uuid, 1)).toMatchObject({ code: -1 });
      expect(sum(ofBill.map(({ netPrice }) => netPrice))).toBe(sum([bill.netPrice, -Number(bill.totalOtherCharges)]));
      refunds.push(...ofBill);
    }
    expect(new Set(refunds.map(({ receiptNumber }) => receiptNumber)).size).toBe(refunds.length);

    const drawer = [
      { type: 1, amount: 100 },
      { type: 2, amount: 35.25 },
    ];
    for (const { type, amount } of drawer) {
      const cash = {
        uuid: randomUUID(),
        type,
        amount,
        comment: 'Change',
        categoryId: null,
        paymentDate: now(),
        updatedDate: now(),
      };
      await ask('POST', '/v3/Expense/Create', cash);
      rows.push({ row: 'Cash Create', uuid: cash.uuid, deps: [shiftUUID] });
    }

    const { shift } = await ask('GET', '/v3/Shift/GetActiveDetail');
    const all = (from: readonly JsonRecord[], field: string) => sum(from.map((bill) => bill[field]));
    const paid = (from: readonly JsonRecord[], ...types: number[]) => sum(from.flatMap((bill) => paidWith(bill, ...types)));
    const cash = sum([paid(bills, CASH), -paid(refunds, CASH)]);
    const netOf = (...types: number[]) => sum([paid(bills, ...types), -paid(refunds, ...types)]);
    expect(shift).toMatchObject({
      shiftExist: true,
      uuid: shiftUUID,
      cashOnStart: 500,
      totalGrossSale: all(bills, 'grossPrice'),
      totalDiscount: all(bills, 'totalDiscount'),
      totalTax: all(bills, 'totalTax'),
      totalNetSale: all(bills, 'netPrice'),
      totalRefund: all(refunds, 'netPrice'),
      totalTendered: netOf(CREDIT, CASH, CARD, BANK),
      totalCashPayment: paid(bills, CASH),
      totalCashRefund: paid(refunds, CASH),
      totalCash: cash,
      totalCard: netOf(CREDIT, CARD, BANK),
      totalCustomerCashIn: 80.5,
      totalCashIn: 180.5,
      totalCashOut: 35.25,
      totalExpectedCashAmount: sum([500, cash, 180.5, -35.25]),
    });
    const { paymentTypeSummary, item } = shift as JsonRecord;
    const summary = [CREDIT, CASH, CARD, BANK].map((type) => [type, paid(bills, type), paid(refunds, type), netOf(type)]);
    expect(recordsOf(paymentTypeSummary).map((type) => Object.values(type).filter((value) => value !== ''))).toEqual(summary);
    expect(item).toHaveLength(drawer.length);

    await ask('PUT', '/v3/Shift/Close', { uuid: shiftUUID, cashOnEnd: 600, closedDate: now(), updatedDate: now(), reason: null });
    expect(await ask('GET', '/v3/Shift/GetActiveDetail')).toMatchObject({ code: -1, message: 'Shift does not exist' });

    const ofShift = rows.filter(({ row }) => /Order C|Refund|Cash/.test(row)).map(({ uuid }) => uuid);
    rows.push({ row: 'Shift Create', uuid: shiftUUID, deps: [] });
    rows.push({ row: 'Customer Create', uuid: customerUUID, deps: [] });
    rows.push({ row: 'Shift Close', uuid: shiftUUID, deps: [shiftUUID, ...ofShift] });
    const queued = shop.repositories.outbox.listOpen({ businessId: BUSINESS });
    expect(
      queued
        .map(({ entityType, op, entityUuid, dependsOnUuids }) => `${entityType} ${op} ${entityUuid} ${dependsOnUuids}`)
        .sort(),
    ).toEqual(rows.map(({ row, uuid, deps }) => `${row} ${uuid} ${deps.filter(Boolean).sort().join()}`).sort());

    const before = everything();
    for (const [method, url, data, answer] of [...accepted]) {
      const again = await ask(method, url, data);
      if (!url.includes('OnlineOrder')) expect(again).toEqual(answer);
    }
    expect(everything()).toEqual(before);
  },
);

function paidWith(bill: JsonRecord, ...types: number[]): unknown[] {
  return recordsOf(bill.listOrderPayments)
    .filter(({ paymentTypeId }) => types.includes(Number(paymentTypeId)))
    .map(({ paymentTotal }) => paymentTotal);
}
