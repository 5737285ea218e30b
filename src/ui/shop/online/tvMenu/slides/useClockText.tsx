import { useEffect, useState } from 'react';
import { clockText } from './clockText.ts';

const TICK_MS = 15_000; // never a minute behind for long

/** The time of day, as long as somebody looks. */
export function useClockText(): string {
  const [text, setText] = useState(() => clockText(new Date()));
  useEffect(() => {
    const tick = setInterval(() => setText(clockText(new Date())), TICK_MS);
    return () => clearInterval(tick);
  }, []);
  return text;
}
