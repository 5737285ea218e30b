import { type RefObject, useLayoutEffect, useRef } from 'react';
import { makeDead } from '../../kit/base/browser/makeDead.ts';

/** Disables a form while its answer is awaited; afterwards the focus returns to where it was. */
export function useDeadWhile(busy: boolean): RefObject<HTMLFormElement | null> {
  const form = useRef<HTMLFormElement>(null);
  useLayoutEffect(() => {
    if (busy && form.current) return makeDead([form.current]);
  }, [busy]);
  return form;
}
