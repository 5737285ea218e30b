// What has become of an online order. The server says it by a number or by a word, and older versions of it by other words.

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

/** Those under which the inbox lists the orders; what came to nothing lies in the last. */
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

/** Of an order, or of a step in its history. What nobody knows is closed: it takes no more steps. */
export function onlineOrderStatusOf({ statusId, toStatusId, status, toStatus }: OrderWithStatus): OnlineOrderStatus {
  const word = String(statusId ?? toStatusId ?? status ?? toStatus ?? '')
    .replace(/[\s_-]/g, '')
    .toLowerCase();
  if (word === '') return CLOSED;
  const known = Object.values(OnlineOrderStatus).find((one) => one === word);
  return ONLINE_STATUS_BY_CODE.get(Number(word)) ?? known ?? BY_OTHER_WORD.get(word) ?? CLOSED;
}
