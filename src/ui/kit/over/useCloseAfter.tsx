import { useEffect } from 'react';

/** Calls `onClose` when the time is up. Another `shown` or another function restarts the time; null and an empty text start none. */
export function useCloseAfter(shown: unknown, onClose: () => void, ms: number): void {
  useEffect(() => {
    if (!shown) return;
    const timer = setTimeout(onClose, ms);
    return () => clearTimeout(timer);
  }, [shown, onClose, ms]);
}
