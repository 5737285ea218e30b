// Closing a shift: the drawer is counted, and the cashier sees the difference before anything is closed.

import { createView } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { ShiftActions } from '../shift.ts';

export interface ClosingView {
  /** As typed. */
  readonly cash: string;
  readonly notes: string;
  readonly problem: Said | null;
  readonly busy: boolean;
}

export type ClosingDesk = ReturnType<typeof createClosingDesk>;

export function createClosingDesk({ handleCloseShift }: Pick<ShiftActions, 'handleCloseShift'>) {
  const empty: ClosingView = { cash: '', notes: '', problem: null, busy: false };
  const { change, ...shown } = createView<ClosingView>(empty);

  return Object.freeze({
    ...shown,
    set: (fields: Partial<Pick<ClosingView, 'cash' | 'notes'>>) => change(fields),
    async closeRegister(onClosed: (counted: { readonly countedCash: number; readonly notes: string }) => void): Promise<void> {
      const { cash, notes, busy } = shown.view();
      if (busy) return;
      const countedCash = cash.trim() === '' ? Number.NaN : Number(cash);
      if (!(countedCash >= 0)) return change({ problem: 'shift.enterCountedCash' });
      change({ problem: null, busy: true });
      try {
        await handleCloseShift(countedCash, notes);
      } catch (error) {
        return change({ busy: false, problem: saidBy(error, 'shift.failedCloseShift') });
      }
      change(empty);
      onClosed({ countedCash, notes });
    },
  });
}
