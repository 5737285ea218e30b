// A receipt is longer than its preview, and whoever changes its end wants to see its end. So the first part that is not as it was comes into
// sight. It stands beside the receipt, since that is drawn later than the preview around it.

import { useEffect, useEffectEvent, useRef } from 'react';
import { bringIntoSight } from '../../../../kit/base/browser/bringIntoSight.ts';

export interface ChangeInSightProps {
  /** Another value whenever somebody has set something. What changes by itself, as the time does, is nothing to look at. */
  readonly changed: string;
  readonly roll: () => Element | null;
  /** As they are read, from top to bottom. */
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
    bringIntoSight(roll(), now.at(at)); // -1: the end was taken off
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it only says when to look
  useEffect(() => look(), [changed]);
  return null;
}
