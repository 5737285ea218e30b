import { expect, test } from 'vitest';
import { cartBody } from '../../../../test/support/cart.ts';
import type { JsonRecord } from '../../values.ts';
import { paymentLinesOf } from '../billing/billTotals.ts';
import { computeRefund, priorRefundTotals, type RefundBill, type RefundInput } from './refundComputation.ts';

const CREDIT = 1;
const CASH = 2;
const CARD = 3;

const paidWith = (amounts: Record<number, number>) =>
  Object.entries(amounts).map(([type, paymentTotal]) => ({ paymentTypeId: Number(type), paymentTotal }));

const sale = (lines: readonly JsonRecord[], bill: JsonRecord = {}): JsonRecord => ({
  status: 1,
  netPrice: lines.reduce((sum, line) => sum + Number(line.netPrice), 0),
  listOrderItems: lines.map((line, index) => ({ uuid: `line-${index}`, itemName: 'Rice', ...line })),
  listOrderPayments: paidWith({ [CASH]: 1000 }),
  ...bill,
});

const ask = (...quantities: readonly unknown[]) =>
  quantities.map((refundQuantity, index) => ({ orderItemUUID: `LINE-${index}`, refundQuantity }));

function refund(original: JsonRecord, items: unknown, input: Partial<RefundInput> = {}) {
  const result = computeRefund({ original, priorRefunds: [], items, decimals: 2, ...input });
  if (!result.refund) throw new Error(result.errors[0]);
  return result;
}

const paidBack = (bill: RefundBill) => bill.listOrderPayments.map(({ paymentTotal }) => paymentTotal);

test('two refunds together give back what was paid, each less its share of the bill discount', () => {
  const bill = sale([{ quantity: 3, netPrice: 100 }], {
    totalDiscount: 10,
    netPrice: 90,
    listOrderPayments: paidWith({ [CASH]: 90 }),
  });
  const first = refund(bill, ask(1));
  expect(first).toMatchObject({ isFinalRefund: false, refund: { discountExtra: 3.33, netPrice: 30, roundOff: 0 } });
  expect(first.refund.listOrderItems[0]).toMatchObject({ netPrice: 33.33, refundedOrderItemUUID: 'line-0' });
  const rest = refund(bill, ask(2), { priorRefunds: [first.refund] });
  expect(rest).toMatchObject({ isFinalRefund: true, refund: { discountExtra: 6.67, netPrice: 60 } });
  expect(paidBack(rest.refund)).toEqual([60]);
});

test('cash that was paid in two parts is given back in full once all goods are refunded', () => {
  const parts = [1, 2].map(() => ({ paymentTypeId: CASH, paymentAmountTendered: 52.5 }));
  const bill = sale(
    Array.from({ length: 3 }, () => ({ quantity: 1, netPrice: 35 })),
    { listOrderPayments: paymentLinesOf(parts, 2) },
  );
  const refunds: RefundBill[] = [];
  for (const at of [0, 1, 2]) {
    const items = [{ orderItemUUID: `line-${at}`, refundQuantity: 1 }];
    refunds.push(refund(bill, items, { priorRefunds: [...refunds] }).refund);
  }
  expect(refunds.map(paidBack)).toEqual([[35], [35], [35]]);
});

test('money that another till has already given back is not given back again', () => {
  const line = { quantity: 3, netPrice: 100, refundedQuantity: 1 };
  const bill = sale([line], { totalDiscount: 10, netPrice: 90, listOrderPayments: paidWith({ [CASH]: 90 }) });
  const rest = refund(bill, ask(2));
  expect(rest).toMatchObject({ isFinalRefund: true, refund: { netPrice: 60 } });
  expect(paidBack(rest.refund)).toEqual([60]);

  // The server counts our own refund too: one unit is gone, not two.
  const four = sale([{ quantity: 4, netPrice: 40 }]);
  const own = refund(four, ask(1)).refund;
  const pulled = sale([{ quantity: 4, netPrice: 40, refundedQuantity: 1 }]);
  expect(refund(pulled, ask(3), { priorRefunds: [own] })).toMatchObject({ isFinalRefund: true, refund: { netPrice: 30 } });
});

test('refunds of a rounded bill are round amounts, and the last one gives back exactly what is left', () => {
  const bill = sale([{ quantity: 2, netPrice: 99.6 }], {
    netPrice: 105,
    totalOtherCharges: 5,
    roundOff: 0.4,
    listOrderPayments: paidWith({ [CREDIT]: 40, [CASH]: 60 }),
  });
  const first = refund(bill, ask(1), { roundOffMode: '1' }).refund;
  expect(first).toMatchObject({ netPrice: 50, roundOff: 0.2, totalOtherCharges: 0 });
  expect(paidBack(first)).toEqual([20, 30]);
  // Rounding is switched off by now, but the bill was rounded.
  const rest = refund(bill, ask(1), { priorRefunds: [first] }).refund;
  expect(rest).toMatchObject({ netPrice: 50, roundOff: 0.2 });
  expect(paidBack(rest)).toEqual([20, 30]);
});

test.each([
  ['cash', CASH, [0, 50]],
  ['the card', CARD, [50, 0]],
])('a payment type that has already given back everything gives back nothing more: %s', (_, type, left) => {
  const bill = sale([{ quantity: 2, netPrice: 100 }], { listOrderPayments: paidWith({ [CASH]: 50, [CARD]: 50 }) });
  const byOneOnly = { ...refund(bill, ask(1)).refund, listOrderPayments: paidWith({ [type]: 50 }) };
  expect(paidBack(refund(bill, ask(1), { priorRefunds: [byOneOnly] }).refund)).toEqual(left);
});

test('a discount that does not divide evenly is still taken off exactly once', () => {
  const bill = sale([{ quantity: 6, netPrice: 60 }], {
    totalDiscount: 0.09,
    netPrice: 59.91,
    listOrderPayments: paidWith({ [CASH]: 59.91 }),
  });
  const refunds: RefundBill[] = [];
  for (let unit = 0; unit < 6; unit += 1) refunds.push(refund(bill, ask(1), { priorRefunds: refunds }).refund);
  const { netPrice, payments } = priorRefundTotals(refunds);
  expect([netPrice, payments.get(CASH)].map((sum) => sum?.toFixed(2))).toEqual(['59.91', '59.91']);
});

test('a free item that is refunded last gives back no extra cent', () => {
  const third = { quantity: 1, netPrice: 33.33 };
  const bill = sale([third, third, third, { quantity: 1, netPrice: 0 }], { totalDiscount: 10, netPrice: 89.99 });
  const refunds: RefundBill[] = [];
  for (const line of [0, 1, 2, 3]) {
    refunds.push(refund(bill, [{ orderItemUUID: `line-${line}`, refundQuantity: 1 }], { priorRefunds: refunds }).refund);
  }
  expect(refunds.map(({ netPrice }) => netPrice)).toEqual([30, 30, 29.99, 0]); // 3.33 off each leaves a cent of the discount
  expect(refunds.flatMap(paidBack)).toEqual([30, 30, 29.99, 0]);
});

test('round amounts that the server has already paid back are subtracted in full', () => {
  const bill = sale([{ quantity: 4, netPrice: 90, refundedQuantity: 3 }]); // three times 22.50, rounded to 23
  expect(refund(bill, ask(1), { roundOffMode: 1, refundedNetTotal: 69 }).refund).toMatchObject({ netPrice: 21, roundOff: -1.5 });
});

test.each([
  ['a tax on top and a percentage off', 1, { type: 'percentage', value: 7 }, 2],
  ['a tax in the price and a fixed amount off', 0, { type: 'fixed', value: 3.35 }, 2],
  ['three decimals', 1, { type: 'fixed', value: 1.125 }, 3],
])('a bill with %s is given back exactly when it is refunded unit by unit', (_, approachType, discount, decimals) => {
  const taxes = [
    { uuid: 'central', name: 'CGST', taxPercentage: 2.5, approachType },
    { uuid: 'state', name: 'SGST', taxPercentage: 2.5, approachType },
  ];
  const lines = [
    { sellingPrice: 9.99, quantity: 3, taxes },
    { sellingPrice: 4.35, quantity: 2, discountPercent: 15, taxes },
  ];
  const original = cartBody({ lines, discount, decimals });

  const refunds: RefundBill[] = [];
  for (const line of [0, 1, 0, 1, 0]) {
    const items = [{ orderItemUuid: original.listOrderItems[line]!.uuid, refundQuantity: 1 }];
    refunds.push(refund(original, items, { priorRefunds: refunds, decimals }).refund);
  }
  const total = priorRefundTotals(refunds);
  expect(total.netPrice).toBeCloseTo(original.netPrice, 9);
  expect(total.payments.get(CASH)).toBeCloseTo(original.netPrice, 9);
  expect(total.extraDiscount).toBeCloseTo(original.discountExtra, 9); // in the lines already, so not taken off again
  const again = [{ orderItemUUID: original.listOrderItems[0]!.uuid, refundQuantity: 1 }];
  expect(() => refund(original, again, { priorRefunds: refunds })).toThrow('has already been fully refunded');
});

const weighed = { isWeight: () => true };
test.each<[string, JsonRecord, unknown, Partial<RefundInput>, string]>([
  ['a refund', { status: 2 }, ask(1), {}, 'Only completed orders can be refunded'],
  ['a bill on hold', { status: 0 }, ask(1), {}, 'Only completed orders can be refunded'],
  ['a refund told by its sale', { refundedOrderId: 7 }, ask(1), {}, 'Only completed orders can be refunded'],
  ['no list', {}, 'all', {}, 'Select at least one item to refund'],
  ['no record', {}, [null], {}, 'Refund quantity must be greater than zero'],
  ['an unknown line', {}, [{ orderItemUUID: 'x', refundQuantity: 1 }], {}, 'Order item not found: x'],
  ['no line', {}, [{ refundQuantity: 1 }], {}, 'Order item not found: '],
  ['nothing', {}, ask(0), {}, "Refund quantity must be greater than zero for 'Rice'"],
  ['no number', {}, ask('NaN'), {}, "Refund quantity must be greater than zero for 'Rice'"],
  ['less than nothing', {}, ask(-1), {}, "Refund quantity must be greater than zero for 'Rice'"],
  ['half a piece', {}, ask(1.5), {}, "Refund quantity must be a whole number for 'Rice'"],
  ['part of a weight', {}, ask(1), weighed, "Weight-based item 'Rice' must be fully refunded (available: 3)"],
  ['too much', {}, ask(4), {}, "Refund quantity (4) exceeds available quantity (3) for 'Rice'"],
  ['too much in two lines', {}, [...ask(2), ...ask(2)], {}, "Refund quantity (2) exceeds available quantity (1) for 'Rice'"],
])('a refund is refused: %s', (_, bill, items, input, words) => {
  const original = sale([{ quantity: 3, netPrice: 30 }], bill);
  expect(computeRefund({ original, priorRefunds: [], items, decimals: 2, ...input })).toEqual({ errors: [words] });
});

test('a weighed item can be refunded whole', () => {
  const bill = sale([{ quantity: 1.25, netPrice: 12.35 }]);
  expect(refund(bill, ask(1.25), weighed)).toMatchObject({ isFinalRefund: true, refund: { netPrice: 12.35 } });
});
