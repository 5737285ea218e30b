// Opening the register with the cash that is counted in the drawer. A request that failed may have opened the shift after all, so its state
// is read again before anybody opens a second one.

import { createView } from '../../base/desk.ts';
import { type Said, saidBy } from '../../base/said.ts';
import type { ShiftActions } from './shift.ts';

export interface OpeningView {
  /** As typed. */
  readonly cash: string;
  readonly problem: Said | null;
  readonly busy: boolean;
}

export type OpeningDesk = ReturnType<typeof createOpeningDesk>;

export function createOpeningDesk({
  handleOpenShift,
  refreshShiftDetail,
}: Pick<ShiftActions, 'handleOpenShift' | 'refreshShiftDetail'>) {
  const { change, ...shown } = createView<OpeningView>({ cash: '', problem: null, busy: false });

  return Object.freeze({
    ...shown,
    type: (cash: string) => change({ cash }),
    async openRegister(onOpened: () => void): Promise<void> {
      const { cash, busy } = shown.view();
      if (busy) return;
      const amount = cash.trim() === '' ? Number.NaN : Number(cash);
      if (!(amount >= 0)) return change({ problem: 'shift.validOpeningBalance' });
      change({ problem: null, busy: true });
      // A failed request may be all that led here: a register that is already open is taken over, never opened a second time.
      if (await refreshShiftDetail()) return change({ busy: false });
      try {
        await handleOpenShift(amount);
        change({ cash: '', busy: false });
      } catch (error) {
        await refreshShiftDetail();
        return change({ busy: false, problem: saidBy(error, 'shift.failedOpenShift') });
      }
      onOpened();
    },
  });
}
