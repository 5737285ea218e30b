// A figure that the server adds up can only be completed here while it is certain which rows it holds. So the uploads rest during
// such a read, for as long as a cashier can wait; and what was sent before without a clear answer stays in doubt even then.

import type { Clock } from '../../contracts/clock.ts';
import { isMaybeSent, type RowHead } from '../db/outbox/openHeads.ts';
import { lost } from '../quietly.ts';
import { openHeadsOf } from './handlerFrame.ts';
import type { HandlerDeps } from './handlerTypes.ts';

export interface UploadHold {
  /** False when the uploads could not be paused in time: the read goes ahead beside them. */
  readonly isHeld: boolean;
  /** Epoch ms: what was uploaded from then on may be missing in the server's figure. */
  readonly startedAt: number;
  /** Answers, and lets the uploads go on whatever comes of it. */
  thenRelease<T>(answer: () => T): T;
}

export interface HoldLimits {
  readonly waitMs: number;
  /** A pause that nobody ends is over by then. */
  readonly maxHoldMs: number;
}

export async function holdUploads(
  deps: Pick<HandlerDeps, 'holdUploads'>,
  clock: Pick<Clock, 'now'>,
  limits: HoldLimits,
): Promise<UploadHold> {
  const release = (await deps.holdUploads?.(limits).catch(lost(null))) ?? null;
  return {
    isHeld: release !== null,
    // A row delivered in this very millisecond was delivered before the read.
    startedAt: clock.now() + (release ? 1 : 0),
    thenRelease(answer) {
      try {
        return answer();
      } finally {
        release?.();
      }
    },
  };
}

/** The open rows that the server may have all the same. */
export function maybeSentOf(deps: Pick<HandlerDeps, 'outbox' | 'openHeads'>, businessId: number): RowHead[] {
  return openHeadsOf(deps, businessId).filter(isMaybeSent);
}
