// Rows that the server refused for good are parked as sync problems; only the rows that depend on them wait. There is one problem
// for each outbox row and kind: it can be closed and opened again, and keeps the time when it first came up.

import type { Clock } from '../../../contracts/clock.ts';
import { ConflictKind, ConflictResolution, type OutboxRow, OutboxStatus, type OutboxStore } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { requirePayload } from './insertRow.ts';

export interface ProblemDeps {
  readonly driver: StorageDriver;
  readonly clock: Clock;
  /** Throws when there is no such row. */
  readonly rowOf: (id: number) => OutboxRow;
}

export interface NewProblem {
  readonly kind: ConflictKind;
  readonly message: string;
  readonly amountDifference: number;
}

export type OutboxProblems = Pick<OutboxStore, 'markConflict' | 'resolveConflict' | 'supersedeRefused'>;

const KINDS: ReadonlySet<string> = new Set(Object.values(ConflictKind));
const RESOLUTIONS: ReadonlySet<string> = new Set(Object.values(ConflictResolution));

/** False when the row already has a problem of that kind, open or closed. */
export function insertProblem(driver: StorageDriver, row: OutboxRow, problem: NewProblem, now: number): boolean {
  return (
    driver.run(
      'INSERT OR IGNORE INTO sync_conflict (outboxId, entityType, entityUuid, kind, message, amountDifference, createdAt) ' +
        'VALUES (?, ?, ?, ?, ?, ?, ?)',
      [row.id, row.entityType, row.entityUuid, problem.kind, problem.message, problem.amountDifference, now],
    ).changes === 1
  );
}

export function createOutboxProblems({ driver, clock, rowOf }: ProblemDeps): OutboxProblems {
  function closeProblems(outboxId: number, resolution: ConflictResolution, now: number): void {
    driver.run('UPDATE sync_conflict SET resolvedAt = ?, resolution = ? WHERE outboxId = ? AND resolvedAt IS NULL', [
      now,
      resolution,
      outboxId,
    ]);
  }

  return Object.freeze({
    markConflict(id, conflict, now = clock.now()) {
      if (!KINDS.has(conflict.kind)) throw new TypeError(`Unknown conflict kind: ${String(conflict.kind)}`);
      const message = String(conflict.message ?? '');
      const amountDifference = conflict.amountDifference ?? 0;
      driver.transaction(() => {
        const row = rowOf(id);
        if (row.status === OutboxStatus.Done) throw new Error(`outbox row ${id} is Done; it cannot become a conflict`);
        driver.run("UPDATE outbox SET status = 'Conflict', lastError = ?, updatedAt = ? WHERE id = ?", [message, now, id]);
        if (insertProblem(driver, row, { kind: conflict.kind, message, amountDifference }, now)) return;
        driver.run(
          'UPDATE sync_conflict SET message = ?, amountDifference = ?, resolvedAt = NULL, resolution = NULL ' +
            'WHERE outboxId = ? AND kind = ?',
          [message, amountDifference, id, conflict.kind],
        );
      });
    },

    resolveConflict(id, resolution, now = clock.now()) {
      if (!RESOLUTIONS.has(resolution)) throw new TypeError(`bad resolution ${String(resolution)}`);
      driver.transaction(() => {
        const row = rowOf(id);
        closeProblems(id, resolution, now);
        if (row.status === OutboxStatus.Done) return; // a refund whose amount differs: it was uploaded, and is never sent again
        if (resolution === ConflictResolution.Accept) {
          driver.run("UPDATE outbox SET status = 'Done', updatedAt = ? WHERE id = ?", [now, id]);
          return;
        }
        driver.run(
          "UPDATE outbox SET status = 'Pending', failures = 0, refusals = 0, nextAttemptAt = 0, updatedAt = ? WHERE id = ?",
          [now, id],
        );
      });
    },

    supersedeRefused(id, payloadJson, now = clock.now()) {
      requirePayload(payloadJson);
      return driver.transaction(() => {
        const { changes } = driver.run(
          "UPDATE outbox SET status = 'Pending', payloadJson = ?, failures = 0, refusals = 0, nextAttemptAt = 0, " +
            "lastError = NULL, updatedAt = ? WHERE id = ? AND status = 'Conflict'",
          [payloadJson, now, id],
        );
        if (changes === 0) return false;
        closeProblems(id, ConflictResolution.Retry, now);
        return true;
      });
    },
  } satisfies OutboxProblems);
}
