// Which row goes next, and whether it may go now. The server needs a customer before the customer's bill and a shift's bills
// before its close. What waits for a parked row waits too, and nothing else does; a register closes without it, or the next one would
// never open there, and all that is sold from then on would stay here.

import { Op, OutboxStatus, ROW_BACKOFF_CAP_MS } from '../../../contracts/outbox.ts';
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

function waitsForAny(row: RowHead, rowsOfUuid: RowsOfUuid, counts: (other: RowHead) => boolean): boolean {
  const priority = rowPriority(row);
  return depsOf(row).some((entry) => {
    const strict = afterUuid(entry);
    return rowsOfUuid(strict ?? entry).some(
      (other) =>
        other.id !== row.id &&
        isOpenStatus(other.status) &&
        (strict === null ? rowPriority(other) < priority : !comesLater(other, row)) &&
        counts(other),
    );
  });
}

/** It goes up when a person has seen to it, which may be never, or after the close itself: a bill of yesterday that was paid today. */
const isStuck = (row: RowHead, close: RowHead, rowsOfUuid: RowsOfUuid): boolean =>
  row.status === OutboxStatus.Conflict ||
  row.id === close.id ||
  waitsForAny(row, rowsOfUuid, (other) => isStuck(other, close, rowsOfUuid));

function waitsFor(row: RowHead, rowsOfUuid: RowsOfUuid, counts: (other: RowHead) => boolean): boolean {
  const isClosedWithout = (other: RowHead) =>
    row.op === Op.Close && other.entityUuid !== row.entityUuid && isStuck(other, row, rowsOfUuid);
  return waitsForAny(row, rowsOfUuid, (other) => !isClosedWithout(other) && counts(other));
}

export const isBlocked = (row: RowHead, rowsOfUuid: RowsOfUuid): boolean => waitsFor(row, rowsOfUuid, () => true);

/** Not for a moment, but until a person has seen to what the server refused. */
export const waitsForPerson = (row: RowHead, rowsOfUuid: RowsOfUuid): boolean =>
  waitsFor(row, rowsOfUuid, (other) => other.status === OutboxStatus.Conflict || waitsForPerson(other, rowsOfUuid));
