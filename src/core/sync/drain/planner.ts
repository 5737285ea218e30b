// Decides which row is uploaded next, and whether it may go now. The server needs a customer before the customer's bill, and a
// shift's bills before its close. Only rows that depend on a parked row wait with it, and the close of a shift doesn't even then:
// otherwise the next shift could never be opened on the server, and everything sold from then on would stay here.

import { EntityType, Op, OutboxStatus, ROW_BACKOFF_CAP_MS } from '../../../contracts/outbox.ts';
import type { Session } from '../../../contracts/session.ts';
import type { RowHead } from '../../db/outbox/openHeads.ts';
import { afterUuid, depsOf, isOpenStatus, matchesSession, rowPriority } from '../rowRules.ts';

export function sendOrder<Row extends RowHead>(rows: readonly Row[]): Row[] {
  return rows.toSorted((a, b) => rowPriority(a) - rowPriority(b) || a.createdAt - b.createdAt || a.id - b.id);
}

/** A wait beyond the longest possible one was set before the computer's clock went back, and counts as over. */
export function backoffOver(nextAttemptAt: number | null | undefined, now: number): boolean {
  const at = nextAttemptAt || 0;
  return at <= now || at > now + ROW_BACKOFF_CAP_MS;
}

export function isSendable(
  row: RowHead,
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

/** A payment's edit and its deletion each wait for the payment's other rows: the older one goes first, or neither ever would. */
const comesLater = (other: RowHead, row: RowHead) => other.entityUuid === row.entityUuid && other.id > row.id;

/** Returns the outbox rows of a record as they are at this moment. */
type RowsOfUuid = (uuid: string) => readonly RowHead[];

function* namedBy(row: RowHead, rowsOfUuid: RowsOfUuid): Generator<RowHead> {
  const priority = rowPriority(row);
  for (const entry of depsOf(row)) {
    const strict = afterUuid(entry);
    for (const other of rowsOfUuid(strict ?? entry)) {
      const goesBefore = strict === null ? rowPriority(other) < priority : !comesLater(other, row);
      if (other.id !== row.id && isOpenStatus(other.status) && goesBefore) yield other;
    }
  }
}

/**
 * True when the close of a shift must not wait for this row: for a parked one, since a person may never see to it, and for one
 * that goes up with a later shift, like a bill of yesterday that was paid today. Rows that wait for the closing shift's own
 * opening count as late too, but the close itself waits for that opening. We assume that the server takes a bill into a shift
 * that is closed there; a bill that it refuses for that stays among the sync problems.
 */
const isLate = (row: RowHead, rowsOfUuid: RowsOfUuid): boolean =>
  row.status === OutboxStatus.Conflict ||
  row.entityType === EntityType.Shift ||
  namedBy(row, rowsOfUuid).some((other) => isLate(other, rowsOfUuid));

function waitedFor(row: RowHead, rowsOfUuid: RowsOfUuid): IteratorObject<RowHead> {
  const named = namedBy(row, rowsOfUuid);
  if (row.op !== Op.Close) return named;
  return named.filter((other) => other.entityUuid === row.entityUuid || !isLate(other, rowsOfUuid));
}

export const isBlocked = (row: RowHead, rowsOfUuid: RowsOfUuid): boolean => !waitedFor(row, rowsOfUuid).next().done;

/**
 * Returns a function that finds the refused row for which a row waits, directly or through others, until a person has seen to it;
 * null when the row will go up by itself. Results are remembered: after a week without the internet, each shift waits for all
 * that was sold in those before, and each row must be looked at only once.
 */
export function createRefusedBefore(rowsOfUuid: RowsOfUuid): (row: RowHead) => RowHead | null {
  const known = new Map<number, RowHead | null>();
  function refusedBefore(row: RowHead): RowHead | null {
    const before = known.get(row.id);
    if (before !== undefined) return before;
    known.set(row.id, null);
    for (const other of waitedFor(row, rowsOfUuid)) {
      const refused = other.status === OutboxStatus.Conflict ? other : refusedBefore(other);
      if (refused) {
        known.set(row.id, refused);
        return refused;
      }
    }
    return null;
  }
  return refusedBefore;
}
