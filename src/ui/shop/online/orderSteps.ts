// What can be done with an online order just now, what is sent along, and what is said when the server won't have it: two counters look at the
// same orders, so every step may come too late.

import { OnlineOrderStatus, onlineOrderStatusOf } from '../../../rules/shop/online/orderStatus.ts';
import { isRecord, text } from '../../../rules/values.ts';
import { ApiError, isNetworkError } from '../../base/api/apiError.ts';
import type { onlineOrders } from '../../locales/features/onlineOrders.ts';
import type { TextValues } from '../../locales/fillText.ts';
import { beingBilledOf } from './billRefusal.ts';
import { BLOCK_REASON, CANCEL_REASONS, type OnlineOrder, OTHER_REASON, REJECT_REASONS } from './orderLists.ts';
import type { OnlineOrderRights } from './orderRights.ts';

export type OrderStep = 'accept' | 'reject' | 'preparing' | 'ready' | 'makeBill' | 'cancel';
export type StepRights = Pick<OnlineOrderRights, 'canManage' | 'canBill' | 'canCancel'>;

const { WAITING, ACCEPTED, PREPARING, READY } = OnlineOrderStatus;
const OPEN: readonly OnlineOrderStatus[] = [ACCEPTED, PREPARING, READY];

/** In the order of their keys. `secondsLeft`: to accept it; null without a countdown. */
export function onlineOrderActions(order: OnlineOrder, rights: StepRights, secondsLeft: number | null): readonly OrderStep[] {
  const status = onlineOrderStatusOf(order);
  const isUnbilled = order.notBilled !== false && !order.receiptNumber && !order.salesOrderId;
  const isOpen = OPEN.includes(status) && isUnbilled;
  const can: Readonly<Record<OrderStep, boolean>> = {
    accept: rights.canManage && status === WAITING && (secondsLeft === null || secondsLeft > 0),
    reject: rights.canManage && status === WAITING,
    preparing: rights.canManage && status === ACCEPTED,
    ready: rights.canManage && (status === ACCEPTED || status === PREPARING),
    makeBill: rights.canBill && isOpen,
    cancel: rights.canCancel && isOpen,
  };
  const steps: readonly OrderStep[] = ['accept', 'reject', 'preparing', 'ready', 'makeBill', 'cancel'];
  return steps.filter((step) => can[step]);
}

export type ReasonKind = 'reject' | 'cancel';

export interface GivenReason {
  readonly code: number | null;
  readonly note: string;
  /** Take no more orders from this number. */
  readonly block: boolean;
}

export interface ReasonBody {
  readonly reasonCode: number;
  readonly note: string;
  readonly block?: boolean;
}

export type ReasonProblem = 'pickReason' | 'reasonNoteNeeded';

export const REASON_NOTE_LENGTH = 200;

/** What is sent, or the key of what is missing. */
export function onlineOrderReasonBody(kind: ReasonKind, given: GivenReason): ReasonBody | ReasonProblem {
  const known: readonly number[] = kind === 'cancel' ? CANCEL_REASONS : REJECT_REASONS;
  const { code } = given;
  if (code === null || !known.includes(code)) return 'pickReason';
  const note = given.note.trim().slice(0, REASON_NOTE_LENGTH);
  if (code === OTHER_REASON && note === '') return 'reasonNoteNeeded';
  return { reasonCode: code, note, ...(kind === 'reject' && { block: code === BLOCK_REASON && given.block }) };
}

/** A text of online orders, or the words of whoever refused. */
export type OrderSaid = { readonly key: keyof typeof onlineOrders; readonly values?: TextValues } | { readonly words: string };

const REFUSALS = new Map<string, OrderSaid>([
  ['expired', { key: 'errExpired' }],
  ['notFound', { key: 'errNotFound' }],
  ['badStep', { key: 'errBadStep' }],
  ['tooLate', { key: 'errTooLate' }],
]);

function handledBy({ data }: ApiError): string | null {
  const { handledBy: name, userName, byUser } = isRecord(data) ? data : {};
  return text(name) ?? text(userName) ?? text(byUser);
}

/** Why a step was not done. `now`: epoch ms on the server's clock. */
export function onlineOrderRefusal(error: unknown, now: number, otherwise: 'errFailed' | 'errLoad' = 'errFailed'): OrderSaid {
  if (isNetworkError(error)) return { key: 'errOffline' };
  const other = beingBilledOf(error, now);
  if (other) return { key: other.wordKey, values: other.params };
  if (error instanceof ApiError && error.reason === 'alreadyHandled') {
    const name = handledBy(error);
    return name === null ? { key: 'errAlreadyHandledNoName' } : { key: 'errAlreadyHandled', values: { name } };
  }
  const known = error instanceof ApiError ? REFUSALS.get(error.reason ?? '') : undefined;
  const words = error instanceof ApiError ? error.message : '';
  return known ?? (words === '' ? { key: otherwise } : { words });
}
