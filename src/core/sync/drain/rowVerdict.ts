// Decides what happens to a row after an upload, from the row's counters and the outcome alone; the drain engine stores the
// decision. A row is parked at once only when the server clearly refuses it. Otherwise it waits longer after each try, and is
// parked after too many failures of the same kind, so that a person looks at it.

import { ConflictKind, type Delivery, type OutboxRow, type RetryUpdate, SyncClass } from '../../../contracts/outbox.ts';
import { RetryReason, rejectedByServerText, ServerIdClashText, serverRefusedText } from '../rowRules.ts';
import type { Outcome } from '../uploads/answers.ts';
import { BackoffPolicy, RefusalPolicy } from './backoffPolicy.ts';

export interface Parked {
  readonly kind: ConflictKind;
  readonly message: string;
}

export interface Verdict {
  /** Written first; the counters are kept when the row is parked. */
  readonly retry: RetryUpdate;
  /** Null = the row waits for another try. */
  readonly park: Parked | null;
}

type Counters = Pick<OutboxRow, 'attempts' | 'failures' | 'refusals' | 'nextAttemptAt' | 'lastError'>;

const delayedFrom = (now: number, attempts: number) => now + BackoffPolicy.delayFor(attempts);

/** For every outcome but a delivery. */
export function verdictOf(row: Counters, outcome: Outcome, now: number): Verdict {
  const { failures, refusals, nextAttemptAt } = row;
  const { isMaybeThere } = outcome;
  const attempts = row.attempts + 1;
  const later = delayedFrom(now, attempts);
  const waits = (retry: RetryUpdate): Verdict => ({ retry, park: null });

  switch (outcome.cls) {
    case SyncClass.Offline: {
      const lastError = RetryReason.OFFLINE;
      if (outcome.counted === false) return waits({ attempts: row.attempts, failures, refusals, nextAttemptAt, lastError });
      return waits({ attempts, failures: 0, refusals: 0, nextAttemptAt: later, lastError, isMaybeThere });
    }
    case SyncClass.SessionLost:
      return waits({ attempts: row.attempts, failures, refusals, nextAttemptAt: 0, lastError: RetryReason.SESSION_LOST });
    case SyncClass.Refused: {
      const { code, message } = outcome;
      const counted = { attempts, failures, refusals: refusals + 1, nextAttemptAt: later };
      if (counted.refusals < RefusalPolicy.MAX_REFUSALS) {
        const lastError = serverRefusedText(counted.refusals, RefusalPolicy.MAX_REFUSALS, code, message);
        return waits({ ...counted, lastError });
      }
      const rejected = rejectedByServerText(code, message);
      return { retry: { ...counted, lastError: rejected }, park: { kind: ConflictKind.Unknown, message: rejected } };
    }
    case SyncClass.Permanent: {
      const message = outcome.message ?? '';
      return {
        retry: { attempts, failures, refusals: 0, nextAttemptAt, lastError: message },
        park: { kind: outcome.kind ?? ConflictKind.Unknown, message },
      };
    }
    default: {
      const counted = { attempts, failures: failures + 1, refusals: 0, isMaybeThere };
      if (counted.failures < BackoffPolicy.MAX_ATTEMPTS) {
        return waits({ ...counted, nextAttemptAt: later, lastError: RetryReason.SERVER_UNAVAILABLE });
      }
      const lastError = row.lastError || RetryReason.SERVER_UNAVAILABLE;
      return { retry: { ...counted, nextAttemptAt, lastError }, park: { kind: ConflictKind.Unknown, message: lastError } };
    }
  }
}

export function deliveryOf({ cls, delivery = {} }: Outcome): Delivery {
  if (cls === SyncClass.Delivered) return { ...delivery, needsId: false };
  const serverId = delivery.serverId ?? null;
  return { ...delivery, serverId, needsId: serverId === null };
}

/**
 * For a record that the server has taken, but whose delivery couldn't be stored here. `clash`: the store's message when the
 * server's id belongs to another record here, else null.
 */
export function unrecordedVerdict(row: Counters, clash: string | null, now: number): Verdict {
  const attempts = row.attempts + 1;
  const { failures, refusals, nextAttemptAt } = row;
  const counted = { attempts, failures, refusals, isMaybeThere: true };
  if (clash === null) {
    const lastError = RetryReason.SERVER_UNAVAILABLE; // it is sent again, and the server recognises it by its uuid
    return { retry: { ...counted, nextAttemptAt: delayedFrom(now, attempts), lastError }, park: null };
  }
  const message = `${ServerIdClashText}: ${clash}`;
  return {
    retry: { ...counted, nextAttemptAt, lastError: message },
    park: { kind: ConflictKind.Unknown, message },
  };
}
