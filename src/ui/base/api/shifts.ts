// Opening and closing the drawer, and cash in between. Each record gets its id here, so that one sent twice is the same one.

import type { Log } from '../../../contracts/log.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';
import { storedOnce } from './storedOnce.ts';

export interface ShiftCallsDeps {
  readonly api: ApiClient;
  /** Epoch ms. */
  readonly now: () => number;
  readonly nowUtcStamp: () => string;
  readonly newUuid: () => string;
  readonly log: Log;
}

export interface CashMovement {
  readonly shiftUUID: string;
  /** Above 0 both ways. */
  readonly amount: number;
  readonly comment?: string;
  readonly categoryId?: number | null;
  readonly paymentTypeId?: number | null;
}

export interface ShiftCalls {
  listShifts(): Promise<JsonRecord>;
  openShift(openingCash: number): Promise<JsonRecord>;
  getActiveShiftDetail(): Promise<JsonRecord>;
  closeShift(uuid: string, countedCash: number, reason?: string): Promise<JsonRecord>;
  listCashCategories(): Promise<JsonRecord>;
  listCashPaymentTypes(): Promise<JsonRecord>;
  recordCashIn(movement: CashMovement): Promise<JsonRecord>;
  recordCashOut(movement: CashMovement): Promise<JsonRecord>;
}

const CASH = { in: { type: 1, comment: 'Cash In' }, out: { type: 2, comment: 'Cash Out' } } as const;

export function createShiftCalls({ api, now, nowUtcStamp, newUuid, log }: ShiftCallsDeps): ShiftCalls {
  const postOnce = storedOnce(api.apiPost, log, 'shifts.sentAgain');
  const putOnce = storedOnce(api.apiPut, log, 'shifts.sentAgain');
  const isoNow = () => new Date(now()).toISOString();

  const recordCash = (way: keyof typeof CASH) => (movement: CashMovement) => {
    const { shiftUUID, amount, comment = '', categoryId, paymentTypeId } = movement;
    const stamp = nowUtcStamp();
    return postOnce('/v3/Expense/Create', {
      uuid: newUuid(),
      shiftUUID,
      type: CASH[way].type,
      amount,
      comment: comment.trim() || CASH[way].comment,
      categoryId: categoryId || null,
      paymentTypeId: paymentTypeId || null,
      paymentDate: stamp,
      updatedDate: stamp,
    });
  };

  return Object.freeze<ShiftCalls>({
    listShifts: () => api.apiGet('/v3/Shift/list', { allUsers: true }),
    openShift(cashOnStart) {
      const openedDate = isoNow();
      return postOnce('/v3/Shift/Create', { uuid: newUuid(), cashOnStart, openedDate, updatedDate: openedDate });
    },
    getActiveShiftDetail: () => api.apiGet('/v3/Shift/GetActiveDetail'),
    closeShift(uuid, cashOnEnd, reason = '') {
      const closedDate = isoNow();
      return putOnce('/v3/Shift/Close', {
        uuid,
        cashOnEnd,
        closedDate,
        updatedDate: closedDate,
        reason: reason.trim() || null,
      });
    },
    listCashCategories: () => api.apiGet('/v3/list/Expense/Category'),
    listCashPaymentTypes: () => api.apiGet('/v3/list/Expense/PaymentType'),
    recordCashIn: recordCash('in'),
    recordCashOut: recordCash('out'),
  });
}
