// The queue of all changes that this counter still has to upload, and each step of a row: Pending, InFlight, Done, or parked as a
// problem. A row that is being sent is never deleted; a freeze stops the uploads and loses nothing.

import { type Clock, systemClock } from '../../../contracts/clock.ts';
import type { IdMap } from '../../../contracts/entities.ts';
import {
  ConflictKind,
  type Delivery,
  type OutboxRow,
  OutboxStatus,
  type OutboxStore,
  REFUND_TOLERANCE,
  type RetryUpdate,
} from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { createEntityRepo } from '../records/entityRepo.ts';
import { createIdMap } from '../records/idMap.ts';
import { createSyncStateStore } from '../syncStateStore.ts';
import { createDeliveryEffects } from './deliveryEffects.ts';
import { createInsertIgnore, dependencyText, requirePayload } from './insertRow.ts';
import { createOutboxProblems, insertProblem } from './problems.ts';
import { createOutboxReads } from './reads.ts';
import { writeWithOutbox } from './writeWithOutbox.ts';

export interface OutboxStoreOptions {
  readonly clock?: Clock;
  readonly idMap?: IdMap;
}

export const FROZEN_KEY = 'outbox.frozen';
export const FROZEN_REASON_KEY = 'outbox.frozenReason';
export const REFUND_DIFFERS_TEXT = 'Server refund differs from the offline amount';

const RETRY_COUNTERS = ['attempts', 'failures', 'refusals', 'nextAttemptAt'] as const satisfies readonly (keyof RetryUpdate)[];
const NEVER_SENT: ReadonlySet<OutboxStatus> = new Set([OutboxStatus.Pending, OutboxStatus.Held, OutboxStatus.Conflict]);

const CLEAN_UP_BATCH = 500;
const CLEAN_UP_BATCH_MAX = 5_000;
/** SQL condition for uploaded rows that may be deleted: old enough, and without a problem that the user still has to resolve. */
const MAY_GO =
  "status = 'Done' AND updatedAt < ? " +
  'AND NOT EXISTS (SELECT 1 FROM sync_conflict c WHERE c.outboxId = outbox.id AND c.resolvedAt IS NULL)';

function requireCutoff(cutoffMs: number): void {
  if (!Number.isFinite(cutoffMs)) throw new TypeError('cutoffMs must be epoch ms');
}

/** Deletes the oldest uploaded rows in one short transaction; the maintenance thread runs it on its own connection. */
export function deleteDoneBatch(
  driver: Pick<StorageDriver, 'transaction' | 'all' | 'run'>,
  cutoffMs: number,
  limit?: number,
): number {
  requireCutoff(cutoffMs);
  const batch = Math.min(CLEAN_UP_BATCH_MAX, Math.max(1, Math.floor(Number(limit)) || CLEAN_UP_BATCH));
  return driver.transaction(() => {
    const rows = driver.all<{ id: number }>(`SELECT id FROM outbox WHERE ${MAY_GO} ORDER BY updatedAt LIMIT ?`, [
      cutoffMs,
      batch,
    ]);
    if (rows.length === 0) return 0;
    const ids = JSON.stringify(rows.map(({ id }) => id)); // bound as one list: the statement stays the same for each batch
    driver.run('DELETE FROM sync_conflict WHERE outboxId IN (SELECT value FROM json_each(?))', [ids]);
    return driver.run("DELETE FROM outbox WHERE id IN (SELECT value FROM json_each(?)) AND status = 'Done'", [ids]).changes;
  });
}

export function createOutboxStore(driver: StorageDriver, options: OutboxStoreOptions = {}): OutboxStore {
  const { clock = systemClock, idMap = createIdMap(driver) } = options;
  const entities = createEntityRepo(driver, { idMap });
  const syncState = createSyncStateStore(driver, { clock });
  const effects = createDeliveryEffects({ driver, entities, idMap });
  const insertIgnore = createInsertIgnore(driver, clock);
  const reads = createOutboxReads(driver);

  function rowOf(id: number): OutboxRow {
    const row = reads.getById(id);
    if (!row) throw new Error(`outbox row ${id} not found`);
    return row;
  }

  function noteRefundVariance(row: OutboxRow, variance: Delivery['refundVariance'], now: number): void {
    if (typeof variance !== 'number' || !Number.isFinite(variance) || Math.abs(variance) <= REFUND_TOLERANCE) return;
    const problem = { kind: ConflictKind.RefundVariance, message: REFUND_DIFFERS_TEXT, amountDifference: variance };
    insertProblem(driver, row, problem, now);
  }

  const isFrozen = () => syncState.get(FROZEN_KEY) === '1';

  return Object.freeze({
    ...reads,
    ...createOutboxProblems({ driver, clock, rowOf }),
    insertIgnore,
    writeWithOutbox: (fn) => writeWithOutbox(driver, fn, { store: { insertIgnore } }),

    updatePayloadIfWaiting(id, payloadJson, dependsOnUuids, now = clock.now()) {
      requirePayload(payloadJson);
      const deps = dependsOnUuids === undefined ? null : dependencyText(dependsOnUuids);
      return (
        driver.run(
          'UPDATE outbox SET payloadJson = ?, dependsOnUuids = COALESCE(?, dependsOnUuids), updatedAt = ? ' +
            "WHERE id = ? AND status IN ('Pending','Held')",
          [payloadJson, deps, now, id],
        ).changes === 1
      );
    },

    deleteUnsentRows(ids) {
      const wanted = new Set(Array.isArray(ids) ? ids.filter((id) => Number.isSafeInteger(id)) : []);
      return driver.transaction(() => {
        let deleted = 0;
        for (const id of wanted) {
          const row = reads.getById(id);
          if (!row) continue;
          if (!NEVER_SENT.has(row.status)) {
            throw new Error(`outbox row ${id} is ${row.status}; only a row never sent can be dropped`);
          }
          driver.run('DELETE FROM sync_conflict WHERE outboxId = ?', [id]);
          deleted += driver.run('DELETE FROM outbox WHERE id = ?', [id]).changes;
        }
        return deleted;
      });
    },

    markInFlight(id, now = clock.now()) {
      const { changes } = driver.run(
        "UPDATE outbox SET status = 'InFlight', updatedAt = ? WHERE id = ? AND status IN ('Pending','InFlight')",
        [now, id],
      );
      if (changes === 0) throw new Error(`outbox row ${id} is ${rowOf(id).status}; only a Pending row can be sent`);
    },

    markDelivered(id, delivery = {}, now = clock.now()) {
      driver.transaction(() => {
        const row = rowOf(id);
        const serverId =
          Number.isSafeInteger(delivery.serverId) && Number(delivery.serverId) > 0 ? Number(delivery.serverId) : null;
        const needsId = serverId === null && (delivery.needsId === true || row.needsId === 1);
        driver.run(
          "UPDATE outbox SET status = 'Done', serverId = COALESCE(?, serverId), needsId = ?, failures = 0, refusals = 0, " +
            'nextAttemptAt = 0, lastError = NULL, updatedAt = ? WHERE id = ?',
          [serverId, needsId ? 1 : 0, now, id],
        );
        effects.apply(row, delivery, serverId);
        noteRefundVariance(row, delivery.refundVariance, now);
      });
    },

    markRetry(id, update, now = clock.now()) {
      for (const name of RETRY_COUNTERS) {
        if (!Number.isFinite(update[name]) || update[name] < 0) throw new TypeError(`markRetry: ${name} must be a number >= 0`);
      }
      const { changes } = driver.run(
        "UPDATE outbox SET status = 'Pending', attempts = ?, failures = ?, refusals = ?, nextAttemptAt = ?, lastError = ?, " +
          "needsId = MAX(needsId, ?), updatedAt = ? WHERE id = ? AND status != 'Done'",
        [...RETRY_COUNTERS.map((name) => update[name]), update.lastError ?? null, update.isMaybeThere ? 1 : 0, now, id],
      );
      if (changes === 0) throw new Error(`outbox row ${id} is ${rowOf(id).status}; a Done row is never retried`);
    },

    isFrozen,
    frozenReason: () => (isFrozen() ? (syncState.get(FROZEN_REASON_KEY) ?? null) : null),
    setFrozen(frozen, reason = null) {
      driver.transaction(() => {
        syncState.set(FROZEN_KEY, frozen ? '1' : '0');
        if (frozen && reason) syncState.set(FROZEN_REASON_KEY, reason);
        else syncState.del(FROZEN_REASON_KEY);
      });
    },

    resetInFlightOnStart: (now = clock.now()) =>
      driver.run(
        "UPDATE outbox INDEXED BY ix_outbox_status SET status = 'Pending', attempts = attempts + 1, needsId = 1, updatedAt = ? WHERE status = 'InFlight'",
        [now],
      ).changes,

    deleteDoneOlderThan(cutoffMs, { limit } = {}) {
      if (limit !== undefined) return deleteDoneBatch(driver, cutoffMs, limit);
      requireCutoff(cutoffMs);
      return driver.transaction(() => {
        driver.run(`DELETE FROM sync_conflict WHERE outboxId IN (SELECT id FROM outbox WHERE ${MAY_GO})`, [cutoffMs]);
        return driver.run(`DELETE FROM outbox WHERE ${MAY_GO}`, [cutoffMs]).changes;
      });
    },
  } satisfies OutboxStore);
}
