import { createContext, type ReactNode, use, useMemo, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { createShift, type ShiftActions, type ShiftView } from './shift.ts';

export interface ShiftContextValue extends ShiftView, ShiftActions {
  readonly isShiftOpen: boolean;
  /** Shifts whose report was printed automatically. */
  readonly autoPrintedShifts: Set<string>;
}

const ShiftContext = createContext<ShiftContextValue | null>(null);

export function ShiftProvider({ children }: { readonly children: ReactNode }) {
  const { calls, money, log } = useShop();
  const [shift, view] = useDesk(() => createShift({ calls: calls.shifts, money, log }));
  const [autoPrintedShifts] = useState(() => new Set<string>());
  const value = useMemo(
    () => ({ ...shift, ...view, isShiftOpen: view.activeShift !== null, autoPrintedShifts }),
    [shift, view, autoPrintedShifts],
  );
  return <ShiftContext value={value}>{children}</ShiftContext>;
}

export function useShift(): ShiftContextValue {
  const shift = use(ShiftContext);
  if (!shift) throw new Error('useShift must be used inside a <ShiftProvider>');
  return shift;
}
