// Pauses the uploads while a sum is read from the server: this computer can only add its own rows to that sum when it is certain
// which of them the server has counted. The pause lasts no longer than a cashier can wait. Rows that were sent earlier without a
// clear answer stay in doubt even then.

import type { Clock } from '../../contracts/clock.ts';
import { OutboxStatus } from '../../contracts/outbox.ts';
import { isMaybeSent, type RowHead } from '../db/outbox/openHeads.ts';
import { lost } from '../quietly.ts';
import type { HandlerDeps } from './handlerTypes.ts';

export interface UploadHold {
  /** False when the uploads could not be paused in time: they then go on during the read. */
  readonly isHeld: boolean;
  /** Epoch ms: rows that were uploaded from then on may be missing in the server's figure. */
  readonly startedAt: number;
  /** Runs `answer` and then lets the uploads go on, also when it throws. */
  thenRelease<T>(answer: () => T): T;
}

export interface HoldLimits {
  readonly waitMs: number;
  /** The pause ends by itself after this time. */
  readonly maxHoldMs: number;
}

export const UPLOADING_TRY_AGAIN = 'This is being uploaded right now. Please try again in a moment.';

/** With more waiting rows than this, a running upload doesn't end within any wait, so the read doesn't wait for it. */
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

/** For a read on which no waiting row has an effect. */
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

/** The open rows that the server may already have. */
export function maybeSentOf({ openHeads }: Pick<HandlerDeps, 'openHeads'>, businessId: number): RowHead[] {
  return openHeads({ businessId }).filter(isMaybeSent);
}
