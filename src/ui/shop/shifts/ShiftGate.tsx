import { createContext, type ReactNode, use, useEffect, useEffectEvent, useRef, useState } from 'react';
import { giveStrayCode, useStrayCode } from '../../kit/base/strayCode.tsx';
import { OverlayLoader } from '../../kit/over/OverlayLoader.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useShift } from './ShiftProvider.tsx';
import type { RequireShift } from './shiftGuard.ts';

/** Without the app's root above, an action runs without asking for a shift. */
export const ShiftGuardContext = createContext<RequireShift>((action) => action());
export const useShiftGuard = (): RequireShift => use(ShiftGuardContext);

export interface ShiftGateProps {
  readonly onNoShift: () => void;
  readonly children: ReactNode;
}

/** Shows a screen only while a shift is known to be open. */
export function ShiftGate({ onNoShift, children }: ShiftGateProps) {
  const { t } = useLanguage();
  const { isShiftOpen, refreshShiftDetail } = useShift();
  const [isReady, setReady] = useState(isShiftOpen);
  const sendAway = useEffectEvent(onNoShift);
  const early = useRef<string[]>([]); // barcodes that were scanned before the selling screen is there to take them
  useStrayCode((code) => void (isReady || early.current.push(code)));
  useEffect(() => {
    if (isReady) for (const code of early.current.splice(0)) giveStrayCode(code);
  }, [isReady]);

  useEffect(() => {
    setReady(isShiftOpen);
    if (isShiftOpen) return;
    let isHere = true;
    void refreshShiftDetail().then((shift) => {
      if (!isHere) return;
      if (shift) setReady(true);
      else sendAway();
    });
    return () => {
      isHere = false;
    };
  }, [isShiftOpen, refreshShiftDetail]);

  return isReady ? children : <OverlayLoader show text={t('shift.checkingShift')} />;
}
