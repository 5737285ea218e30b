// Passes on a barcode that was scanned while no field waited for one: into an amount, a question or a button. It must not act as a number
// or a click there, but somebody holds that item in his hand, so the selling screen is told.

import { useEffectEvent, useLayoutEffect } from 'react';

/** A scanner has typed into a text field. That may be intended, such as a serial number in a note. */
export interface WrittenCode {
  readonly field: Element;
  /** Removes the code from the field and restores the text before it. */
  readonly takeOut: () => void;
}

interface StrayCode {
  readonly code: string;
  readonly written: WrittenCode | null;
}

const STRAY_CODE = 'straycode';

export function giveStrayCode(code: string, written: WrittenCode | null = null): void {
  dispatchEvent(new CustomEvent<StrayCode>(STRAY_CODE, { detail: { code, written } }));
}

export function useStrayCode(take: (code: string, written: WrittenCode | null) => void): void {
  const hear = useEffectEvent(({ code, written }: StrayCode) => take(code, written));
  // A layout effect, so that the listener is there before the normal effects of a new screen pass on their codes.
  useLayoutEffect(() => {
    const listener = (event: Event) => event instanceof CustomEvent && hear(event.detail);
    addEventListener(STRAY_CODE, listener);
    return () => removeEventListener(STRAY_CODE, listener);
  }, []);
}
