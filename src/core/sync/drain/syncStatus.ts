// Builds the status of the uploads that all screens show: how much waits, since when, of which kind, and when the next try comes.
// It is read when a drain starts or ends, not for every row.

import type { Clock } from '../../../contracts/clock.ts';
import {
  EntityType,
  NOT_UPLOADED_ALARM_MS,
  type OutboxRow,
  OutboxStatus,
  type OutboxStore,
  type SyncState,
} from '../../../contracts/outbox.ts';
import type { Session } from '../../../contracts/session.ts';
import type { UnsentKinds } from '../../../contracts/syncStatus.ts';
import type { OpenHeads, RowHead } from '../../db/outbox/openHeads.ts';
import { isOpenStatus, matchesSession } from '../rowRules.ts';
import type { ServerBackoff } from '../serverBackoff.ts';
import { backoffOver } from './planner.ts';

export interface SyncStatus {
  readonly state: SyncState;
  readonly running: boolean;
  /** Rows not uploaded yet, of the signed-in business; of all businesses while nobody is signed in. */
  readonly unsent: number;
  readonly conflicts: number;
  readonly oldestUnsentAt: number | null;
  /** Something has waited for half an hour or more. */
  readonly notUploadedAlarm: boolean;
  readonly nextRetryAt: number | null;
  readonly unsentKinds: UnsentKinds;
}

export interface StatusDeps {
  readonly store: Pick<OutboxStore, 'countUnsent' | 'oldestUnsentCreatedAt'>;
  readonly openHeads: OpenHeads;
  readonly clock: Clock;
  readonly getSession: () => Session | null | undefined;
  readonly serverBackoff: Pick<ServerBackoff, 'remainingMs'>;
}

const KIND_OF_TYPE: ReadonlyMap<EntityType, keyof UnsentKinds> = new Map([
  [EntityType.Order, 'bills'],
  [EntityType.Refund, 'refunds'],
  [EntityType.Cash, 'cash'],
]);

/** Counts records, not rows: a bill and its waiting change are one bill. */
function unsentKindsOf(rows: readonly Pick<OutboxRow, 'entityType' | 'entityUuid' | 'status'>[]): UnsentKinds {
  const kinds = { bills: 0, refunds: 0, cash: 0, other: 0 };
  const open = rows.filter(({ status }) => isOpenStatus(status));
  const records = new Map(open.map(({ entityType, entityUuid }) => [`${entityType} ${entityUuid}`, entityType]));
  for (const entityType of records.values()) kinds[KIND_OF_TYPE.get(entityType) ?? 'other'] += 1;
  return kinds;
}

export function createStatusReader(deps: StatusDeps): (state: SyncState, running: boolean) => SyncStatus {
  const { store, openHeads, clock, getSession, serverBackoff } = deps;
  let firstSeenAt: number | null = null; // monotonic; null while nothing is unsent

  function rowTimeOf(open: readonly RowHead[], session: Session | null | undefined, now: number): number {
    const waits = open.filter(
      (row) =>
        row.status === OutboxStatus.Pending && (!session || matchesSession(row, session)) && !backoffOver(row.nextAttemptAt, now),
    );
    return waits.reduce((earliest, { nextAttemptAt }) => Math.min(earliest, nextAttemptAt), Number.POSITIVE_INFINITY);
  }

  /** Nothing is sent before both the row's and the server's wait are over. */
  function nextRetryAt(rowTime: number, now: number): number | null {
    const serverWait = Math.ceil(serverBackoff.remainingMs());
    if (!Number.isFinite(rowTime)) return serverWait > 0 ? now + serverWait : null;
    return Math.max(rowTime, now + serverWait);
  }

  return (state, running) => {
    const session = getSession();
    const scope = { businessId: session?.businessId };
    const unsent = store.countUnsent(scope);
    const open = openHeads(scope);
    const oldestUnsentAt = store.oldestUnsentCreatedAt(scope);
    const now = clock.now();
    const elapsed = clock.elapsed();
    firstSeenAt = unsent > 0 ? (firstSeenAt ?? elapsed) : null;
    // The second age is monotonic: it keeps the warning when the computer's clock is changed while rows wait.
    const age = Math.max(now - (oldestUnsentAt ?? now), elapsed - (firstSeenAt ?? elapsed));
    return Object.freeze({
      state,
      running,
      unsent,
      conflicts: open.filter(({ status }) => status === OutboxStatus.Conflict).length,
      oldestUnsentAt,
      notUploadedAlarm: unsent > 0 && age >= NOT_UPLOADED_ALARM_MS,
      nextRetryAt: nextRetryAt(rowTimeOf(open, session, now), now),
      unsentKinds: unsentKindsOf(open),
    });
  };
}
