import { useMemo } from 'react';
import { useShop } from '../base/ShopProvider.tsx';
import { openPrintWindow, type PrintWindow } from './openPrintWindow.tsx';

/** Ignores everything that is printed into it. */
const PRESSED_TWICE: PrintWindow = Object.freeze({ isClosed: () => true, print: () => undefined });

/**
 * Like `openPrintWindow`, but ignores a second click until the print dialog has opened: that may take a while, and until then the user
 * can't see that the first click has worked.
 */
export function usePrintWindow(): (width: number, height: number) => PrintWindow | null {
  const { timers } = useShop();
  return useMemo(() => {
    let waiting: PrintWindow | null = null;
    const onShown = () => {
      waiting = null;
    };
    return (width, height) => {
      if (waiting && !waiting.isClosed()) return PRESSED_TWICE;
      waiting = openPrintWindow(width, height, timers, onShown);
      return waiting;
    };
  }, [timers]);
}
