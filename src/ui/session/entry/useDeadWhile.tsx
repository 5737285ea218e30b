import { type RefObject, useLayoutEffect, useRef } from 'react';
import { makeDead } from '../../kit/base/browser/makeDead.ts';

/** A form that hears nothing while its answer is on the way, and has the focus back where it was when it is refused. */
export function useDeadWhile(busy: boolean): RefObject<HTMLFormElement | null> {
  const form = useRef<HTMLFormElement>(null);
  useLayoutEffect(() => {
    if (busy && form.current) return makeDead([form.current]);
  }, [busy]);
  return form;
}
