// How the inbox sorts online orders into tabs, and what it calls them.

import type { OnlineOrder, OnlineOrderList } from '../../../rules/shop/online/onlineOrderRecord.ts';
import { OnlineOrderStatus, type OnlineOrderTab } from '../../../rules/shop/online/orderStatus.ts';
import type { onlineOrders } from '../../locales/features/onlineOrders.ts';

type WordKey = keyof typeof onlineOrders;

/** The colours of the kit's badges. */
export type StatusTone = 'warning' | 'success' | 'info' | 'muted' | 'danger';

export interface StatusLook {
  readonly wordKey: WordKey;
  readonly tone: StatusTone;
  /** The key of the text that says why the order was rejected. */
  readonly reasonKey?: ReasonKey;
}

export type ReasonKey = Extract<WordKey, `reason${number}`>;

const { COMPLETED, REJECTED, EXPIRED, CANCELLED, CLOSED } = OnlineOrderStatus;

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

export function reasonKeyOf(code: number | null): ReasonKey | null {
  const reason = [...REJECT_REASONS, ...CANCEL_REASONS].find((known) => known === code);
  return reason === undefined ? null : `reason${reason}`;
}

export function onlineStatusLook({ status, reasonCode }: Pick<OnlineOrder, 'status' | 'reasonCode'>): StatusLook {
  const reasonKey = status === REJECTED ? reasonKeyOf(reasonCode) : null;
  return reasonKey ? { ...ONLINE_STATUS_LOOK.rejected, wordKey: 'statusRejectedReason', reasonKey } : ONLINE_STATUS_LOOK[status];
}

const CANCELLED_TAB_STATUSES: readonly OnlineOrderStatus[] = [CANCELLED, REJECTED, EXPIRED, CLOSED];

/** The list that a tab needs from the server: all open orders come at once, finished ones by their dates. */
export const listTabOf = (tab: OnlineOrderTab) => (tab === COMPLETED || tab === CANCELLED ? tab : 'open');

export const ordersOfTab = <Order extends Pick<OnlineOrder, 'status'>>(orders: readonly Order[], tab: OnlineOrderTab) =>
  orders.filter(({ status }) => (tab === CANCELLED ? CANCELLED_TAB_STATUSES.includes(status) : status === tab));

/** The numbers on the tabs' badges. Null for finished orders that the server has not counted: a list of some days doesn't have them all. */
export function onlineOrderTabCounts(
  counts: OnlineOrderList['counts'] | null,
  orders: readonly OnlineOrder[],
): OnlineOrderList['counts'] {
  const countOf = (tab: OnlineOrderTab) => counts?.[tab] ?? (listTabOf(tab) === 'open' ? ordersOfTab(orders, tab).length : null);
  return {
    waiting: countOf('waiting'),
    accepted: countOf('accepted'),
    preparing: countOf('preparing'),
    ready: countOf('ready'),
    completed: countOf('completed'),
    cancelled: countOf('cancelled'),
  };
}
