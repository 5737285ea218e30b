// The code of a thing that was scanned where nobody waits for one: over an amount, a question, a button. It is no number and presses nothing, but
// somebody holds that thing in his hand: the screen that sells hears of it here.

import { useEffectEvent, useLayoutEffect } from 'react';

/** The scanner has typed into a field for words. It may be meant: the number of a device in a note. */
export interface WrittenCode {
  readonly field: Element;
  /** The field has again what stood in it before. */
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
  // With the first picture: what a screen has brought along is given by its effects.
  useLayoutEffect(() => {
    const listener = (event: Event) => event instanceof CustomEvent && hear(event.detail);
    addEventListener(STRAY_CODE, listener);
    return () => removeEventListener(STRAY_CODE, listener);
  }, []);
}
