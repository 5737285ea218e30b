import { useEffect } from 'react';
import { burstOf, isCode, standsFor } from './burst.ts';

/**
 * Some scanners are set to end a code with Tab. It is heard as the Enter of all others: the code would stay where it was typed, for the next one
 * to take its place. Where nobody waits for an Enter it leads to the next field, as such a scanner is meant to.
 */
export function useScannedTab(): void {
  useEffect(() => {
    const hear = (event: KeyboardEvent) => {
      const { key, target } = event;
      const { typed, isScan } = burstOf(event);
      if (key !== 'Tab' || !isScan || !(isCode(typed) || /^\d+$/.test(typed))) return; // a word may be completed as fast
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
