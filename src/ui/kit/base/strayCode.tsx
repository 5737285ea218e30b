// The code of a thing that was scanned where nobody waits for one: over an amount, a question, a key. It is no number and presses nothing, but
// somebody holds that thing in his hand: the screen that sells hears of it here.

import { useEffect, useEffectEvent } from 'react';

const STRAY_CODE = 'straycode';

export const giveStrayCode = (code: string): void => void dispatchEvent(new CustomEvent(STRAY_CODE, { detail: code }));

export function useStrayCode(take: (code: string) => void): void {
  const hear = useEffectEvent((event: Event) => event instanceof CustomEvent && take(String(event.detail)));
  useEffect(() => {
    const listener = (event: Event) => void hear(event);
    addEventListener(STRAY_CODE, listener);
    return () => removeEventListener(STRAY_CODE, listener);
  }, []);
}
