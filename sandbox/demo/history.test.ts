import { describe, expect, it } from 'vitest';
import { roundMoney } from '../../src/rules/rounding.ts';
import { STATUS_REFUND, STATUS_SALE } from '../../src/rules/shop/billing/billBody.ts';
import { numberOf, recordsOf } from '../../src/rules/values.ts';
import { dayFormatter } from '../businessDay.ts';
import { shiftRow } from '../rows/shiftRow.ts';
import { type Cloud, createCloud, fillCloud } from '../state/cloud.ts';
import { type Bill, type Stored, Way } from '../state/records.ts';
import type { Item } from '../state/table.ts';
import { NEXT_INVOICE, pendingOf } from '../trade/bills.ts';
import { balanceOf } from '../trade/customers.ts';
import { sum, textOf } from '../values.ts';
import { demoShop } from './demoShop.ts';
import { groceryCatalog } from './groceryCatalog.ts';
import { pastUntil } from './past.ts';
import { GROCERY_ID, KIOSK_ID } from './people.ts';

const DAY_MS = 86_400_000;
const NIGHT = Date.parse('2026-12-30T22:30:00+05:30');
const FIRST_MORNING = Date.parse('2026-06-29T00:00:00+05:30');

function shopAt(now: number): Cloud {
  const cloud = createCloud(() => now);
  fillCloud(cloud, demoShop(1, now));
  pastUntil(cloud, now).finish();
  return cloud;
}

const shop = shopAt(NIGHT);
const { bill: bills, ledger, shift: shifts, product: products, customer: customers, stockMove: stockMoves } = shop.tables;
const inDays = bills.all(GROCERY_ID).filter(({ fields }) => fields.orderedAt >= FIRST_MORNING);
const netOf = ({ fields }: Item<Bill>) => numberOf(fields.body.netPrice);
const invoiceOf = ({ fields }: Item<Bill>) => Number(/\d+$/.exec(fields.invoiceNo ?? '')?.[0] ?? 0);

it('the demo shop has the same history a day later, and one more day of it', () => {
  const tomorrow = shopAt(NIGHT + DAY_MS);
  const isNew = ({ createdAt }: { readonly createdAt: number }) => createdAt > NIGHT;
  // Sales that were refunded or paid on the new day have changed, so they are not compared.
  const touched = new Set([
    ...tomorrow.tables.bill.all(GROCERY_ID).flatMap((bill) => (isNew(bill) ? (bill.fields.refundOf ?? []) : [])),
    ...tomorrow.tables.ledger
      .all(GROCERY_ID)
      .flatMap((entry) => (isNew(entry) ? entry.fields.settlements.map(({ billId }) => billId) : [])),
  ]);
  const counts: Record<string, number> = {};
  for (const kind of ['bill', 'ledger', 'shift', 'cash', 'stockMove', 'onlineOrder'] as const) {
    for (const businessId of [GROCERY_ID, KIOSK_ID]) {
      for (const old of shop.tables[kind].all(businessId)) {
        if (old.createdAt < FIRST_MORNING + DAY_MS || (kind === 'bill' && touched.has(old.id))) continue;
        // Open orders of the online store are created anew at each start.
        if ('statusId' in old.fields && old.fields.statusId < 50) continue;
        const again = tomorrow.tables[kind].byUuid(businessId, old.uuid);
        const isStillOpen = 'closedAt' in old.fields && old.fields.closedAt === null;
        expect(again).toEqual(isStillOpen ? expect.objectContaining({ id: old.id }) : old);
        counts[kind] = (counts[kind] ?? 0) + 1;
      }
    }
  }
  expect(counts.bill).toBeGreaterThan(2900);
  expect(Object.keys(counts)).toHaveLength(6);
  expect(tomorrow.tables.bill.all(GROCERY_ID).filter(isNew).length).toBeGreaterThan(10);
});

it.each(['2026-12-31T03:00:00+05:30', '2026-12-31T07:31:00+05:30', '2026-12-31T18:20:00+05:30'])(
  'only Ravi’s shift is open, and no bill is from the future, at %s',
  (time) => {
    const now = Date.parse(time);
    const { shift, bill, product } = shopAt(now).tables;
    const open = shift.all(GROCERY_ID).filter(({ fields }) => fields.closedAt === null);
    expect(open.map(({ fields }) => fields.userId)).toEqual([2]);
    expect(Math.max(...bill.all(GROCERY_ID).map(({ fields }) => fields.orderedAt))).toBeLessThanOrEqual(now);
    const stocks = (items: readonly Stored<'product'>[]) => items.map(({ fields }) => fields.stockInHand);
    expect(stocks(product.all(GROCERY_ID))).toEqual(stocks([...groceryCatalog().product.items]));
  },
);

describe('the demo history adds up', () => {
  it('in the stock of each product', () => {
    for (const product of products.all(GROCERY_ID)) {
      const moved = stockMoves
        .where(GROCERY_ID, 'productId', product.id)
        .map(({ fields }) => (fields.type === Way.In ? 1 : -1) * fields.quantity);
      const sold = bills.all(GROCERY_ID).flatMap(({ fields }) =>
        recordsOf(fields.body.listOrderItems)
          .filter((line) => line.productUUID === product.uuid)
          .map((line) => (fields.status === STATUS_REFUND ? 1 : -1) * numberOf(line.quantity)),
      );
      if (product.fields.trackStock) {
        expect([product.fields.title, roundMoney(sum([...moved, ...sold]), 3)]).toEqual([
          product.fields.title,
          product.fields.stockInHand,
        ]);
      }
    }
  });

  it('in what each customer owes', () => {
    for (const { id, fields } of customers.all(GROCERY_ID)) {
      const pending = sum(bills.where(GROCERY_ID, 'customerId', id).map((bill) => pendingOf(bill.fields)));
      const byHand = ledger.where(GROCERY_ID, 'customerId', id).filter((entry) => entry.fields.billId === null);
      const free = sum(
        byHand.map(({ fields: { type, amount, settlements } }) =>
          type === Way.In ? amount - sum(settlements.map((settled) => settled.amount)) : -amount,
        ),
      );
      expect([fields.displayName, balanceOf(shop, GROCERY_ID, id)]).toEqual([fields.displayName, roundMoney(free - pending, 3)]);
    }
  });

  it('in the drawers and shifts', () => {
    const rows = shifts.all(GROCERY_ID).map((shift) => shiftRow(shop, shift, dayFormatter('Asia/Kolkata')));
    for (const row of rows) {
      const [start, paid, into, refunded, out] = [
        row.cashOnStart,
        row.totalCashPayment,
        row.totalCashIn,
        row.totalCashRefund,
        row.totalCashOut,
      ].map((amount) => numberOf(amount));
      expect(row.totalExpectedCashAmount).toBe(roundMoney(start! + paid! + into! - refunded! - out!, 2));
    }
    expect([...new Set(rows.map((row) => row.difference))].sort()).toEqual([-10, -50.5, 0, 20, null]);
    const withoutShift = sum(inDays.filter(({ fields }) => fields.status === STATUS_SALE && fields.shiftId === null).map(netOf));
    const sales = sum(inDays.filter(({ fields }) => fields.status === STATUS_SALE).map(netOf));
    expect(roundMoney(sum(rows.map((row) => numberOf(row.totalNetSale))) + withoutShift, 2)).toBe(roundMoney(sales, 2));
  });

  it('in its numbers: invoice numbers have no gap and no double, and every id is unique', () => {
    const first = Math.min(...inDays.map(invoiceOf).filter((number) => number > 0));
    const given = bills
      .all(GROCERY_ID)
      .map(invoiceOf)
      .filter((number) => number >= first)
      .sort((a, b) => a - b);
    const next = Number(shop.businesses.get(GROCERY_ID)?.settings[NEXT_INVOICE]);
    expect(given).toEqual(Array.from({ length: next - first }, (_, index) => first + index));
    for (const table of [bills, ledger, shifts, stockMoves]) {
      const ids = [GROCERY_ID, KIOSK_ID].flatMap((businessId) => table.all(businessId).map(({ id }) => id));
      expect(new Set(ids).size).toBe(ids.length);
      expect(Math.max(...ids)).toBeLessThan(10_000_000);
    }
  });
});

it('the demo history has every kind of bill that screens must show', () => {
  const paidWith =
    (id: number) =>
    ({ fields }: Item<Bill>) =>
      recordsOf(fields.body.listOrderPayments).some((payment) => payment.paymentTypeId === id);
  const refundsOf = (sale: Item<Bill>) => bills.where(GROCERY_ID, 'refundOf', sale.id);
  const left = ({ fields }: Item<Bill>) =>
    sum(
      recordsOf(fields.body.listOrderItems).map(
        (line) => numberOf(line.quantity) - (fields.refundedQuantities[textOf(line.uuid)] ?? 0),
      ),
    );
  const midnight = Date.parse('2026-12-30T00:00:00+05:30');
  const kinds: Record<string, (bill: Item<Bill>) => boolean> = {
    credit: ({ fields }) => fields.paymentStatus === 10,
    'part credit': ({ fields }) => fields.paymentStatus === 12,
    cash: paidWith(2),
    card: paidWith(4),
    upi: paidWith(5),
    points: paidWith(100),
    split: ({ fields }) => recordsOf(fields.body.listOrderPayments).length > 1,
    change: ({ fields }) => recordsOf(fields.body.listOrderPayments).some((payment) => numberOf(payment.paymentChange) > 0),
    'bill discount': ({ fields }) => numberOf(fields.body.discountExtra) > 0,
    'line discount': ({ fields }) => numberOf(fields.body.discountProduct) > 0,
    'rounded up': ({ fields }) => numberOf(fields.body.roundOff) > 0,
    'rounded down': ({ fields }) => numberOf(fields.body.roundOff) < 0,
    'extra charge': ({ fields }) => numberOf(fields.body.totalOtherCharges) > 0,
    online: ({ fields }) => fields.onlineOrderId !== null,
    web: ({ fields }) => fields.body.channelType === 101,
    'refunded in part': (bill) => refundsOf(bill).length > 0 && left(bill) > 0,
    'refunded whole': (bill) => refundsOf(bill).length > 0 && left(bill) === 0,
    'refunded twice': (bill) => refundsOf(bill).length > 1,
    'refunded today, from yesterday': (bill) =>
      bill.fields.orderedAt < midnight && refundsOf(bill).some(({ fields }) => fields.orderedAt >= midnight),
  };
  expect(Object.keys(kinds).filter((kind) => !inDays.some(kinds[kind]!))).toEqual([]);
  expect(inDays.filter(({ fields }) => fields.status === STATUS_SALE).length / 185).toBeCloseTo(16, 0);
});
