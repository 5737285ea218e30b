import { useEffect } from 'react';

/** Closes `shown` when its time is up. Another one, or another function, starts the time anew; null and an empty text arm nothing. */
export function useCloseAfter(shown: unknown, onClose: () => void, ms: number): void {
  useEffect(() => {
    if (!shown) return;
    const timer = setTimeout(onClose, ms);
    return () => clearTimeout(timer);
  }, [shown, onClose, ms]);
}
