// Why a bill for an online order can't be saved: another counter is at it, or it was billed or closed meanwhile. The customer would pay twice.

import { OnlineOrderStatus, onlineOrderStatusOf } from '../../../rules/shop/online/orderStatus.ts';
import { isRecord, type JsonRecord, text, utcMsOf } from '../../../rules/values.ts';
import { ApiError } from '../../base/api/apiError.ts';
import { onlineOrdersText } from '../../locales/features/onlineOrders.ts';
import type { Translate } from '../../locales/translate.ts';

export const BillRefusalReason = Object.freeze({ CLOSED: 'onlineOrderClosed', BILLED: 'onlineOrderBilled' });
export type BillRefusalReason = (typeof BillRefusalReason)[keyof typeof BillRefusalReason];

export interface BillRefusal {
  readonly reason: BillRefusalReason;
  readonly status: OnlineOrderStatus | null;
  readonly orderNo: unknown;
}

type BeingBilledKey =
  | 'errBeingBilled'
  | 'errBeingBilledNoName'
  | 'errBeingBilledDevice'
  | 'errBeingBilledWeb'
  | 'errBeingBilledApp'
  | 'errBeingBilledSameUser';

/** Somebody else makes the bill just now. */
export interface BeingBilled {
  readonly wordKey: BeingBilledKey;
  readonly params: { readonly name: string; readonly minutes: number };
}

const { COMPLETED, CANCELLED, REJECTED, EXPIRED, CLOSED } = OnlineOrderStatus;
const OVER: readonly OnlineOrderStatus[] = [CANCELLED, REJECTED, EXPIRED, CLOSED];

const hasStatus = ({ statusId, status }: JsonRecord) => statusId != null || Boolean(status);

/** Null while it may be billed, and when the answer doesn't say. */
export function billRefusalOfOrder(order: unknown): BillRefusal | null {
  if (!isRecord(order) || !hasStatus(order)) return null;
  const status = onlineOrderStatusOf(order);
  const orderNo = order.orderNo ?? null;
  if (status === COMPLETED) return { reason: BillRefusalReason.BILLED, status, orderNo };
  return OVER.includes(status) ? { reason: BillRefusalReason.CLOSED, status, orderNo } : null;
}

/** Null when the save failed for another reason. */
export function billRefusalOfError(error: unknown): BillRefusal | null {
  const reason = error instanceof ApiError ? Object.values(BillRefusalReason).find((one) => one === error.reason) : undefined;
  if (!reason) return null;
  const data = error instanceof ApiError && isRecord(error.data) ? error.data : {};
  return { reason, status: hasStatus(data) ? onlineOrderStatusOf(data) : null, orderNo: data.orderNo ?? null };
}

const STATUS_WORD = {
  waiting: 'statusWaiting',
  accepted: 'statusAccepted',
  preparing: 'statusPreparing',
  ready: 'statusReady',
  completed: 'statusCompleted',
  rejected: 'statusRejected',
  expired: 'statusExpired',
  cancelled: 'statusCancelled',
  closed: 'statusClosed',
} as const;

export function billBlockedText(t: Translate, refusal: BillRefusal, cartOrderNo: unknown): string {
  const orderNo = String(refusal.orderNo ?? cartOrderNo ?? '');
  if (refusal.reason === BillRefusalReason.BILLED) return onlineOrdersText(t, 'billBlockedBilled', { orderNo });
  const status = onlineOrdersText(t, STATUS_WORD[refusal.status ?? CLOSED]).toLowerCase();
  return onlineOrdersText(t, 'billBlockedClosed', { orderNo, status });
}

const BY_DEVICE: ReadonlyMap<string, BeingBilledKey> = new Map([
  ['web', 'errBeingBilledWeb'],
  ['app', 'errBeingBilledApp'],
]);
const MINUTE_MS = 60_000;
const NOBODY = Object.freeze({ name: '', minutes: 0 });

/** Of the record that names who holds an order. Null when nobody does. `told`: minutes that the server has counted itself. */
export function beingBilledBy(billingBy: unknown, now: number, told?: unknown): BeingBilled | null {
  if (!isRecord(billingBy) && text(billingBy) === null) return null;
  const holder = isRecord(billingBy) ? billingBy : { name: billingBy };
  const name = text(holder.name) ?? text(holder.userName) ?? '';
  const since = utcMsOf(holder.sinceUtc ?? holder.billingSinceUtc);
  const minutesSince = since > 0 ? Math.max(0, Math.floor((now - since) / MINUTE_MS)) : 0;
  const minutes = [told, holder.minutesAgo].find((known) => typeof known === 'number') ?? minutesSince;

  function wordKey(): BeingBilledKey {
    if (holder.sameUser === true) return 'errBeingBilledSameUser';
    if (name === '') return 'errBeingBilledNoName';
    const device = text(holder.device)?.toLowerCase();
    return device === undefined ? 'errBeingBilled' : (BY_DEVICE.get(device) ?? 'errBeingBilledDevice');
  }
  return { wordKey: wordKey(), params: { name, minutes } };
}

/** From the server's refusal to let this counter hold the order. Null for any other failure: it stops no sale. */
export function beingBilledOf(error: unknown, now: number): BeingBilled | null {
  if (!(error instanceof ApiError) || error.reason !== 'beingBilled') return null;
  const data = isRecord(error.data) ? error.data : {};
  return beingBilledBy(data.billingBy, now, data.billingByMinutesAgo) ?? { wordKey: 'errBeingBilledNoName', params: NOBODY };
}
