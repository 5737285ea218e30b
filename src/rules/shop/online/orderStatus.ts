// The status of an online order. The server sends a number or a word, and its older versions use other words.

import type { Fields } from '../../../contracts/records.ts';

export const OnlineOrderStatus = Object.freeze({
  WAITING: 'waiting',
  ACCEPTED: 'accepted',
  PREPARING: 'preparing',
  READY: 'ready',
  COMPLETED: 'completed',
  REJECTED: 'rejected',
  EXPIRED: 'expired',
  CANCELLED: 'cancelled',
  CLOSED: 'closed',
});
export type OnlineOrderStatus = (typeof OnlineOrderStatus)[keyof typeof OnlineOrderStatus];

/** The tabs of the inbox. Orders that were rejected, cancelled or have expired are in the last one. */
export const ONLINE_ORDER_TABS = Object.freeze(['waiting', 'accepted', 'preparing', 'ready', 'completed', 'cancelled'] as const);
export type OnlineOrderTab = (typeof ONLINE_ORDER_TABS)[number];

type OrderWithStatus = Fields<'statusId' | 'toStatusId' | 'status' | 'toStatus'>;

const { WAITING, ACCEPTED, PREPARING, READY, COMPLETED, REJECTED, EXPIRED, CANCELLED, CLOSED } = OnlineOrderStatus;

const ONLINE_STATUS_BY_CODE: ReadonlyMap<number, OnlineOrderStatus> = new Map([
  [10, WAITING],
  [20, ACCEPTED],
  [30, PREPARING],
  [40, READY],
  [50, COMPLETED],
  [80, CANCELLED],
  [81, REJECTED],
  [82, EXPIRED],
  [83, CANCELLED],
  [84, CLOSED],
]);

const BY_OTHER_WORD: ReadonlyMap<string, OnlineOrderStatus> = new Map([
  ['placed', WAITING],
  ['done', COMPLETED],
  ['canceled', CANCELLED],
  ['cancelledbyshop', CANCELLED],
  ['cancelledbycustomer', CANCELLED],
  ['autoclosed', CLOSED],
]);

export const hasStatus = ({ statusId, status }: OrderWithStatus): boolean => statusId != null || Boolean(status);

/** The status of an order, or of a step in its history. An unknown status counts as closed, so that no more steps are offered. */
export function onlineOrderStatusOf({ statusId, toStatusId, status, toStatus }: OrderWithStatus): OnlineOrderStatus {
  const word = String(statusId ?? toStatusId ?? status ?? toStatus ?? '')
    .replace(/[\s_-]/g, '')
    .toLowerCase();
  if (word === '') return CLOSED;
  const known = Object.values(OnlineOrderStatus).find((one) => one === word);
  return ONLINE_STATUS_BY_CODE.get(Number(word)) ?? known ?? BY_OTHER_WORD.get(word) ?? CLOSED;
}
