// Regular customers, known by name, who come at fixed intervals and buy much the same each time. Some buy on credit and pay
// later; the others pay with loyalty points once they have enough.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { PAYMENT_TYPE_ID_CREDIT, PAYMENT_TYPE_ID_LOYALTY } from '../../../src/rules/shop/billing/billBody.ts';
import type { JsonRecord } from '../../../src/rules/values.ts';
import { pointsFor, pointsOf } from '../../trade/bills.ts';
import type { Paid } from '../billBody.ts';
import { billBody, type Day, firstDayOf, netOf, OPENED, type OpenShop, type PlannedSale } from './plan.ts';

const [CASH, CARD, UPI] = [2, 4, 5];
const Ledger = Object.freeze({ Cash: 3, Upi: 4, Bank: 6 });

export interface Regular {
  readonly customer: string;
  readonly every: number;
  /** The day of the visit within each interval, counted from 0. */
  readonly on: number;
  readonly minute: number;
  readonly basket: readonly (readonly [product: string, quantity: number])[];
  readonly paid: readonly Paid[];
  /** A bill on credit is paid after so many days; with `returnsEachSecond`, every second one is refunded the next day. */
  readonly settled?: { readonly afterDays: number; readonly ledgerType: number; readonly returnsEachSecond?: boolean };
}

const namedCustomer = (
  customer: string,
  [every, on, minute]: readonly [number, number, number],
  basket: string,
  paymentTypeId: number,
  settled?: Regular['settled'],
): Regular => ({
  customer,
  every,
  on,
  minute,
  basket: basket.split(' ').map((entry) => {
    const [product = '', quantity = '1'] = entry.split(':');
    return [product, Number(quantity)];
  }),
  paid: [{ paymentTypeId }],
  ...(settled ? { settled } : {}),
});

export const REGULARS: readonly Regular[] = [
  // Comes every six days and pays after eighteen, so three bills are always open.
  namedCustomer(
    'tiffinRoom',
    [6, 2, 485],
    'onion:6.4 potato:4.85 sunflowerOil:3 toorDal:4 sonaMasoori:2',
    PAYMENT_TYPE_ID_CREDIT,
    {
      afterDays: 18,
      ledgerType: Ledger.Upi,
    },
  ),
  {
    ...namedCustomer('lakshmi', [14, 5, 1040], 'atta gheeTin milk:6 biscuits:2', PAYMENT_TYPE_ID_CREDIT, {
      afterDays: 14,
      ledgerType: Ledger.Cash,
    }),
    paid: [{ paymentTypeId: CASH, share: 0.5 }, { paymentTypeId: PAYMENT_TYPE_ID_CREDIT }],
  },
  // Orders for its courses, and returns everything when a course is cancelled.
  namedCustomer('company', [15, 4, 620], 'coconut:8 banana:2 bananaChips:3', PAYMENT_TYPE_ID_CREDIT, {
    afterDays: 9,
    ledgerType: Ledger.Bank,
    returnsEachSecond: true,
  }),
  namedCustomer('priya', [3, 1, 1105], 'milk:4 curd:2 tomato:1.2 onion:1.5 apple:0.8 sunflowerOil', UPI),
  namedCustomer('arjun', [4, 2, 1130], 'basmati:2 paneer chips:3 chocolate detergent', CARD),
  namedCustomer('fatima', [5, 3, 540], 'onion:2 potato:2.2 toorDal sugar:2 sunflowerOil', CASH),
  namedCustomer('geetha', [7, 1, 640], 'tomato:0.9 carrot:0.6 okra:0.5 curd', CASH),
  namedCustomer('ramesh', [9, 4, 1150], 'atta sugar bathSoap:2', CASH),
  namedCustomer('sneha', [10, 3, 1075], 'apple:1.4 banana chocolate', UPI),
  namedCustomer('thomas', [7, 5, 575], 'masalaDosa filterCoffee', CASH),
  namedCustomer('meera', [9, 2, 655], 'moongDal jaggery milk:2', UPI),
  namedCustomer('imran', [11, 6, 505], 'idli:2 filterCoffee:2', UPI),
  namedCustomer('suresh', [13, 8, 1180], 'peanutsSalted:2 buttermilk:4', CASH),
  namedCustomer('latha', [8, 7, 600], 'tomato:1.1 potato:1.4 carrot:0.7', CASH),
  namedCustomer('birthday', [12, 9, 1010], 'cappuccino plumCake:2', CARD),
  namedCustomer('noMessages', [6, 5, 495], 'masalaChai:2 samosa:2', CASH),
  namedCustomer('noMobile', [2, 1, 490], 'filterCoffee', CASH),
  namedCustomer('fromAbroad', [21, 13, 780], 'coldCoffee sandwich', CARD),
  namedCustomer('nearLimit', [16, 3, 1090], 'milk:2 toothpaste', CASH),
  namedCustomer('noLimit', [12, 4, 720], 'chips:2 biscuits', CASH),
  namedCustomer('dueToday', [18, 11, 1125], 'curd:2 butter', CASH),
  namedCustomer('overdue', [25, 6, 690], 'salt turmeric', CASH),
  namedCustomer('advance', [14, 12, 1060], 'basmati banana:2', UPI),
];

const VARIATIONS = 7;
const WEIGHED = new Set(['tomato', 'onion', 'potato', 'carrot', 'okra', 'apple']);

export const comesOn = ({ every, on }: Regular, day: Day) => day % every === on;
const visitOf = ({ every }: Regular, day: Day) => Math.floor(day / every);

export function isReturned(regular: Regular, visitDay: Day): boolean {
  return regular.settled?.returnsEachSecond === true && visitOf(regular, visitDay) % 2 === 0;
}

/** Each basket differs from the one before; after some visits they repeat. */
export function visitOn(regular: Regular, day: Day, more: Pick<PlannedSale, 'userId' | 'shift'>): PlannedSale {
  const visit = visitOf(regular, day) % VARIATIONS;
  return {
    ...more,
    day,
    name: regular.customer,
    minute: regular.minute,
    customer: regular.customer,
    paid: regular.paid,
    lines: regular.basket.map(([product, quantity], index) => {
      const change = ((visit * 3 + index * 5) % VARIATIONS) - 3;
      if (WEIGHED.has(product)) return { product, quantity: roundMoney(quantity * (1 + change / 20), 3) };
      return { product, quantity: quantity > 2 ? quantity + (change % 2) : quantity };
    }),
  };
}

const POINTS_WORTH_IT = 60;
const MOST_SHARE = 0.5; // of a bill, as in the shop's settings

function pointsToUse(regular: Regular, points: number, net: number): number {
  if (regular.settled || points < POINTS_WORTH_IT) return 0;
  return Math.floor(Math.min(points, net * MOST_SHARE));
}

/** The bill of a visit, paid with points when there are enough. */
export function visitBody(shop: OpenShop, regular: Regular, sale: PlannedSale): JsonRecord {
  const body = billBody(shop, sale);
  const customer = shop.cloud.tables.customer.byUuid(shop.business.businessId, shop.known('customer', regular.customer));
  const points = customer ? pointsToUse(regular, pointsOf(shop.cloud, customer), netOf(body)) : 0;
  if (points === 0) return body;
  return billBody(shop, sale, [{ paymentTypeId: PAYMENT_TYPE_ID_LOYALTY, amount: points }, ...sale.paid]);
}

/** Gives each regular customer the points of the time before the first written day. */
export function gatherPoints(shop: OpenShop, now: number): void {
  const firstDay = firstDayOf(shop, now);
  for (const regular of REGULARS) {
    const customer = shop.cloud.tables.customer.byUuid(shop.business.businessId, shop.known('customer', regular.customer));
    if (!customer) continue;
    const openingPoints = pointsBefore(shop, regular, firstDay, customer.fields.openingPoints);
    customer.fields = { ...customer.fields, openingPoints };
  }
}

/** Calculated by the same rules, but only from the amounts of the bills. */
function pointsBefore(shop: OpenShop, regular: Regular, day: Day, opening: number): number {
  const nets = new Map<number, number>();
  const netOn = (visitDay: Day) => {
    const visit = visitOf(regular, visitDay) % VARIATIONS;
    const net = nets.get(visit) ?? netOf(billBody(shop, visitOn(regular, visitDay, { userId: 0 })));
    nets.set(visit, net);
    return net;
  };
  const lag = regular.settled?.afterDays ?? 0; // a bill on credit gives its points when it is paid
  let points = opening;
  for (let paidOn = OPENED; paidOn < day; paidOn += 1) {
    const visitDay = paidOn - lag;
    if (visitDay < OPENED || !comesOn(regular, visitDay) || isReturned(regular, visitDay)) continue;
    const net = netOn(visitDay);
    const used = pointsToUse(regular, points, net);
    points = roundMoney(points - used + pointsFor(shop.business, net - used), 2);
  }
  return points;
}
