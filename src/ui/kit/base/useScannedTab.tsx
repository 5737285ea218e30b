import { useEffect } from 'react';
import { createScanTail, isCode } from './scanTail.ts';

/**
 * Some scanners are set to end a code with Tab. It is heard as the Enter of all others: the code would stay where it was typed, for the next one
 * to take its place. Where nobody waits for an Enter it leads to the next field, as such a scanner is meant to.
 */
export function useScannedTab(): void {
  useEffect(() => {
    const tail = createScanTail();
    let typed = '';
    const hear = (event: KeyboardEvent) => {
      const { key, timeStamp, target } = event;
      if (key.length === 1) typed = tail.note(timeStamp) ? key : typed + key;
      if (key !== 'Tab' || !tail.enter(timeStamp) || !(isCode(typed) || /^\d+$/.test(typed))) return; // a word may be completed as fast
      const enter = new KeyboardEvent('keydown', { key: 'Enter', code: 'Enter', bubbles: true, cancelable: true });
      Object.defineProperty(enter, 'timeStamp', { value: timeStamp }); // by which a scan is told from a hand
      if (target?.dispatchEvent(enter)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    };
    addEventListener('keydown', hear, true);
    return () => removeEventListener('keydown', hear, true);
  }, []);
}
