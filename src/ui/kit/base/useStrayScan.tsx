import { useEffect } from 'react';
import { burstOf, isCode } from './burst.ts';
import { giveStrayCode } from './strayCode.tsx';

const FIELD = ':is(input, [contenteditable]):not([type="checkbox"], [type="radio"])';

/**
 * A scanner types wherever the focus is. Its Enter would press the key that happens to have it, answer the question that stands open, or send a
 * form off with the code in it: it does none of that. Who waits for a code hears it all the same.
 */
export function useStrayScan(): void {
  useEffect(() => {
    let stray = ''; // unless somebody below takes it
    const hear = (event: KeyboardEvent) => {
      const { key, target } = event;
      const { typed, isScan } = burstOf(event);
      stray = '';
      if (key !== 'Enter' || !isScan || !(target instanceof Element)) return;
      const sendsForm = event.isTrusted && isCode(typed); // one that stands for a Tab sends none
      if (!target.matches('textarea') && (!target.matches(FIELD) || sendsForm)) event.preventDefault();
      if (!target.matches(`textarea, ${FIELD}`) && (isCode(typed) || /^\d+$/.test(typed))) stray = typed;
    };
    const give = ({ key }: KeyboardEvent) => {
      if (key === 'Enter' && stray !== '') giveStrayCode(stray);
    };
    addEventListener('keydown', hear, true);
    addEventListener('keydown', give);
    return () => {
      removeEventListener('keydown', hear, true);
      removeEventListener('keydown', give);
    };
  }, []);
}
