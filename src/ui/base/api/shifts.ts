// Opening and closing shifts, and cash movements in between. Each record gets its id here, so that sending it twice creates one record.

import type { Log } from '../../../contracts/log.ts';
import { type CashOption, readCashOption } from '../../../rules/shop/shifts/cashOption.ts';
import { type ListedShift, readListedShift, readShift, type Shift } from '../../../rules/shop/shifts/shiftRecord.ts';
import { isRecord, type JsonRecord } from '../../../rules/values.ts';
import { listIn } from './answer.ts';
import type { ApiClient, ApiPath } from './apiClient.ts';
import { storedOnce } from './storedOnce.ts';

export interface ShiftCallsDeps {
  readonly api: ApiClient;
  /** Epoch ms. */
  readonly now: () => number;
  readonly nowUtcStamp: () => string;
  readonly newUuid: () => string;
  readonly log: Log;
}

export interface CashEntry {
  /** Positive for cash in and for cash out. */
  readonly amount: number;
  readonly comment?: string;
  readonly categoryId?: number | null;
  readonly paymentTypeId?: number | null;
}

export interface ShiftCalls {
  listShifts(): Promise<readonly ListedShift[]>;
  openShift(openingCash: number): Promise<unknown>;
  /** Null when none is open. */
  getActiveShiftDetail(): Promise<Shift | null>;
  closeShift(uuid: string, countedCash: number, reason?: string): Promise<unknown>;
  listCashCategories(): Promise<readonly CashOption[]>;
  listCashPaymentTypes(): Promise<readonly CashOption[]>;
  recordCashIn(shiftUUID: string, entry: CashEntry): Promise<unknown>;
  recordCashOut(shiftUUID: string, entry: CashEntry): Promise<unknown>;
}

const CASH = { in: { type: 1, comment: 'Cash In' }, out: { type: 2, comment: 'Cash Out' } } as const;

function openShiftIn(reply: JsonRecord): Shift | null {
  const { shift, data, summary } = reply;
  if (isRecord(shift) && (shift.shiftExist === true || shift.uuid)) return readShift(shift);
  if (!isRecord(data) && !isRecord(summary)) return null;
  const found = isRecord(data) ? data : reply;
  return readShift({ ...found, ...(isRecord(found.summary) && found.summary) }); // some servers send the figures in an object of their own
}

export function createShiftCalls({ api, now, nowUtcStamp, newUuid, log }: ShiftCallsDeps): ShiftCalls {
  const postOnce = storedOnce(api.apiPost, log, 'shifts.sentAgain');
  const putOnce = storedOnce(api.apiPut, log, 'shifts.sentAgain');
  const isoNow = () => new Date(now()).toISOString();

  const listOptions = async (path: ApiPath) => listIn(await api.apiGet(path), readCashOption).filter(({ id }) => id !== '');

  const recordCash = (way: keyof typeof CASH) => (shiftUUID: string, entry: CashEntry) => {
    const { amount, comment = '', categoryId, paymentTypeId } = entry;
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
    listShifts: async () => listIn(await api.apiGet('/v3/Shift/list', { allUsers: true }), readListedShift),
    openShift(cashOnStart) {
      const openedDate = isoNow();
      return postOnce('/v3/Shift/Create', { uuid: newUuid(), cashOnStart, openedDate, updatedDate: openedDate });
    },
    getActiveShiftDetail: async () => openShiftIn(await api.apiGet('/v3/Shift/GetActiveDetail')),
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
    listCashCategories: () => listOptions('/v3/list/Expense/Category'),
    listCashPaymentTypes: () => listOptions('/v3/list/Expense/PaymentType'),
    recordCashIn: recordCash('in'),
    recordCashOut: recordCash('out'),
  });
}
