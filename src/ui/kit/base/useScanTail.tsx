import { useLayoutEffect, useState } from 'react';
import { createScanTail, type ScanTail } from './scanTail.ts';

/** For a field that a scan finds from anywhere: its first letters are pressed before the field has the focus, and belong to the code. */
export function useScanTail(): ScanTail {
  const [tail] = useState(createScanTail);
  useLayoutEffect(() => {
    const hear = ({ key, timeStamp }: KeyboardEvent) => {
      if (key.length === 1) tail.note(timeStamp);
    };
    addEventListener('keydown', hear, true);
    return () => removeEventListener('keydown', hear, true);
  }, [tail]);
  return tail;
}
