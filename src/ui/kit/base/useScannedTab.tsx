import { useEffect } from 'react';
import { burstOf, isCode, standsFor } from './burst.ts';

/**
 * Some scanners are set to end a code with Tab. It is treated as the Enter of all other scanners; otherwise the code would stay in its
 * field until the next one replaced it. Where nothing handles an Enter, the focus moves to the next field, as such a scanner expects.
 */
export function useScannedTab(): void {
  useEffect(() => {
    const hear = (event: KeyboardEvent) => {
      const { key, target } = event;
      const { typed, isScan } = burstOf(event);
      if (key !== 'Tab' || !isScan || !(isCode(typed) || /^\d+$/.test(typed))) return; // a completed word may arrive as fast as a code
      const enter = new KeyboardEvent('keydown', { key: 'Enter', code: 'Enter', bubbles: true, cancelable: true });
      standsFor(enter, event);
      if (target?.dispatchEvent(enter)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    };
    addEventListener('keydown', hear, true);
    return () => removeEventListener('keydown', hear, true);
  }, []);
}
