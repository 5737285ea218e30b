import { type KeyboardEvent, useState } from 'react';
import { burstOf, isCode } from '../base/burst.ts';
import { giveStrayCode } from '../base/strayCode.tsx';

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
  const [stood] = useState({ before: value });
  return (event) => {
    const { key, currentTarget, nativeEvent } = event;
    const { typed, isFirst, isScan } = burstOf(nativeEvent);
    if (isFirst) stood.before = value;
    const isNextThing = isCode(typed) || (isCount && /^\d+$/.test(typed));
    if (key !== 'Enter' || !isScan || !isNextThing) return false;
    event.preventDefault();
    event.stopPropagation();
    putBack(stood.before);
    queueMicrotask(() => {
      currentTarget.select(); // the next digit begins a new number
      (onScan ?? giveStrayCode)(typed);
    });
    return true;
  };
}
