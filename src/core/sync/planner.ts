// Which row goes next, and whether it may go now. The server needs a customer before the customer's bill and a shift's bills
// before its close; what waits for a parked row waits too, and nothing else does.

import { type OutboxRow, OutboxStatus, ROW_BACKOFF_CAP_MS } from '../../contracts/outbox.ts';
import type { Session } from '../../contracts/session.ts';
import { afterUuid, depsOf, isOpenStatus, matchesSession, rowPriority } from './rowRules.ts';

export function sendOrder(rows: readonly OutboxRow[]): OutboxRow[] {
  return rows.toSorted((a, b) => rowPriority(a) - rowPriority(b) || a.createdAt - b.createdAt || a.id - b.id);
}

/** A wait beyond the longest possible one was set before the computer's clock went back; it is over. */
export function backoffOver(nextAttemptAt: number | null | undefined, now: number): boolean {
  const at = nextAttemptAt || 0;
  return at <= now || at > now + ROW_BACKOFF_CAP_MS;
}

export function isSendable(
  row: OutboxRow,
  session: Pick<Session, 'userId' | 'businessId'>,
  now: number,
  ignoreBackoff = false,
): boolean {
  return (
    (row.status === OutboxStatus.Pending || row.status === OutboxStatus.InFlight) &&
    matchesSession(row, session) &&
    (ignoreBackoff || backoffOver(row.nextAttemptAt, now))
  );
}

/** `rowsOfUuid` gives the rows of a record as they stand at this moment. */
export function isBlocked(row: OutboxRow, rowsOfUuid: (uuid: string) => readonly OutboxRow[]): boolean {
  const priority = rowPriority(row);
  return depsOf(row).some((entry) => {
    const strict = afterUuid(entry);
    return rowsOfUuid(strict ?? entry).some(
      (other) => other.id !== row.id && isOpenStatus(other.status) && (strict !== null || rowPriority(other) < priority),
    );
  });
}
