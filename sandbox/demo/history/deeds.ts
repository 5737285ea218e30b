// The calls that tills send during a shop's day: shifts, sales, refunds, customers' payments, cash movements and stock.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { numberOf, utcStamp } from '../../../src/rules/values.ts';
import { Way } from '../../state/records.ts';
import { pendingOf } from '../../trade/bills.ts';
import { shiftFigures } from '../../trade/shiftFigures.ts';
import { billBody, type Day, type Deed, dayText, type OpenShop, type PlannedLine, type PlannedSale } from './plan.ts';

const DESKTOP = 102;

/** The minute of the day. */
export const clock = (hour: number, minute = 0) => hour * 60 + minute;

const stamp = (shop: OpenShop, day: Day, minute: number) => utcStamp(shop.at(day, minute));

/** Differences between the counted and the expected cash. */
const DIFFERENCES = [0, 0, 0, -10, 0, 20, 0, -50.5, 0];

export interface PlannedShift {
  readonly day: Day;
  readonly name: string;
  readonly userId: number;
  readonly opensAt: number;
  readonly cashOnStart: number;
}

export function openingOf({ day, name, userId, opensAt, cashOnStart }: PlannedShift, minute = opensAt): Deed {
  return {
    minute,
    userId,
    call: 'POST /v3/Shift/Create',
    body: (shop) => ({ uuid: shop.uuid(day, name), cashOnStart, openedDate: stamp(shop, day, opensAt) }),
  };
}

export function closingOf({ day, name, userId }: PlannedShift, closesOn: Day, closesAt: number, minute = closesAt): Deed {
  return {
    minute,
    userId,
    call: 'PUT /v3/Shift/Close',
    body(shop) {
      const shift = shop.cloud.tables.shift.byUuid(shop.business.businessId, shop.uuid(day, name));
      if (!shift) return null;
      const difference = DIFFERENCES[(day + userId) % DIFFERENCES.length] ?? 0;
      const expected = numberOf(shiftFigures(shop.cloud, shift).totalExpectedCashAmount);
      return {
        uuid: shift.uuid,
        cashOnEnd: roundMoney(expected + difference, 2),
        closedDate: stamp(shop, closesOn, closesAt),
        reason: difference === 0 ? '' : difference < 0 ? 'Gave too much change' : 'Found under the tray',
      };
    },
  };
}

export function saleOf(sale: PlannedSale, more: Partial<Deed> = {}): Deed {
  return {
    minute: sale.minute,
    userId: sale.userId,
    call: 'POST /v3/Sales/Order/Create',
    body: (shop) => billBody(shop, sale),
    makesInvoice: true,
    ...more,
  };
}

export interface PlannedReturn {
  readonly sale: PlannedSale;
  readonly reason: string;
  readonly items: readonly (readonly [line: number, quantity: number])[];
  /** The day of the next refund of the same sale, if there is one. */
  readonly until?: Day;
}

export const allLinesOf = ({ lines }: PlannedSale) => lines.map(({ quantity }, line) => [line, quantity] as const);

export function refundOf(
  { sale, reason, items, until }: PlannedReturn,
  day: Day,
  minute: number,
  at: Pick<Deed, 'userId'> & { readonly shift: string },
): Deed {
  return {
    minute,
    userId: at.userId,
    call: 'POST /v3/Sales/Order/Refund',
    ...(until === undefined ? {} : { until }),
    makesInvoice: sale.customer !== undefined, // a sale on credit: the refund settles its debt
    body: (shop) => ({
      uuid: shop.uuid(day, `refund/${sale.day}/${sale.name}`),
      originalOrderUUID: shop.uuid(sale.day, sale.name),
      reason,
      items: items.map(([line, refundQuantity]) => ({
        orderItemUUID: shop.uuid(sale.day, `${sale.name}/${line}`),
        refundQuantity,
      })),
      shiftID: null,
      shiftUUID: shop.uuid(day, at.shift),
      updatedDate: stamp(shop, day, minute),
      channelType: DESKTOP,
    }),
  };
}

/** The payment by which a customer settles one bill. */
export function paymentOf(customer: string, visitDay: Day, ledgerType: number, day: Day, minute: number, userId: number): Deed {
  return {
    minute,
    userId,
    call: 'POST /v3/Ledger/Create',
    makesInvoice: true,
    body(shop) {
      const bill = shop.cloud.tables.bill.byUuid(shop.business.businessId, shop.uuid(visitDay, customer));
      if (!bill) return null;
      const amount = pendingOf(bill.fields);
      return {
        uuid: shop.uuid(day, `payment/${customer}`),
        customerUUId: shop.known('customer', customer),
        type: Way.In,
        amount,
        paymentTypeId: ledgerType,
        comment: `Payment for #${bill.fields.receiptNumber}`,
        paymentDate: dayText(day),
        settlements: [{ orderUUId: bill.uuid, amount }],
        updatedDate: stamp(shop, day, minute),
      };
    },
  };
}

export interface PlannedCash {
  readonly minute: number;
  readonly type: number;
  readonly amount: number;
  readonly categoryId: number;
  readonly comment: string;
  /** 2 = paid online, which doesn't change the drawer. */
  readonly paymentTypeId?: number;
}

export function cashOf({ minute, ...move }: PlannedCash, day: Day, at: Pick<Deed, 'userId'> & { readonly shift: string }): Deed {
  return {
    minute,
    userId: at.userId,
    call: 'POST /v3/Expense/Create',
    body: (shop) => ({
      paymentTypeId: 1,
      ...move,
      uuid: shop.uuid(day, `cash/${move.categoryId}`),
      shiftUUID: shop.uuid(day, at.shift),
      paymentDate: dayText(day),
      updatedDate: stamp(shop, day, minute),
    }),
  };
}

export function stockOf({ product, quantity }: PlannedLine, type: number, reason: string, day: Day, minute: number): Deed {
  return {
    minute,
    userId: 1,
    call: 'POST /v3/Product/AddStockInStockOut',
    body: (shop) => ({
      uuid: shop.uuid(day, `stock/${reason}/${product}`),
      productUUId: shop.known('product', product),
      type,
      quantity,
      reason,
      movementDate: stamp(shop, day, minute),
      updatedDate: stamp(shop, day, minute),
    }),
  };
}

/** Keeps the plan of each day, because other days read it again. */
export function remembered<T>(make: (day: Day) => T): (day: Day) => T {
  const made = new Map<Day, T>();
  return (day) => {
    const known = made.get(day) ?? make(day);
    made.set(day, known);
    return known;
  };
}

const DAYS_A_WEEK = 7;

/** Each product is delivered on its own day of the week, in the quantity that the coming week will sell. */
export function deliveriesOf(productKeys: readonly string[], goneOn: (day: Day) => ReadonlyMap<string, number>, minute: number) {
  return (day: Day): Deed[] =>
    productKeys
      .filter((_, index) => index % DAYS_A_WEEK === day % DAYS_A_WEEK)
      .flatMap((product) => {
        let quantity = 0;
        for (let ahead = 0; ahead < DAYS_A_WEEK; ahead += 1) quantity += goneOn(day + ahead).get(product) ?? 0;
        const line = { product, quantity: roundMoney(quantity, 3) };
        return line.quantity > 0 ? [stockOf(line, Way.In, 'Delivery', day, minute)] : [];
      });
}

export function totalsOf(lines: Iterable<PlannedLine>): ReadonlyMap<string, number> {
  const totals = new Map<string, number>();
  for (const { product, quantity } of lines) totals.set(product, (totals.get(product) ?? 0) + quantity);
  return totals;
}
