// The steps that an online order allows now, what is sent with them, and what is said when the server refuses: two counters see the same
// orders, so any step may come too late.

import { type OnlineOrder, readOrderRefusal } from '../../../rules/shop/online/onlineOrderRecord.ts';
import { OnlineOrderStatus } from '../../../rules/shop/online/orderStatus.ts';
import { ApiError, isNetworkError } from '../../base/api/apiError.ts';
import type { Said } from '../../base/said.ts';
import { onlineOrdersSaid } from '../../locales/features/onlineOrders.ts';
import { beingBilledOf } from './billRefusal.ts';
import { BLOCK_REASON, CANCEL_REASONS, OTHER_REASON, REJECT_REASONS } from './orderLists.ts';
import type { OnlineOrderRights } from './orderRights.ts';

export type OrderStep = 'accept' | 'reject' | 'preparing' | 'ready' | 'makeBill' | 'cancel';
export type StepRights = Pick<OnlineOrderRights, 'canManage' | 'canBill' | 'canCancel'>;

const { WAITING, ACCEPTED, PREPARING } = OnlineOrderStatus;

/** In the order of their buttons. `secondsLeft` is the time to accept the order; null without a countdown. */
export function onlineOrderActions(
  { status, canBeBilled }: Pick<OnlineOrder, 'status' | 'canBeBilled'>,
  rights: StepRights,
  secondsLeft: number | null,
): readonly OrderStep[] {
  const can: Readonly<Record<OrderStep, boolean>> = {
    accept: rights.canManage && status === WAITING && (secondsLeft === null || secondsLeft > 0),
    reject: rights.canManage && status === WAITING,
    preparing: rights.canManage && status === ACCEPTED,
    ready: rights.canManage && (status === ACCEPTED || status === PREPARING),
    makeBill: rights.canBill && canBeBilled,
    cancel: rights.canCancel && canBeBilled,
  };
  const steps: readonly OrderStep[] = ['accept', 'reject', 'preparing', 'ready', 'makeBill', 'cancel'];
  return steps.filter((step) => can[step]);
}

export type ReasonKind = 'reject' | 'cancel';

export interface GivenReason {
  readonly code: number | null;
  readonly note: string;
  /** Take no more orders from this phone number. */
  readonly block: boolean;
}

export interface ReasonBody {
  readonly reasonCode: number;
  readonly note: string;
  readonly block?: boolean;
}

export type ReasonProblem = 'pickReason' | 'reasonNoteNeeded';

export const REASON_NOTE_LENGTH = 200;

/** The request's body, or the key of the text that says what is missing. */
export function onlineOrderReasonBody(kind: ReasonKind, given: GivenReason): ReasonBody | ReasonProblem {
  const known: readonly number[] = kind === 'cancel' ? CANCEL_REASONS : REJECT_REASONS;
  const { code } = given;
  if (code === null || !known.includes(code)) return 'pickReason';
  const note = given.note.trim().slice(0, REASON_NOTE_LENGTH);
  if (code === OTHER_REASON && note === '') return 'reasonNoteNeeded';
  return { reasonCode: code, note, ...(kind === 'reject' && { block: code === BLOCK_REASON && given.block }) };
}

const REFUSALS = new Map([
  ['expired', onlineOrdersSaid('errExpired')],
  ['notFound', onlineOrdersSaid('errNotFound')],
  ['badStep', onlineOrdersSaid('errBadStep')],
  ['tooLate', onlineOrdersSaid('errTooLate')],
]);

/** The message for a step that failed. */
export function onlineOrderRefusal(error: unknown, serverNow: number, otherwise: 'errFailed' | 'errLoad' = 'errFailed'): Said {
  if (isNetworkError(error)) return onlineOrdersSaid('errOffline');
  if (!(error instanceof ApiError)) return onlineOrdersSaid(otherwise);
  if (error.reason === 'alreadyHandled') {
    const { handledBy: name } = readOrderRefusal(error.data, serverNow);
    return name === null ? onlineOrdersSaid('errAlreadyHandledNoName') : onlineOrdersSaid('errAlreadyHandled', { name });
  }
  const known = beingBilledOf(error, serverNow) ?? REFUSALS.get(error.reason ?? '');
  return known ?? (error.message === '' ? onlineOrdersSaid(otherwise) : { words: error.message });
}
