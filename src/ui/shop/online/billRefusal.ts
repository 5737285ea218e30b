// Why a bill for an online order can't be saved: another counter is billing it, or it was billed or closed meanwhile. Otherwise the customer
// would pay twice.

import {
  type BillHolder,
  type OnlineOrder,
  type OrderRefusal,
  readOrderRefusal,
} from '../../../rules/shop/online/onlineOrderRecord.ts';
import { OnlineOrderStatus } from '../../../rules/shop/online/orderStatus.ts';
import { ApiError } from '../../base/api/apiError.ts';
import type { Said } from '../../base/said.ts';
import { onlineOrdersSaid, onlineOrdersText } from '../../locales/features/onlineOrders.ts';
import type { Translate } from '../../locales/translate.ts';

export const BillRefusalReason = Object.freeze({ CLOSED: 'onlineOrderClosed', BILLED: 'onlineOrderBilled' });
export type BillRefusalReason = (typeof BillRefusalReason)[keyof typeof BillRefusalReason];

export interface BillRefusal extends Pick<OrderRefusal, 'status' | 'orderNo'> {
  readonly reason: BillRefusalReason;
}

const { COMPLETED, CANCELLED, REJECTED, EXPIRED, CLOSED } = OnlineOrderStatus;
const OVER: readonly OnlineOrderStatus[] = [CANCELLED, REJECTED, EXPIRED, CLOSED];

/** Null while it may be billed. */
export function billRefusalOfOrder({ status, orderNo }: Pick<OnlineOrder, 'status' | 'orderNo'>): BillRefusal | null {
  if (status === COMPLETED) return { reason: BillRefusalReason.BILLED, status, orderNo };
  return OVER.includes(status) ? { reason: BillRefusalReason.CLOSED, status, orderNo } : null;
}

/** Null when the save failed for another reason. */
export function billRefusalOfError(error: unknown): BillRefusal | null {
  if (!(error instanceof ApiError)) return null;
  const reason = Object.values(BillRefusalReason).find((one) => one === error.reason);
  if (!reason) return null;
  const { status, orderNo } = readOrderRefusal(error.data, 0);
  return { reason, status, orderNo };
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

export function billBlockedText(t: Translate, refusal: BillRefusal, cartOrderNo: number | null = null): string {
  const orderNo = refusal.orderNo ?? cartOrderNo ?? '';
  if (refusal.reason === BillRefusalReason.BILLED) return onlineOrdersText(t, 'billBlockedBilled', { orderNo });
  const status = onlineOrdersText(t, STATUS_WORD[refusal.status ?? CLOSED]).toLowerCase();
  return onlineOrdersText(t, 'billBlockedClosed', { orderNo, status });
}

function beingBilledKey({ name, device, isSameUser }: BillHolder) {
  if (isSameUser) return 'errBeingBilledSameUser';
  if (name === '') return 'errBeingBilledNoName';
  if (device === null) return 'errBeingBilled';
  if (device === 'web') return 'errBeingBilledWeb';
  return device === 'app' ? 'errBeingBilledApp' : 'errBeingBilledDevice';
}

/** The message that somebody else is billing the order just now. */
export const beingBilledSaid = (holder: BillHolder): Said =>
  onlineOrdersSaid(beingBilledKey(holder), { name: holder.name, minutes: holder.minutes });

const NOBODY: BillHolder = Object.freeze({ name: '', minutes: 0, device: null, isSameUser: false });

/** Reads the server's refusal to let this counter hold the order. Null for any other error: none of them may stop a sale. */
export function beingBilledOf(error: unknown, serverNow: number): Said | null {
  if (!(error instanceof ApiError) || error.reason !== 'beingBilled') return null;
  return beingBilledSaid(readOrderRefusal(error.data, serverNow).billingBy ?? NOBODY);
}
