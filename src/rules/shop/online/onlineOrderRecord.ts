// An order of the online store in the form that all screens use. A row of the list, the order's own page, its cart and a refusal
// each hold a part of it, and versions of the server name some fields differently; only this file knows those names. Amounts and
// the time of the order are texts that the server has written in the shop's format. `serverNow` is epoch ms on the server's
// clock, because a till's clock may be minutes off.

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

/** The user who is making the order's bill at the moment, or null. `told`: minutes that the server has counted itself. */
function readBillHolder(billingBy: unknown, serverNow: number, told?: unknown) {
  if (!isRecord(billingBy) && text(billingBy) === null) return null;
  const holder = isRecord(billingBy) ? billingBy : { name: billingBy };
  const since = utcMsOf(holder.sinceUtc ?? holder.billingSinceUtc);
  const minutesSince = since > 0 ? Math.max(0, Math.floor((serverNow - since) / MINUTE_MS)) : 0;
  return {
    /** Empty when unknown. */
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
    /** The number that people use for the order. */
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
    /** Until when the order can be accepted, in epoch ms on the server's clock; null without a limit. */
    expiresAt: expiresAtOf(order, serverNow),
    billingBy: readBillHolder(order.billingBy, serverNow),
    reasonCode: idOf(order.reasonCode),
    reasonNote: text(order.reasonNote),
    receiptNumber: order.receiptNumber ? String(order.receiptNumber) : null,
    /** True when there is no bill: the goods may leave the shop unpaid. */
    notBilled: flagOrNull(order.notBilled) ?? (isUnbilledOpen && !isTest),
    /** The order is open and has no bill yet. */
    canBeBilled: isUnbilledOpen && order.notBilled !== false,
  };
}
export type OnlineOrder = ReturnType<typeof readOnlineOrder>;

const readItem = (item: JsonRecord) => ({
  title: trimmedTextOf(item.title),
  quantity: roundQuantity(numberOf(item.qty)),
  /** In lower case; empty for pieces. */
  unit: text(item.unit)?.toLowerCase() ?? '',
  amountDisplay: text(item.lineTotalDisplay) ?? text(item.unitPriceDisplay) ?? '',
  /** The current price; null when it hasn't changed. */
  newPriceDisplay: item.priceChanged === true ? text(item.nowPriceDisplay) : null,
  isAvailable: item.available !== false,
});
export type OnlineOrderItem = ReturnType<typeof readItem>;

function readEvent(event: JsonRecord) {
  const toStatus = event.toStatusId ?? event.toStatus;
  return {
    /** Null when the event didn't change the order's status; `kind` tells what happened instead. */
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

/** The order with everything that its own page shows. Null when the answer holds no order. */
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

/** Null for a tab that the server hasn't counted. */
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
  /** Many orders come from the same source. */
  sourceAlert: (list.manyFromOneSource ?? list.sourceAlert) === true,
});
export type OnlineOrderList = ReturnType<typeof readOnlineOrderList>;

const readLine = ({ productId, qty }: JsonRecord) => ({
  productId: numberOf(productId),
  quantity: roundQuantity(numberOf(qty)),
});
export type OrderLine = ReturnType<typeof readLine>;

/** The customer who ordered, as far as the server knows him. */
const readOrderedBy = (customer: JsonRecord, suggested: JsonRecord) => ({
  name: trimmedTextOf(customer.name),
  /** Digits only, without leading zeros. */
  phoneLocal: digitsOf(customer.phoneLocal ?? customer.phone).replace(/^0+/, ''),
  phoneCc: digitsOf(customer.phoneCc),
  /** The id of the shop's customer whom the server has recognised. */
  customerId: idOf(customer.customerId),
  /** The id of a customer who may be the same person. */
  suggestedId: idOf(suggested.customerId),
});
export type OrderedBy = ReturnType<typeof readOrderedBy>;

/** What the order puts into the cart. */
export const readOrderToBill = (cart: JsonRecord, serverNow: number) => ({
  lines: recordsOf(cart.lines)
    .map(readLine)
    .filter(({ quantity }) => quantity > 0),
  note: trimmedTextOf(cart.note),
  delivery: readDelivery(cart.delivery),
  orderedBy: readOrderedBy(recordOf(cart.customer), recordOf(cart.suggestedCustomer)),
  /** Another user who is already making this bill, or null. */
  billingBy: readBillHolder(cart.billingBy, serverNow),
});
export type OrderToBill = ReturnType<typeof readOrderToBill>;

/** What the server tells with a refusal. */
export function readOrderRefusal(data: unknown, serverNow: number) {
  const told = recordOf(data);
  return {
    /** Null when the refusal doesn't tell. */
    status: hasStatus(told) ? onlineOrderStatusOf(told) : null,
    orderNo: idOf(told.orderNo),
    handledBy: text(told.handledBy) ?? text(told.userName) ?? text(told.byUser),
    billingBy: readBillHolder(told.billingBy, serverNow, told.billingByMinutesAgo),
  };
}
export type OrderRefusal = ReturnType<typeof readOrderRefusal>;
