// The cash drawer of the signed-in user: whether it is open, and cash in and out of it. Billing, refunds and the app's root share this one
// answer; the drawer itself is kept by the data worker.

import type { Log } from '../../../contracts/log.ts';
import { ApiErrorType } from '../../../contracts/requests.ts';
import type { Shift } from '../../../rules/shop/shifts/shiftRecord.ts';
import { ApiError } from '../../base/api/apiError.ts';
import type { CashEntry, ShiftCalls } from '../../base/api/shifts.ts';
import { createView, type Shown } from '../../base/desk.ts';
import type { ShopMoney } from '../../base/money.ts';

export interface ShiftView {
  /** Null while no open shift is known. */
  readonly activeShift: Shift | null;
  readonly isLoading: boolean;
}

/**
 * The caller gets a refusal as an error. Amounts are rounded to the shop's own decimals, or the cloud's sums would differ from the screen.
 */
export interface ShiftActions {
  handleOpenShift(openingCash: number): Promise<void>;
  handleCloseShift(countedCash: number, reason?: string): Promise<void>;
  handleCashIn(entry: CashEntry): Promise<void>;
  handleCashOut(entry: CashEntry): Promise<void>;
  /** Reads the open shift; null when there is none or the request failed. Never rejects. */
  refreshShiftDetail(): Promise<Shift | null>;
}

export interface ShiftDeps {
  readonly calls: ShiftCalls;
  readonly money: Pick<ShopMoney, 'roundHalfUp'>;
  readonly log: Log;
}

const NO_SHIFT = /shift does not exist|no active shift/i;

export function createShift({ calls, money, log }: ShiftDeps): Shown<ShiftView> & ShiftActions {
  const { change, ...shown } = createView<ShiftView>({ activeShift: null, isLoading: false });
  let asked = 0; // counts the requests: only the answer to the latest one is used

  async function refreshShiftDetail(): Promise<Shift | null> {
    asked += 1;
    const question = asked;
    change({ isLoading: true });
    const activeShift = await calls.getActiveShiftDetail().catch((error: unknown) => {
      const message = String(error instanceof Error ? error.message : error);
      if (!NO_SHIFT.test(message)) log('shift.notRead', { message });
      return null;
    });
    if (question === asked) change({ activeShift, isLoading: false });
    return activeShift;
  }

  async function whileLoading(work: () => Promise<void>): Promise<void> {
    change({ isLoading: true });
    try {
      await work();
    } finally {
      change({ isLoading: false });
    }
  }

  function shiftId(otherwise: string): string {
    const { activeShift } = shown.view();
    if (!activeShift) throw new ApiError(otherwise, ApiErrorType.BUSINESS_ERROR);
    return activeShift.uuid;
  }

  return Object.freeze({
    ...shown,
    refreshShiftDetail,
    handleOpenShift: (openingCash: number) =>
      whileLoading(async () => {
        await calls.openShift(money.roundHalfUp(openingCash));
        await refreshShiftDetail();
      }),
    async handleCloseShift(countedCash: number, reason = '') {
      const id = shiftId('No active shift to close');
      return whileLoading(async () => {
        await calls.closeShift(id, money.roundHalfUp(countedCash), reason);
        asked += 1; // an answer that is still on its way would show the shift as open
        change({ activeShift: null });
      });
    },
    async handleCashIn(entry: CashEntry) {
      await calls.recordCashIn(shiftId('No active shift for cash in'), entry);
      await refreshShiftDetail();
    },
    async handleCashOut(entry: CashEntry) {
      await calls.recordCashOut(shiftId('No active shift for cash out'), entry);
      await refreshShiftDetail();
    },
  });
}
