// An order of the online store, as every screen knows it. A row of the list, the order's own page, its cart and a refusal each tell some of it,
// and versions of the server spell it differently: this is the one place that knows how.
// Amounts, and the time when it was placed, are texts: the server writes them in the shop's own form. `serverNow` is epoch ms on its clock: that of
// a till may be minutes off.

import { roundQuantity } from '../../rounding.ts';
import { isRecord, type JsonRecord, numberOf, recordsOf, text, utcMsOf } from '../../values.ts';
import { type Delivery, readDelivery } from './delivery.ts';
import { hasStatus, OnlineOrderStatus, type OnlineOrderTab, onlineOrderStatusOf } from './orderStatus.ts';

export type OrderType = 'pickup' | 'dineIn' | 'delivery';

/** Who makes the bill of an order just now. */
export interface BillHolder {
  /** Empty when nobody says. */
  readonly name: string;
  /** "web", "app" or another; null when nobody says. */
  readonly device: string | null;
  readonly isSameUser: boolean;
  /** For how long. */
  readonly minutes: number;
}

export interface OnlineOrder {
  readonly id: number;
  /** By which people call it. */
  readonly orderNo: number | null;
  readonly status: OnlineOrderStatus;
  readonly orderType: OrderType;
  readonly table: string | null;
  readonly customerName: string | null;
  readonly phone: string | null;
  readonly delivery: Delivery | null;
  readonly note: string | null;
  readonly itemCount: number;
  readonly itemsTotalDisplay: string | null;
  readonly placedAtLocal: string | null;
  /** Until when it can be accepted: epoch ms on the server's clock; null without an end. */
  readonly expiresAt: number | null;
  readonly billingBy: BillHolder | null;
  readonly reasonCode: number | null;
  readonly reasonNote: string | null;
  readonly receiptNumber: string | null;
  /** The goods may leave the shop without money. */
  readonly notBilled: boolean;
  /** It is open, and there is no bill of it. */
  readonly canBeBilled: boolean;
}

export interface OnlineOrderItem {
  readonly title: string;
  readonly quantity: number;
  /** In small letters; empty for pieces. */
  readonly unit: string;
  readonly amountDisplay: string;
  /** What it costs by now; null when that is the same. */
  readonly newPriceDisplay: string | null;
  readonly isAvailable: boolean;
}

export interface OnlineOrderEvent {
  /** Null when it was no step of the order; `kind` says what else. */
  readonly status: OnlineOrderStatus | null;
  readonly kind: string | null;
  readonly reasonCode: number | null;
  readonly reasonText: string | null;
  readonly note: string | null;
  readonly userName: string | null;
  readonly deviceName: string | null;
  readonly atLocal: string | null;
}

/** With all that its own page tells. */
export interface OnlineOrderDetail extends OnlineOrder {
  readonly items: readonly OnlineOrderItem[];
  readonly events: readonly OnlineOrderEvent[];
  /** Null for an order without tax. */
  readonly tax: { readonly label: string | null; readonly amountDisplay: string; readonly subtotalDisplay: string } | null;
}

export interface OnlineOrderList {
  readonly orders: readonly OnlineOrder[];
  /** Null where the server has counted nothing. */
  readonly counts: Readonly<Record<OnlineOrderTab, number | null>>;
  readonly paused: boolean | null;
  readonly pausedUntilUtc: string | null;
  /** Many orders come from one place. */
  readonly sourceAlert: boolean;
}

/** Who has ordered, as far as the server can tell. */
export interface OrderedBy {
  readonly name: string;
  /** Digits alone, without zeros before them. */
  readonly phoneLocal: string;
  readonly phoneCc: string;
  /** Of the shop's own customer whom the server takes him for. */
  readonly customerId: number | null;
  /** Of one who may be he. */
  readonly suggestedId: number | null;
}

/** What goes onto the bill. */
export interface OrderToBill {
  readonly lines: readonly OrderLine[];
  readonly note: string;
  readonly delivery: Delivery | null;
  readonly orderedBy: OrderedBy;
  /** Somebody else was quicker. */
  readonly billingBy: BillHolder | null;
}

export interface OrderLine {
  readonly productId: number;
  readonly quantity: number;
}

/** What the server tells with a refusal. */
export interface OrderRefusal {
  /** Null when it doesn't say. */
  readonly status: OnlineOrderStatus | null;
  readonly orderNo: number | null;
  readonly handledBy: string | null;
  readonly billingBy: BillHolder | null;
}

const { ACCEPTED, PREPARING, READY } = OnlineOrderStatus;
const OPEN: readonly OnlineOrderStatus[] = [ACCEPTED, PREPARING, READY];
const MINUTE_MS = 60_000;

const idOf = (value: unknown) => numberOf(value) || null;
const digitsOf = (value: unknown) => String(value ?? '').replace(/\D/g, '');
const flagOf = (value: unknown) => (typeof value === 'boolean' ? value : null);
const finiteOf = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null);

function orderTypeOf({ orderTypeId, orderType }: JsonRecord): OrderType {
  const type = String(orderTypeId ?? orderType ?? '')
    .replace(/[\s_-]/g, '')
    .toLowerCase();
  if (type === '3' || type === 'delivery') return 'delivery';
  return type === '2' || type.startsWith('dine') ? 'dineIn' : 'pickup';
}

/** `told`: minutes that the server has counted itself. */
function readBillHolder(billingBy: unknown, serverNow: number, told?: unknown): BillHolder | null {
  if (!isRecord(billingBy) && text(billingBy) === null) return null;
  const holder = isRecord(billingBy) ? billingBy : { name: billingBy };
  const since = utcMsOf(holder.sinceUtc ?? holder.billingSinceUtc);
  const minutesSince = since > 0 ? Math.max(0, Math.floor((serverNow - since) / MINUTE_MS)) : 0;
  return {
    name: text(holder.name) ?? text(holder.userName) ?? '',
    device: text(holder.device)?.toLowerCase() ?? null,
    isSameUser: holder.sameUser === true,
    minutes: finiteOf(told) ?? finiteOf(holder.minutesAgo) ?? minutesSince,
  };
}

function phoneOf({ customer, phone }: JsonRecord): string | null {
  const { phoneCc, phoneLocal } = isRecord(customer) ? customer : {};
  const number = text(phoneLocal);
  if (number === null) return text(phone);
  return phoneCc ? `+${phoneCc} ${number}` : number;
}

function expiresAtOf({ expiresAtUtc, secondsLeft }: JsonRecord, serverNow: number): number | null {
  const seconds = finiteOf(secondsLeft);
  return utcMsOf(expiresAtUtc) || (seconds === null ? null : serverNow + seconds * 1000);
}

export function readOnlineOrder(order: JsonRecord, serverNow: number): OnlineOrder {
  const status = onlineOrderStatusOf(order);
  const isUnbilledOpen = OPEN.includes(status) && !order.receiptNumber && !order.salesOrderId;
  const isTest = order.isTest === true || order.testOrder === true;
  return {
    id: numberOf(order.id),
    orderNo: idOf(order.orderNo),
    status,
    orderType: orderTypeOf(order),
    table: text(order.table),
    customerName: text(order.customerName),
    phone: phoneOf(order),
    delivery: readDelivery(order.delivery),
    note: text(order.note),
    itemCount: numberOf(order.itemCount),
    itemsTotalDisplay: text(order.itemsTotalDisplay),
    placedAtLocal: text(order.placedAtLocal),
    expiresAt: expiresAtOf(order, serverNow),
    billingBy: readBillHolder(order.billingBy, serverNow),
    reasonCode: idOf(order.reasonCode),
    reasonNote: text(order.reasonNote),
    receiptNumber: order.receiptNumber ? String(order.receiptNumber) : null,
    notBilled: flagOf(order.notBilled) ?? (isUnbilledOpen && !isTest),
    canBeBilled: isUnbilledOpen && order.notBilled !== false,
  };
}

const itemOf = (item: JsonRecord): OnlineOrderItem => ({
  title: text(item.title) ?? '',
  quantity: roundQuantity(numberOf(item.qty)),
  unit: text(item.unit)?.toLowerCase() ?? '',
  amountDisplay: text(item.lineTotalDisplay) ?? text(item.unitPriceDisplay) ?? '',
  newPriceDisplay: item.priceChanged === true ? text(item.nowPriceDisplay) : null,
  isAvailable: item.available !== false,
});

function eventOf(event: JsonRecord): OnlineOrderEvent {
  const toStatus = event.toStatusId ?? event.toStatus;
  return {
    status: toStatus == null ? null : onlineOrderStatusOf({ toStatus }),
    kind: text(event.kind),
    reasonCode: idOf(event.reasonCode),
    reasonText: text(event.reasonText),
    note: text(event.note),
    userName: text(event.userName),
    deviceName: text(event.deviceName),
    atLocal: text(event.atLocal) ?? text(event.timeLocal),
  };
}

/** Null when the answer holds no order. */
export function readOnlineOrderDetail(order: JsonRecord | null, serverNow: number): OnlineOrderDetail | null {
  if (!order || !hasStatus(order)) return null;
  const { hasTax, taxLabel, taxDisplay, subtotalDisplay } = order;
  return {
    ...readOnlineOrder(order, serverNow),
    items: recordsOf(order.items).map(itemOf),
    events: recordsOf(order.events).map(eventOf),
    tax:
      hasTax === true
        ? { label: text(taxLabel), amountDisplay: text(taxDisplay) ?? '', subtotalDisplay: text(subtotalDisplay) ?? '' }
        : null,
  };
}

export function readOnlineOrderList(list: JsonRecord, serverNow: number): OnlineOrderList {
  const counts = isRecord(list.counts) ? list.counts : {};
  return {
    orders: recordsOf(list.orders).map((order) => readOnlineOrder(order, serverNow)),
    counts: {
      waiting: finiteOf(counts.waiting ?? counts.placed),
      accepted: finiteOf(counts.accepted),
      preparing: finiteOf(counts.preparing),
      ready: finiteOf(counts.ready),
      completed: finiteOf(counts.billed ?? counts.completed),
      cancelled: finiteOf(counts.cancelled),
    },
    paused: flagOf(list.paused),
    pausedUntilUtc: text(list.pausedUntilUtc),
    sourceAlert: (list.manyFromOneSource ?? list.sourceAlert) === true,
  };
}

export function readOrderToBill(cart: JsonRecord, serverNow: number): OrderToBill {
  const [customer, suggested] = [cart.customer, cart.suggestedCustomer].map((one) => (isRecord(one) ? one : {}));
  return {
    lines: recordsOf(cart.lines)
      .map(({ productId, qty }) => ({ productId: numberOf(productId), quantity: roundQuantity(numberOf(qty)) }))
      .filter(({ quantity }) => quantity > 0),
    note: text(cart.note) ?? '',
    delivery: readDelivery(cart.delivery),
    orderedBy: {
      name: text(customer?.name) ?? '',
      phoneLocal: digitsOf(customer?.phoneLocal ?? customer?.phone).replace(/^0+/, ''),
      phoneCc: digitsOf(customer?.phoneCc),
      customerId: idOf(customer?.customerId),
      suggestedId: idOf(suggested?.customerId),
    },
    billingBy: readBillHolder(cart.billingBy, serverNow),
  };
}

export function readOrderRefusal(data: unknown, serverNow: number): OrderRefusal {
  const told = isRecord(data) ? data : {};
  return {
    status: hasStatus(told) ? onlineOrderStatusOf(told) : null,
    orderNo: idOf(told.orderNo),
    handledBy: text(told.handledBy) ?? text(told.userName) ?? text(told.byUser),
    billingBy: readBillHolder(told.billingBy, serverNow, told.billingByMinutesAgo),
  };
}
