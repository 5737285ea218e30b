// Online orders as the inbox sorts and names them.

import type { Fields } from '../../../contracts/records.ts';
import { OnlineOrderStatus, type OrderWithStatus, onlineOrderStatusOf } from '../../../rules/shop/online/orderStatus.ts';
import { isRecord, type JsonRecord } from '../../../rules/values.ts';
import type { onlineOrders } from '../../locales/features/onlineOrders.ts';

type WordKey = keyof typeof onlineOrders;

/** As the list and the page of an order give it. */
export type OnlineOrder = OrderWithStatus &
  Fields<'id' | 'orderNo' | 'reasonCode' | 'notBilled' | 'receiptNumber' | 'salesOrderId' | 'isTest' | 'testOrder'> &
  Fields<'expiresAtUtc' | 'secondsLeft' | 'billingBy' | 'reasonNote'> &
  Fields<'orderType' | 'orderTypeId' | 'table' | 'customerName' | 'phone' | 'customer' | 'delivery'> &
  Fields<'itemCount' | 'itemsTotalDisplay' | 'placedAtLocal'>;

/** As the kit's badges are coloured. */
export type StatusTone = 'warning' | 'success' | 'info' | 'muted' | 'danger';

export interface StatusLook {
  readonly wordKey: WordKey;
  readonly tone: StatusTone;
  /** Of the text that says why the order was rejected. */
  readonly reasonKey?: ReasonKey;
}

export type ReasonKey = Extract<WordKey, `reason${number}`>;

const { WAITING, ACCEPTED, PREPARING, READY, COMPLETED, REJECTED, EXPIRED, CANCELLED, CLOSED } = OnlineOrderStatus;

const ONLINE_STATUS_LOOK: Readonly<Record<OnlineOrderStatus, StatusLook>> = Object.freeze({
  waiting: { wordKey: 'statusWaiting', tone: 'warning' },
  accepted: { wordKey: 'statusAccepted', tone: 'success' },
  preparing: { wordKey: 'statusPreparing', tone: 'info' },
  ready: { wordKey: 'statusReady', tone: 'success' },
  completed: { wordKey: 'statusCompleted', tone: 'muted' },
  rejected: { wordKey: 'statusRejected', tone: 'danger' },
  expired: { wordKey: 'statusExpired', tone: 'muted' },
  cancelled: { wordKey: 'statusCancelled', tone: 'muted' },
  closed: { wordKey: 'statusClosed', tone: 'muted' },
});

export const REJECT_REASONS = Object.freeze([1, 2, 3, 4, 9] as const);
export const CANCEL_REASONS = Object.freeze([5, 6, 9] as const);
/** Fake orders: the only reason to block a customer. */
export const BLOCK_REASON = 4;
/** Needs a note. */
export const OTHER_REASON = 9;

export function reasonKeyOf(code: unknown): ReasonKey | null {
  const reason = [...REJECT_REASONS, ...CANCEL_REASONS].find((known) => known === Number(code));
  return reason === undefined ? null : `reason${reason}`;
}

export function onlineStatusLook(order: OnlineOrder): StatusLook {
  const status = onlineOrderStatusOf(order);
  const reasonKey = status === REJECTED ? reasonKeyOf(order.reasonCode) : null;
  return reasonKey ? { ...ONLINE_STATUS_LOOK.rejected, wordKey: 'statusRejectedReason', reasonKey } : ONLINE_STATUS_LOOK[status];
}

export const ONLINE_ORDER_TABS = Object.freeze([WAITING, ACCEPTED, PREPARING, READY, COMPLETED, CANCELLED] as const);
export type OnlineOrderTab = (typeof ONLINE_ORDER_TABS)[number];

const CANCELLED_TAB_STATUSES: readonly OnlineOrderStatus[] = [CANCELLED, REJECTED, EXPIRED, CLOSED];

/** What the server is asked for: all open orders at once, those that are over by their dates. */
export const listTabOf = (tab: OnlineOrderTab) => (tab === COMPLETED || tab === CANCELLED ? tab : 'open');

export const ordersOfTab = <Order extends OnlineOrder>(orders: readonly Order[], tab: OnlineOrderTab): readonly Order[] =>
  orders.filter((order) => {
    const status = onlineOrderStatusOf(order);
    return tab === CANCELLED ? CANCELLED_TAB_STATUSES.includes(status) : status === tab;
  });

const OPEN: readonly OnlineOrderStatus[] = [ACCEPTED, PREPARING, READY];

/** The goods may leave the shop without money. */
export function isNotBilled(order: OnlineOrder): boolean {
  if (typeof order.notBilled === 'boolean') return order.notBilled;
  const isBilled = Boolean(order.receiptNumber || order.salesOrderId);
  return OPEN.includes(onlineOrderStatusOf(order)) && !isBilled && order.isTest !== true && order.testOrder !== true;
}

/** What a badge shows on each tab. Null where the server has counted nothing: a list of some days isn't all that there is. */
export function onlineOrderTabCounts(
  reply: Fields<'counts'>,
  orders: readonly OnlineOrder[],
): Readonly<Record<OnlineOrderTab, number | null>> {
  const told = isRecord(reply.counts) ? reply.counts : {};
  const known: JsonRecord = { ...told, waiting: told.waiting ?? told.placed, completed: told.billed ?? told.completed };
  const countOf = (tab: OnlineOrderTab): number | null => {
    const count = known[tab];
    if (typeof count === 'number' && Number.isFinite(count)) return count;
    return listTabOf(tab) === 'open' ? ordersOfTab(orders, tab).length : null;
  };
  return {
    waiting: countOf(WAITING),
    accepted: countOf(ACCEPTED),
    preparing: countOf(PREPARING),
    ready: countOf(READY),
    completed: countOf(COMPLETED),
    cancelled: countOf(CANCELLED),
  };
}

export type OrderType = 'pickup' | 'dineIn' | 'delivery';

export function onlineOrderTypeOf({ orderTypeId, orderType }: OnlineOrder): OrderType {
  const type = String(orderTypeId ?? orderType ?? '')
    .replace(/[\s_-]/g, '')
    .toLowerCase();
  if (type === '3' || type === 'delivery') return 'delivery';
  return type === '2' || type.startsWith('dine') ? 'dineIn' : 'pickup';
}
