import { type KeyboardEvent, useState } from 'react';
import { createScanTail, isCode } from '../base/scanTail.ts';

/**
 * For a field with an amount or a name: true when the Enter came from a scanner. The code of the next thing is neither, and its Enter keeps
 * nothing and sends no form off; the field has again what stood in it before the code. `onScan` gets the code after that.
 */
export function useNoScan(
  value: string,
  putBack: (value: string) => void,
  onScan?: (code: string) => void,
): (event: KeyboardEvent<HTMLInputElement>) => boolean {
  const [tail] = useState(createScanTail);
  const [burst] = useState({ before: value, typed: '' });
  return (event) => {
    const { key, timeStamp, currentTarget } = event;
    if (key.length === 1) {
      if (tail.note(timeStamp)) Object.assign(burst, { before: value, typed: '' });
      burst.typed += key;
    }
    if (key !== 'Enter' || !tail.enter(timeStamp) || !isCode(burst.typed)) return false;
    event.preventDefault();
    event.stopPropagation();
    putBack(burst.before);
    const { typed } = burst;
    queueMicrotask(() => {
      currentTarget.select(); // the next digit begins a new number
      onScan?.(typed);
    });
    return true;
  };
}
