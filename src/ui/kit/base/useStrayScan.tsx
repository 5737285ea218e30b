import { useEffect } from 'react';
import { type TypedField, writeInto } from './browser/writeInto.ts';
import { burstOf, isCode } from './burst.ts';
import { giveStrayCode } from './strayCode.tsx';

const NO_TEXT: ReadonlySet<string> = new Set(['checkbox', 'radio']);

const isTypedInto = (target: unknown): target is TypedField =>
  target instanceof HTMLTextAreaElement || (target instanceof HTMLInputElement && !NO_TEXT.has(target.type));

/**
 * A scanner types wherever the focus is. Its Enter would press the button that happens to have it, answer the question that stands open, or send a
 * form off with the code in it: it does none of that. Who waits for a code hears it all the same; of one that nobody takes the selling screen is told.
 */
export function useStrayScan(): void {
  useEffect(() => {
    let begun: EventTarget | null = null; // where the scanner has begun to type
    let before = ''; // what stood there
    let stray = ''; // unless somebody below takes it

    const hear = (event: KeyboardEvent) => {
      const { key, target } = event;
      const { typed, isFirst, isScan } = burstOf(event);
      if (isFirst) {
        begun = target;
        before = isTypedInto(target) ? target.value : '';
      }
      stray = '';
      if (key !== 'Enter' || !isScan) return;
      const sendsForm = event.isTrusted && isCode(typed); // one that stands for a Tab sends none
      const isText = target instanceof HTMLTextAreaElement;
      if (!isText && (!isTypedInto(target) || sendsForm)) event.preventDefault();
      if (isCode(typed) || /^\d+$/.test(typed)) stray = typed;
    };
    const give = (event: KeyboardEvent) => {
      const { key, target: field } = event;
      if (key !== 'Enter' || stray === '') return;
      const takeOut = () => {
        event.preventDefault(); // or a new line comes in its place
        if (isTypedInto(field)) writeInto(field, begun === field ? before : '');
      };
      giveStrayCode(stray, isTypedInto(field) ? { field, takeOut } : null);
    };
    addEventListener('keydown', hear, true);
    addEventListener('keydown', give);
    return () => {
      removeEventListener('keydown', hear, true);
      removeEventListener('keydown', give);
    };
  }, []);
}
