import { type KeyboardEvent, useState } from 'react';
import { createScanTail } from '../../../../kit/base/scanTail.ts';

const SHORTEST_CODE = 6; // no quantity and no price is typed that fast at such a length

/** For a field with a number: true when the Enter came from a scanner. The code of the next thing is no answer; the field has its old value again. */
export function useNoScan(putBack: () => void): (event: KeyboardEvent) => boolean {
  const [tail] = useState(() => createScanTail(SHORTEST_CODE));
  return (event) => {
    if (event.key.length === 1) tail.note(event.timeStamp);
    if (event.key !== 'Enter' || !tail.enter(event.timeStamp)) return false;
    event.preventDefault();
    putBack();
    const { target } = event;
    if (target instanceof HTMLInputElement) queueMicrotask(() => target.select()); // the next digit begins a new number
    return true;
  };
}
