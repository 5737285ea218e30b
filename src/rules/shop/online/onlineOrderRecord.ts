// An order of the online store, as every screen knows it. A row of the list, the order's own page, its cart and a refusal each tell some of it,
// and versions of the server spell it differently: this is the one place that knows how.
// Amounts, and the time when it was placed, are texts: the server writes them in the shop's own form. `serverNow` is epoch ms on its clock: that of
// a till may be minutes off.

import { roundQuantity } from '../../rounding.ts';
import {
  digitsOf,
  flagOrNull,
  isRecord,
  type JsonRecord,
  numberOf,
  recordOf,
  recordsOf,
  text,
  trimmedTextOf,
  utcMsOf,
} from '../../values.ts';
import { readDelivery } from './delivery.ts';
import { hasStatus, OnlineOrderStatus, type OnlineOrderTab, onlineOrderStatusOf } from './orderStatus.ts';

const { ACCEPTED, PREPARING, READY } = OnlineOrderStatus;
const OPEN: readonly OnlineOrderStatus[] = [ACCEPTED, PREPARING, READY];
const MINUTE_MS = 60_000;

const idOf = (value: unknown) => numberOf(value) || null;
const finiteOf = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null);

/** How the goods get to the customer. */
export type OrderType = 'pickup' | 'dineIn' | 'delivery';

export function orderTypeOf({ orderTypeId, orderType }: JsonRecord): OrderType {
  const type = String(orderTypeId ?? orderType ?? '')
    .replace(/[\s_-]/g, '')
    .toLowerCase();
  if (type === '3' || type === 'delivery') return 'delivery';
  return type === '2' || type.startsWith('dine') ? 'dineIn' : 'pickup';
}

/** Who makes the bill of an order just now, or null. `told`: minutes that the server has counted itself. */
function readBillHolder(billingBy: unknown, serverNow: number, told?: unknown) {
  if (!isRecord(billingBy) && text(billingBy) === null) return null;
  const holder = isRecord(billingBy) ? billingBy : { name: billingBy };
  const since = utcMsOf(holder.sinceUtc ?? holder.billingSinceUtc);
  const minutesSince = since > 0 ? Math.max(0, Math.floor((serverNow - since) / MINUTE_MS)) : 0;
  return {
    /** Empty when nobody says. */
    name: text(holder.name) ?? text(holder.userName) ?? '',
    /** "web", "app" or another. */
    device: text(holder.device)?.toLowerCase() ?? null,
    isSameUser: holder.sameUser === true,
    minutes: finiteOf(told) ?? finiteOf(holder.minutesAgo) ?? minutesSince,
  };
}
export type BillHolder = NonNullable<ReturnType<typeof readBillHolder>>;

function phoneOf({ customer, phone }: JsonRecord): string | null {
  const { phoneCc, phoneLocal } = recordOf(customer);
  const number = text(phoneLocal);
  if (number === null) return text(phone);
  return phoneCc ? `+${phoneCc} ${number}` : number;
}

function expiresAtOf({ expiresAtUtc, secondsLeft }: JsonRecord, serverNow: number): number | null {
  const seconds = finiteOf(secondsLeft);
  return utcMsOf(expiresAtUtc) || (seconds === null ? null : serverNow + seconds * 1000);
}

export function readOnlineOrder(order: JsonRecord, serverNow: number) {
  const status = onlineOrderStatusOf(order);
  const isUnbilledOpen = OPEN.includes(status) && !order.receiptNumber && !order.salesOrderId;
  const isTest = order.isTest === true || order.testOrder === true;
  return {
    id: numberOf(order.id),
    /** By which people call it. */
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
    /** Until when it can be accepted: epoch ms on the server's clock; null without an end. */
    expiresAt: expiresAtOf(order, serverNow),
    billingBy: readBillHolder(order.billingBy, serverNow),
    reasonCode: idOf(order.reasonCode),
    reasonNote: text(order.reasonNote),
    receiptNumber: order.receiptNumber ? String(order.receiptNumber) : null,
    /** The goods may leave the shop without money. */
    notBilled: flagOrNull(order.notBilled) ?? (isUnbilledOpen && !isTest),
    /** It is open, and there is no bill of it. */
    canBeBilled: isUnbilledOpen && order.notBilled !== false,
  };
}
export type OnlineOrder = ReturnType<typeof readOnlineOrder>;

const readItem = (item: JsonRecord) => ({
  title: trimmedTextOf(item.title),
  quantity: roundQuantity(numberOf(item.qty)),
  /** In small letters; empty for pieces. */
  unit: text(item.unit)?.toLowerCase() ?? '',
  amountDisplay: text(item.lineTotalDisplay) ?? text(item.unitPriceDisplay) ?? '',
  /** What it costs by now; null when that is the same. */
  newPriceDisplay: item.priceChanged === true ? text(item.nowPriceDisplay) : null,
  isAvailable: item.available !== false,
});
export type OnlineOrderItem = ReturnType<typeof readItem>;

function readEvent(event: JsonRecord) {
  const toStatus = event.toStatusId ?? event.toStatus;
  return {
    /** Null when it was no step of the order; `kind` says what else. */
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
export type OnlineOrderEvent = ReturnType<typeof readEvent>;

const readTax = ({ taxLabel, taxDisplay, subtotalDisplay }: JsonRecord) => ({
  label: text(taxLabel),
  amountDisplay: trimmedTextOf(taxDisplay),
  subtotalDisplay: trimmedTextOf(subtotalDisplay),
});

/** With all that its own page tells. Null when the answer holds no order. */
export function readOnlineOrderDetail(order: JsonRecord | null, serverNow: number) {
  if (!order || !hasStatus(order)) return null;
  return {
    ...readOnlineOrder(order, serverNow),
    items: recordsOf(order.items).map(readItem),
    events: recordsOf(order.events).map(readEvent),
    tax: order.hasTax === true ? readTax(order) : null,
  };
}
export type OnlineOrderDetail = NonNullable<ReturnType<typeof readOnlineOrderDetail>>;

/** Null where the server has counted nothing. */
const readCounts = (counts: JsonRecord): Readonly<Record<OnlineOrderTab, number | null>> => ({
  waiting: finiteOf(counts.waiting ?? counts.placed),
  accepted: finiteOf(counts.accepted),
  preparing: finiteOf(counts.preparing),
  ready: finiteOf(counts.ready),
  completed: finiteOf(counts.billed ?? counts.completed),
  cancelled: finiteOf(counts.cancelled),
});

export const readOnlineOrderList = (list: JsonRecord, serverNow: number) => ({
  orders: recordsOf(list.orders).map((order) => readOnlineOrder(order, serverNow)),
  counts: readCounts(recordOf(list.counts)),
  paused: flagOrNull(list.paused),
  pausedUntilUtc: text(list.pausedUntilUtc),
  /** Many orders come from one place. */
  sourceAlert: (list.manyFromOneSource ?? list.sourceAlert) === true,
});
export type OnlineOrderList = ReturnType<typeof readOnlineOrderList>;

const readLine = ({ productId, qty }: JsonRecord) => ({
  productId: numberOf(productId),
  quantity: roundQuantity(numberOf(qty)),
});
export type OrderLine = ReturnType<typeof readLine>;

/** Who has ordered, as far as the server can tell. */
const readOrderedBy = (customer: JsonRecord, suggested: JsonRecord) => ({
  name: trimmedTextOf(customer.name),
  /** Digits alone, without zeros before them. */
  phoneLocal: digitsOf(customer.phoneLocal ?? customer.phone).replace(/^0+/, ''),
  phoneCc: digitsOf(customer.phoneCc),
  /** Of the shop's own customer whom the server takes him for. */
  customerId: idOf(customer.customerId),
  /** Of one who may be he. */
  suggestedId: idOf(suggested.customerId),
});
export type OrderedBy = ReturnType<typeof readOrderedBy>;

/** What goes onto the bill. */
export const readOrderToBill = (cart: JsonRecord, serverNow: number) => ({
  lines: recordsOf(cart.lines)
    .map(readLine)
    .filter(({ quantity }) => quantity > 0),
  note: trimmedTextOf(cart.note),
  delivery: readDelivery(cart.delivery),
  orderedBy: readOrderedBy(recordOf(cart.customer), recordOf(cart.suggestedCustomer)),
  /** Somebody else was quicker. */
  billingBy: readBillHolder(cart.billingBy, serverNow),
});
export type OrderToBill = ReturnType<typeof readOrderToBill>;

/** What the server tells with a refusal. */
export function readOrderRefusal(data: unknown, serverNow: number) {
  const told = recordOf(data);
  return {
    /** Null when it doesn't say. */
    status: hasStatus(told) ? onlineOrderStatusOf(told) : null,
    orderNo: idOf(told.orderNo),
    handledBy: text(told.handledBy) ?? text(told.userName) ?? text(told.byUser),
    billingBy: readBillHolder(told.billingBy, serverNow, told.billingByMinutesAgo),
  };
}
export type OrderRefusal = ReturnType<typeof readOrderRefusal>;
