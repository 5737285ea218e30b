// A figure that the server adds up can only be completed here while it is certain which rows it holds. So the uploads rest during
// such a read, for as long as a cashier can wait; and what was sent before without a clear answer stays in doubt even then.

import type { Clock } from '../../contracts/clock.ts';
import { OutboxStatus } from '../../contracts/outbox.ts';
import { isMaybeSent, type RowHead } from '../db/outbox/openHeads.ts';
import { lost } from '../quietly.ts';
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

export const UPLOADING_TRY_AGAIN = 'This is being uploaded right now. Please try again in a moment.';

/** More rows than these aren't uploaded within any wait: with uploads under way, it would be for nothing. */
const ROWS_WORTH_WAITING = 20;

function holdOf(release: (() => void) | null, clock: Pick<Clock, 'now'>): UploadHold {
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

/** For a read that no waiting row concerns. */
export const withoutHold = (clock: Pick<Clock, 'now'>): UploadHold => holdOf(null, clock);

export async function holdUploads(
  deps: Pick<HandlerDeps, 'holdUploads' | 'openHeads'>,
  businessId: number,
  clock: Pick<Clock, 'now'>,
  limits: HoldLimits,
): Promise<UploadHold> {
  const waiting = deps.openHeads({ businessId }).filter(({ status }) => status === OutboxStatus.Pending);
  const waitMs = waiting.length > ROWS_WORTH_WAITING ? 0 : limits.waitMs;
  const release = await deps.holdUploads({ ...limits, waitMs }).catch(lost(null));
  return holdOf(release, clock);
}

/** The open rows that the server may have all the same. */
export function maybeSentOf({ openHeads }: Pick<HandlerDeps, 'openHeads'>, businessId: number): RowHead[] {
  return openHeads({ businessId }).filter(isMaybeSent);
}
