// Which row goes next, and whether it may go now. The server needs a customer before the customer's bill and a shift's bills
// before its close. What waits for a parked row waits too, and nothing else does; a register closes without it, or the next one would
// never open there, and all that is sold from then on would stay here.

import { EntityType, Op, OutboxStatus, ROW_BACKOFF_CAP_MS } from '../../../contracts/outbox.ts';
import type { Session } from '../../../contracts/session.ts';
import type { RowHead } from '../../db/outbox/openHeads.ts';
import { afterUuid, depsOf, isOpenStatus, matchesSession, rowPriority } from '../rowRules.ts';

export function sendOrder<Row extends RowHead>(rows: readonly Row[]): Row[] {
  return rows.toSorted((a, b) => rowPriority(a) - rowPriority(b) || a.createdAt - b.createdAt || a.id - b.id);
}

/** A wait beyond the longest possible one was set before the computer's clock went back; it is over. */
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

/** A note on a payment and its deletion both wait for all that waits of it: they go in the order in which they were made. */
const comesLater = (other: RowHead, row: RowHead) => other.entityUuid === row.entityUuid && other.id > row.id;

/** Gives the rows of a record as they stand at this moment. */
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
 * A close can't wait for it: it goes up when a person has seen to it, which may be never, or with a later register, like a bill of yesterday that was
 * paid today. Whatever hangs on the closing register's own opening finds the close waiting for that, too. That the server takes a bill into a register
 * that is closed there is a guess; one that it refuses for that stays among the sync problems.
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
 * Finds the refused row that one waits for, itself or through others: until a person has seen to that, it stays. Null when it goes up by itself.
 * After a week without the internet each register waits for all that was sold in those before, so every row is looked at once.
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
