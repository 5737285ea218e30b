// The orders of the online store, one a day: most are accepted, prepared and billed, a few are rejected or cancelled by the
// customer. In addition, five orders are always open when the sandbox starts.

import { MAPS_ADDRESS } from '../../../src/contracts/outsideHosts.ts';
import { numberOf, recordsOf } from '../../../src/rules/values.ts';
import type { TokenEndpoint } from '../../calls/endpoint.ts';
import { success } from '../../calls/replies.ts';
import type { Cloud } from '../../state/cloud.ts';
import { moveOrder, type NewOrder, OnlineStatus, placeOrder } from '../../trade/onlineOrders.ts';
import { idOf, textOf } from '../../values.ts';
import { DEMO_DEVICE } from '../shelf.ts';
import { chanceOf, choicesOf } from './chance.ts';
import { saleOf } from './deeds.ts';
import { inPlace } from './places.ts';
import { billBody, type Day, type Deed, MINUTE_MS, OPENED, type OpenShop, type PlannedLine, type PlannedSale } from './plan.ts';

const RAVI = 2;
const NUMBERS_A_DAY = 6;
const FIRST_OPEN_PLACE = 90; // higher than the place of any other event of a day
const MENU = choicesOf(
  'masalaDosa:5 idli:4 sandwich:4 vadaPav:4 samosa:4 filterCoffee:5 coldCoffee:3 mangoLassi:3 biscuits:1 chips:2',
);
const GUESTS = [
  { customerName: 'Priya Nair', phoneCc: '91', phoneLocal: '9000010015' },
  { customerName: 'Rohit', phoneCc: '91', phoneLocal: '9000020021' },
  { customerName: 'Ananya D.', phoneCc: '91', phoneLocal: '9000020022' },
  { customerName: 'Kabir', phoneCc: '971', phoneLocal: '500000023' },
];
const Kind = Object.freeze({ Pickup: 1, DineIn: 2, Delivery: 3 });

const orderNoOf = (day: Day, place: number) => (day - OPENED) * NUMBERS_A_DAY + place + 1;

/** The call by which a customer's phone places an order; no till uses it. */
const STORE_ORDER = 'POST online store';
export function storeOrderCall(cloud: Cloud): TokenEndpoint {
  return {
    method: 'POST',
    pattern: 'online store',
    run({ business: { businessId }, author, body }) {
      const order = placeOrder(cloud, businessId, textOf(body.uuid), orderOf(cloud, businessId, body), author);
      const statusId = idOf(body.statusId);
      if (statusId !== 0) moveOrder(cloud, order, author, { statusId, userId: null });
      return success();
    },
  };
}

function orderOf(cloud: Cloud, businessId: number, body: Readonly<Record<string, unknown>>): NewOrder {
  const guest = GUESTS[numberOf(body.guest) % GUESTS.length]!;
  const orderTypeId = idOf(body.orderTypeId);
  return {
    ...guest,
    orderNo: numberOf(body.orderNo),
    placedAt: numberOf(body.placedAt),
    orderTypeId,
    table: orderTypeId === Kind.DineIn ? '4' : '',
    lines: recordsOf(body.lines).flatMap(({ product, quantity }) => {
      const ordered = cloud.tables.product.byUuid(businessId, textOf(product));
      return ordered ? { productId: ordered.id, qty: numberOf(quantity), price: ordered.fields.sellingPrice } : [];
    }),
    note: textOf(body.note),
    addressLine: orderTypeId === Kind.Delivery ? '27, Temple Street' : '',
    landmark: orderTypeId === Kind.Delivery ? 'Behind the flower market' : '',
    mapsUrl: orderTypeId === Kind.Delivery ? `${MAPS_ADDRESS}search/?api=1&query=12.9716,77.5946` : '',
    isTest: false,
  };
}

interface DaysOrder {
  readonly placed: number;
  readonly lines: readonly PlannedLine[];
  readonly outcome: 'billed' | 'rejected' | 'cancelled';
}

export const isOnlineBilled = (day: Day) => ![0, 5].includes(day % 9);

export function onlineOrderOn(seed: number, day: Day): DaysOrder {
  const chance = chanceOf(`online/${seed}/${day}`);
  const first = { product: chance.pick(MENU), quantity: chance.between(1, 3) };
  const second = { product: chance.pick(MENU), quantity: 1 };
  return {
    placed: chance.between(10 * 60, 19 * 60),
    lines: first.product === second.product ? [first] : [first, second],
    outcome: isOnlineBilled(day) ? 'billed' : day % 9 === 0 ? 'rejected' : 'cancelled',
  };
}

function bodyOf(shop: OpenShop, day: Day, name: string, place: number, placedAt: number, lines: readonly PlannedLine[]) {
  return {
    uuid: shop.uuid(day, name),
    orderNo: orderNoOf(day, place),
    placedAt,
    guest: day + place,
    orderTypeId: 1 + ((day + place) % 3),
    lines: lines.map(({ product, quantity }) => ({ product: shop.known('product', product), quantity })),
  };
}

export function onlineDeeds(seed: number, day: Day, shift: PlannedSale['shift']): Deed[] {
  const { placed, lines, outcome } = onlineOrderOn(seed, day);
  const idIn = (shop: OpenShop) =>
    shop.cloud.tables.onlineOrder.byUuid(shop.business.businessId, shop.uuid(day, 'online'))?.id ?? 0;
  const step = (minutes: number, name: string, body = {}): Deed => ({
    minute: placed + minutes,
    userId: RAVI,
    call: `POST /v1/OnlineOrders/:id/${name}`,
    params: (shop) => ({ id: String(idIn(shop)) }),
    body: () => body,
  });
  const order: Deed = {
    minute: placed,
    userId: RAVI,
    call: STORE_ORDER,
    body: (shop) => ({
      ...bodyOf(shop, day, 'online', 0, shop.at(day, placed), lines),
      ...(outcome === 'cancelled' ? { statusId: OnlineStatus.CancelledByCustomer } : {}),
    }),
  };
  if (outcome === 'cancelled') return [order];
  if (outcome === 'rejected') return [order, step(4, 'reject', { reasonCode: 2, note: '' })];
  const sale: PlannedSale = {
    day,
    name: 'sale/online',
    minute: placed + 25,
    userId: RAVI,
    lines,
    paid: [{ paymentTypeId: 5 }],
    note: `Online #${orderNoOf(day, 0)}`,
    ...(shift ? { shift } : {}),
  };
  return [
    order,
    step(3, 'accept'),
    step(15, 'status', { status: 'Ready' }),
    saleOf(sale, { body: (shop) => billBody(shop, { ...sale, onlineOrderId: idIn(shop) }) }),
  ];
}

/** `minutes`: how long ago the order was placed. The oldest of the waiting ones has already expired. */
const UNDER_WAY = [
  { minutes: 40, isAccepted: true },
  { minutes: 25, isAccepted: true },
  { minutes: 45, isAccepted: false },
  { minutes: 12, isAccepted: false },
  { minutes: 3, isAccepted: false },
];

export function placeOpenOrders(shop: OpenShop, now: number): void {
  const { cloud, business } = shop;
  const today = shop.dayOf(now);
  for (const [index, { minutes, isAccepted }] of UNDER_WAY.entries()) {
    const placedAt = now - minutes * MINUTE_MS;
    const { lines } = onlineOrderOn(shop.seed, today + index);
    const body = bodyOf(shop, today, `online/${index + 1}`, index + 1, placedAt, lines);
    const author = { device: DEMO_DEVICE, at: placedAt };
    inPlace(shop, today, FIRST_OPEN_PLACE + index, () => {
      const order = placeOrder(cloud, business.businessId, body.uuid, orderOf(cloud, business.businessId, body), author);
      const accepted = { statusId: OnlineStatus.Accepted, userId: RAVI };
      if (isAccepted) moveOrder(cloud, order, { ...author, at: placedAt + 3 * MINUTE_MS }, accepted);
    });
  }
}
