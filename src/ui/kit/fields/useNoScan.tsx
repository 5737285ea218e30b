import { type KeyboardEvent, useState } from 'react';
import { burstOf, isCode } from '../base/burst.ts';
import { giveStrayCode } from '../base/strayCode.tsx';

export interface NoScanOptions {
  /** For a number of pieces: nobody types a thousand of them at once, so even a few digits in one burst count as a code. */
  readonly isCount?: boolean | undefined;
  readonly onScan?: ((code: string) => void) | undefined;
}

/**
 * For a field with an amount or a name. Returns true when the Enter came from a scanner: the code of the next product is no value for this
 * field, so the Enter neither saves nor submits, and the field gets back its text from before the code. After that, `onScan` receives the
 * code.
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
