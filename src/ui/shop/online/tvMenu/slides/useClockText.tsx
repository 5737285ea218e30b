import { useEffect, useState } from 'react';
import { clockText } from './clockText.ts';

const TICK_MS = 15_000; // ms, so that the clock is never far behind

/** The time of day, updated as long as it is shown. */
export function useClockText(): string {
  const [text, setText] = useState(() => clockText(new Date()));
  useEffect(() => {
    const tick = setInterval(() => setText(clockText(new Date())), TICK_MS);
    return () => clearInterval(tick);
  }, []);
  return text;
}
