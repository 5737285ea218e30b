import { useEffect } from 'react';
import { type TypedField, writeInto } from './browser/writeInto.ts';
import { burstOf, isCode } from './burst.ts';
import { giveStrayCode } from './strayCode.tsx';

const NO_TEXT: ReadonlySet<string> = new Set(['checkbox', 'radio']);

const isTypedInto = (target: unknown): target is TypedField =>
  target instanceof HTMLTextAreaElement || (target instanceof HTMLInputElement && !NO_TEXT.has(target.type));

/**
 * A scanner types wherever the focus is, and ends with Enter. This hook keeps that Enter from pressing the focused button, answering an
 * open question, or submitting a form with the code in it. Fields that wait for a code still receive it; a code that no field takes is
 * passed on to the selling screen.
 */
export function useStrayScan(): void {
  useEffect(() => {
    let begun: EventTarget | null = null; // the element in which the scanner began to type
    let before = ''; // the text of that element before the scan
    let stray = ''; // the scanned code, in case no element below handles the key

    const hear = (event: KeyboardEvent) => {
      const { key, target } = event;
      const { typed, isFirst, isScan } = burstOf(event);
      if (isFirst) {
        begun = target;
        before = isTypedInto(target) ? target.value : '';
      }
      stray = '';
      if (key !== 'Enter' || !isScan) return;
      const sendsForm = event.isTrusted && isCode(typed); // an Enter that was created from a Tab submits nothing
      const isText = target instanceof HTMLTextAreaElement;
      if (!isText && (!isTypedInto(target) || sendsForm)) event.preventDefault();
      if (isCode(typed) || /^\d+$/.test(typed)) stray = typed;
    };
    const give = (event: KeyboardEvent) => {
      const { key, target: field } = event;
      if (key !== 'Enter' || stray === '') return;
      const takeOut = () => {
        event.preventDefault(); // otherwise a new line would replace the code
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
