// Scrolls the preview to the first part that has changed, because a receipt is longer than its preview. It is rendered beside the receipt,
// which is drawn later than the preview around it.

import { useEffect, useEffectEvent, useRef } from 'react';
import { bringIntoSight } from '../../../../kit/base/browser/bringIntoSight.ts';

export interface ChangeInSightProps {
  /** Another value whenever somebody changes a setting. Parts that change by themselves, such as the time, must not scroll the preview. */
  readonly changed: string;
  readonly roll: () => Element | null;
  /** The parts of the receipt from top to bottom. */
  readonly parts: () => readonly Element[];
}

export function ChangeInSight({ changed, roll, parts }: ChangeInSightProps) {
  const before = useRef<readonly string[] | null>(null);
  const look = useEffectEvent(() => {
    const now = parts();
    const drawn = now.map(({ outerHTML }) => outerHTML);
    const last = before.current;
    before.current = drawn;
    if (last === null || last.join() === drawn.join()) return;
    const at = drawn.findIndex((part, index) => part !== last[index]);
    bringIntoSight(roll(), now.at(at)); // -1, the last part, when the end was removed
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: `changed` only says when to look
  useEffect(() => look(), [changed]);
  return null;
}
