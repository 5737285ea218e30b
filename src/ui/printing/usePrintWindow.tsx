import { useMemo } from 'react';
import { useShop } from '../base/ShopProvider.tsx';
import { openPrintWindow, type PrintWindow } from './openPrintWindow.tsx';

/** Nothing is drawn in it. */
const PRESSED_TWICE: PrintWindow = Object.freeze({ isClosed: () => true, print: () => undefined });

/**
 * As `openPrintWindow`. Until the print box has come, which may take its time, nothing shows that the button was heard; pressed again it means the
 * same paper.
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
