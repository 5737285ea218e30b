import { useEffect, useState } from 'react';

const BUSY_SIGN_MS = 200; // quicker answers would only flicker

/** True once `on` has been true for `ms`; false again at once. */
export function useAfter(on: boolean, ms: number = BUSY_SIGN_MS): boolean {
  const [passed, setPassed] = useState(false);
  useEffect(() => {
    if (!on) return;
    const timer = setTimeout(() => setPassed(true), ms);
    return () => {
      clearTimeout(timer);
      setPassed(false);
    };
  }, [on, ms]);
  return on && passed;
}
