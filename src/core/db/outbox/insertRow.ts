// One outbox row for each (entityType, entityUuid, op): a double-tapped Pay gives one row, and a row on its way to the
// server is never reset. So a duplicate is ignored, never replaced. Since SQLite's "ignore" would also swallow a broken
// row in silence, every row is checked first.

import type { Clock } from '../../../contracts/clock.ts';
import { encodeDeps, type InsertResult, Op, OutboxStatus, priorityOf, type QueuedRow } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';

const OPS: ReadonlySet<string> = new Set(Object.values(Op));
const SAME_KEY = 'entityType = ? AND entityUuid = ? AND op = ?';

/** `deps`: a list, or text that already has the column's form. */
export function dependencyText(deps: readonly unknown[] | string | null | undefined): string {
  return encodeDeps(typeof deps === 'string' ? deps.split(',') : deps);
}

export function requirePayload(payloadJson: unknown): void {
  if (typeof payloadJson !== 'string') throw new TypeError('payloadJson must be a JSON string');
}

function check(row: QueuedRow): void {
  if (!OPS.has(row.op)) throw new TypeError(`Unknown outbox op: ${String(row.op)}`);
  const status = row.status ?? OutboxStatus.Pending;
  if (status !== OutboxStatus.Pending && status !== OutboxStatus.Held) {
    throw new TypeError(`New outbox rows are Pending or Held, got ${String(status)}`);
  }
  if (typeof row.entityUuid !== 'string' || row.entityUuid.trim() === '') throw new TypeError('entityUuid required');
  requirePayload(row.payloadJson);
}

export function createInsertIgnore(driver: StorageDriver, clock: Pick<Clock, 'now'>): (row: QueuedRow) => InsertResult {
  /** A Done row with the same key is sent again with the new change; one that still waits is assigned to the newest session. */
  function reopen(row: QueuedRow, createdAt: number): boolean {
    const key = [row.entityType, row.entityUuid, row.op];
    const session = [row.userId ?? null, row.businessId ?? null];
    const reopened = driver.run(
      "UPDATE outbox SET status = 'Pending', payloadJson = ?, attempts = 0, failures = 0, refusals = 0, nextAttemptAt = 0, " +
        `lastError = NULL, userId = ?, businessId = ?, createdAt = ?, updatedAt = ? WHERE ${SAME_KEY} AND status = 'Done'`,
      [row.payloadJson, ...session, createdAt, createdAt, ...key],
    );
    if (reopened.changes === 1) return true;
    driver.run(`UPDATE outbox SET userId = ?, businessId = ?, updatedAt = ? WHERE ${SAME_KEY} AND status = 'Pending'`, [
      ...session,
      createdAt,
      ...key,
    ]);
    return false;
  }

  return (row) => {
    const priority = row.priority ?? priorityOf(row.entityType, row.op);
    check(row);
    const createdAt = row.createdAt ?? clock.now();
    return driver.transaction(() => {
      const reopened = row.reopenIfDone === true && reopen(row, createdAt);
      const { changes, lastInsertRowid } = driver.run(
        'INSERT OR IGNORE INTO outbox (entityType, entityUuid, op, payloadJson, dependsOnUuids, userId, businessId, status, ' +
          'priority, attempts, failures, refusals, nextAttemptAt, lastError, createdAt, updatedAt, serverId, needsId, isLegacy) ' +
          'VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, 0, 0, 0, NULL, ?, ?, NULL, ?, ?)',
        [
          row.entityType,
          row.entityUuid,
          row.op,
          row.payloadJson,
          dependencyText(row.dependsOnUuids),
          row.userId ?? null,
          row.businessId ?? null,
          row.status ?? OutboxStatus.Pending,
          priority,
          row.isMaybeThere ? 1 : 0,
          createdAt,
          createdAt,
          row.isMaybeThere ? 1 : 0,
          row.isLegacy ? 1 : 0,
        ],
      );
      if (changes === 1) return { inserted: true, id: lastInsertRowid };
      const twin = driver.get<{ id: number }>(`SELECT id FROM outbox WHERE ${SAME_KEY}`, [
        row.entityType,
        row.entityUuid,
        row.op,
      ]);
      if (!twin) throw new Error('outbox insert ignored but no existing row found');
      return reopened ? { inserted: false, id: twin.id, reopened } : { inserted: false, id: twin.id };
    });
  };
}
