import { type KeyboardEvent, useState } from 'react';
import { createScanTail } from '../base/scanTail.ts';

const WRITTEN_IN = ':is(input, textarea, [contenteditable]):not([type="checkbox"], [type="radio"])';

/**
 * Who scans the next thing while a question stands has not answered it: the Enter behind the code presses no key of what lies open. Given to
 * its `onKeyDownCapture`.
 */
export function useScannerUnheard(): (event: KeyboardEvent) => void {
  const [tail] = useState(createScanTail);
  return (event) => {
    const { key, timeStamp, target } = event;
    if (target instanceof Element && target.matches(WRITTEN_IN)) return;
    if (key.length === 1) tail.note(timeStamp);
    if (key !== 'Enter' || !tail.enter(timeStamp)) return;
    event.preventDefault();
    event.stopPropagation();
  };
}
