import { type KeyboardEvent, useState } from 'react';
import { createScanTail, isCode } from '../base/scanTail.ts';

export interface NoScanOptions {
  /** The amount is a number of pieces: nobody types a thousand of them in one burst, so a code may have as few digits. */
  readonly isCount?: boolean | undefined;
  readonly onScan?: ((code: string) => void) | undefined;
}

/**
 * For a field with an amount or a name: true when the Enter came from a scanner. The code of the next thing is neither, and its Enter keeps
 * nothing and sends no form off; the field has again what stood in it before the code. `onScan` gets the code after that.
 */
export function useNoScan(
  value: string,
  putBack: (value: string) => void,
  { isCount = false, onScan }: NoScanOptions = {},
): (event: KeyboardEvent<HTMLInputElement>) => boolean {
  const [tail] = useState(createScanTail);
  const [burst] = useState({ before: value, typed: '' });
  const isNextThing = () => isCode(burst.typed) || (isCount && /^\d+$/.test(burst.typed));
  return (event) => {
    const { key, timeStamp, currentTarget } = event;
    if (key.length === 1) {
      if (tail.note(timeStamp)) Object.assign(burst, { before: value, typed: '' });
      burst.typed += key;
    }
    if (key !== 'Enter' || !tail.enter(timeStamp) || !isNextThing()) return false;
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
