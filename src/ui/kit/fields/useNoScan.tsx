import { type KeyboardEvent, useState } from 'react';
import { createScanTail } from '../base/scanTail.ts';

const SHORTEST_CODE = 6; // no quantity and no price is typed that fast at such a length

/**
 * For a field with a number: true when the Enter came from a scanner. The code of the next thing is no amount, and its Enter sends no form off;
 * the field has again what stood in it before the code.
 */
export function useNoScan(value: string, putBack: (value: string) => void): (event: KeyboardEvent<HTMLInputElement>) => boolean {
  const [tail] = useState(() => createScanTail(SHORTEST_CODE));
  const [before] = useState({ value });
  return (event) => {
    const { key, timeStamp, currentTarget } = event;
    if (key.length === 1 && tail.note(timeStamp)) before.value = value;
    if (key !== 'Enter' || !tail.enter(timeStamp)) return false;
    event.preventDefault();
    event.stopPropagation();
    putBack(before.value);
    queueMicrotask(() => currentTarget.select()); // the next digit begins a new number
    return true;
  };
}
