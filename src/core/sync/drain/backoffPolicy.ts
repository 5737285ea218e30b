// How long one row waits after a failed upload, and after how many it is parked. This delays only that row; when the server
// itself is out of reach, the server back-off delays all of them.

import { MAX_ATTEMPTS, REFUSALS_TO_PARK, ROW_BACKOFF_BASE_MS, ROW_BACKOFF_CAP_MS } from '../../../contracts/outbox.ts';

const MAX_DOUBLINGS = 20; // far beyond the cap, and still a safe number

export const BackoffPolicy = Object.freeze({
  BASE_MILLIS: ROW_BACKOFF_BASE_MS,
  MAX_MILLIS: ROW_BACKOFF_CAP_MS,
  MAX_ATTEMPTS,
  /** `attempts` counts the try just made. */
  delayFor(attempts: number): number {
    const doublings = Number.isFinite(attempts) ? Math.trunc(attempts) - 1 : 0;
    return Math.min(ROW_BACKOFF_CAP_MS, ROW_BACKOFF_BASE_MS * 2 ** Math.min(MAX_DOUBLINGS, Math.max(0, doublings)));
  },
});

export const RefusalPolicy = Object.freeze({ MAX_REFUSALS: REFUSALS_TO_PARK });
