import { useEffect } from 'react';
import { createScanTail, isCode } from './scanTail.ts';

const FIELD = ':is(input, [contenteditable]):not([type="checkbox"], [type="radio"])';

/**
 * A scanner types wherever the focus is. Its Enter would press the key that happens to have it, answer the question that stands open, or send a
 * form off with the code in it: it does none of that. Who waits for a code hears it all the same.
 */
export function useStrayScan(): void {
  useEffect(() => {
    const tail = createScanTail();
    let typed = '';
    const hear = (event: KeyboardEvent) => {
      const { key, timeStamp, target } = event;
      if (key.length === 1) typed = tail.note(timeStamp) ? key : typed + key;
      if (key !== 'Enter' || !tail.enter(timeStamp) || !(target instanceof Element)) return;
      const sendsForm = event.isTrusted && isCode(typed); // one that stands for a Tab sends none
      if (!target.matches('textarea') && (!target.matches(FIELD) || sendsForm)) event.preventDefault();
    };
    addEventListener('keydown', hear, true);
    return () => removeEventListener('keydown', hear, true);
  }, []);
}
