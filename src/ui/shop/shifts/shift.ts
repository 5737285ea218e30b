// The drawer of whoever is signed in: whether it is open, and cash in and out of it. Billing, refunds and the root all ask, so one answer
// is kept for them; the drawer itself is the data worker's.

import type { Log } from '../../../contracts/log.ts';
import { isRecord, type JsonRecord } from '../../../rules/values.ts';
import type { CashMovement, ShiftCalls } from '../../base/api/shifts.ts';
import { createView, type Shown } from '../../base/desk.ts';
import type { ShopMoney } from '../../base/money.ts';

export interface ShiftView {
  /** Null while none is open, or none is known of. */
  readonly activeShift: JsonRecord | null;
  readonly shiftSummary: JsonRecord | null;
  readonly isLoading: boolean;
}

export type CashEntry = Omit<CashMovement, 'shiftUUID'>;

/** What is refused reaches the caller as an error. Cash is counted in the shop's own decimals: the cloud would differ from the screen. */
export interface ShiftActions {
  handleOpenShift(openingCash: number): Promise<JsonRecord>;
  handleCloseShift(countedCash: number, reason?: string): Promise<JsonRecord>;
  handleCashIn(entry: CashEntry): Promise<JsonRecord>;
  handleCashOut(entry: CashEntry): Promise<JsonRecord>;
  /** The shift that is open now; null when there is none or it can't be told. Never fails. */
  refreshShiftDetail(): Promise<JsonRecord | null>;
}

export interface ShiftDeps {
  readonly calls: ShiftCalls;
  readonly money: Pick<ShopMoney, 'roundHalfUp'>;
  readonly log: Log;
}

const NO_SHIFT = /shift does not exist|no active shift/i;
const NONE = { activeShift: null, shiftSummary: null };

const recordOrNull = (value: unknown) => (isRecord(value) ? value : null);

/** What the answer says of the shift, in the words of the newer ones. */
export function shiftIn(reply: JsonRecord): Pick<ShiftView, 'activeShift' | 'shiftSummary'> {
  const { shift, data, summary } = reply;
  if (isRecord(shift) && (shift.shiftExist === true || shift.uuid)) {
    const shown = {
      ...shift,
      sequenceNo: shift.sequenceNo ?? shift.shiftNumber,
      openingBalance: shift.openingBalance ?? shift.cashOnStart,
      shiftOpenedUserDisplayName: shift.shiftOpenedUserDisplayName ?? shift.shiftOpenedUser,
    };
    return { activeShift: shown, shiftSummary: shown };
  }
  if (isRecord(data)) return { activeShift: data, shiftSummary: recordOrNull(data.summary) ?? data };
  return isRecord(summary) ? { activeShift: reply, shiftSummary: summary } : NONE;
}

export function createShift({ calls, money, log }: ShiftDeps): Shown<ShiftView> & ShiftActions {
  const { change, ...shown } = createView<ShiftView>({ ...NONE, isLoading: false });
  let asked = 0; // only the answer to the last question counts

  async function refreshShiftDetail(): Promise<JsonRecord | null> {
    asked += 1;
    const question = asked;
    change({ isLoading: true });
    const found = await calls.getActiveShiftDetail().then(shiftIn, (error: unknown) => {
      const message = String(error instanceof Error ? error.message : error);
      if (!NO_SHIFT.test(message)) log('shift.notRead', { message });
      return NONE;
    });
    if (question === asked) change({ ...found, isLoading: false });
    return found.activeShift;
  }

  async function whileLoading<T>(work: () => Promise<T>): Promise<T> {
    change({ isLoading: true });
    try {
      return await work();
    } finally {
      change({ isLoading: false });
    }
  }

  function shiftId(otherwise: string): string {
    const { activeShift } = shown.view();
    if (!activeShift) throw new Error(otherwise);
    return String(activeShift.shiftUUID ?? activeShift.uuid);
  }

  return Object.freeze({
    ...shown,
    refreshShiftDetail,
    handleOpenShift: (openingCash: number) =>
      whileLoading(async () => {
        const reply = await calls.openShift(money.roundHalfUp(openingCash));
        await refreshShiftDetail();
        return reply;
      }),
    async handleCloseShift(countedCash: number, reason = '') {
      const id = shiftId('No active shift to close');
      return whileLoading(async () => {
        const reply = await calls.closeShift(id, money.roundHalfUp(countedCash), reason);
        asked += 1; // what is still being read was open
        change(NONE);
        return reply;
      });
    },
    async handleCashIn(entry: CashEntry) {
      const reply = await calls.recordCashIn({ ...entry, shiftUUID: shiftId('No active shift for cash in') });
      await refreshShiftDetail();
      return reply;
    },
    async handleCashOut(entry: CashEntry) {
      const reply = await calls.recordCashOut({ ...entry, shiftUUID: shiftId('No active shift for cash out') });
      await refreshShiftDetail();
      return reply;
    },
  });
}
