// Writes the server's rows of one collection into its table, always inside the caller's transaction. What was changed here and
// is not known to be in the server's answer stays as it is; a row that can't be stored is counted and never stops the others.

import { Entity, type EntityRow, entityTable, type IdMap } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import { OutboxStatus } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { isRecord, type JsonRecord, text } from '../../../rules/values.ts';
import { IN_OPEN_STATUSES } from '../../db/openStatuses.ts';
import type { EntityRepository } from '../../db/records/entityRepo.ts';
import { errorCodeOf } from '../../errorCode.ts';
import { noteLoss } from '../../quietly.ts';
import { createPulledBalances, type KeepBalance } from './pulledBalances.ts';
import { type EntitySpec, posInt } from './pullMap.ts';

export interface EntityReport {
  readonly written: number;
  /** Protected here, declined, or of another business. */
  readonly skipped: number;
  readonly deleted: number;
  /** No record, without a key, or refused by the store. */
  readonly invalid: number;
}

export type Counts = { -readonly [Count in keyof EntityReport]: EntityReport[Count] };

/** One collection while its rows are written. */
export interface Writing {
  readonly spec: EntitySpec;
  readonly businessId: number | null;
  /** The local time at which the request began; null when unknown. */
  readonly startedAt: number | null;
  readonly protectedUuids: ReadonlySet<string>;
  readonly counts: Counts;
  /** Every key that the server sent, whether its row was written or not. */
  readonly seen: Set<string>;
}

export interface ServerRows {
  /** The uuids that no pull may touch; `startedAt` is the local time at which its request began. */
  protectedSet(startedAt?: number | null): Set<string>;
  upsert(writing: Writing, rows: readonly unknown[]): void;
  /** Searches one page, from row number `from`, for rows that the server no longer sends, except those it never confirmed. */
  gonePage(writing: Pick<Writing, 'spec' | 'businessId' | 'seen'>, from: number): GonePage;
  /** Marks the rows as deleted and keeps them, since bills and receipts still read them. */
  markGone(writing: Writing, uuids: readonly unknown[]): void;
  deleteByServerId(writing: Writing, ids: readonly unknown[]): void;
}

export interface GonePage {
  readonly uuids: readonly string[];
  /** Where the next page begins; null after the last row of the table. */
  readonly next: number | null;
}

export interface ServerRowsDeps {
  readonly driver: StorageDriver;
  readonly entities: Pick<
    EntityRepository,
    'upsertFromServer' | 'deleteFromServer' | 'getByServerId' | 'getByUuid' | 'getByAnyId'
  >;
  readonly idMap: Pick<IdMap, 'serverIdOf' | 'put'>;
  readonly log: Log;
}

/** Rows looked at in one step; 20,000 at once would hold a bill for a seventh of a second. */
const GONE_PAGE_ROWS = 2_000;

/** The outbox holds months of delivered rows, so both queries name the index that skips them. */
const OPEN_UUIDS = `SELECT entityUuid FROM outbox INDEXED BY ix_outbox_status WHERE ${IN_OPEN_STATUSES}`;
const DELIVERED_SINCE =
  'SELECT entityUuid FROM outbox INDEXED BY ix_outbox_status_updated ' +
  `WHERE status = '${OutboxStatus.Done}' AND updatedAt >= ?`;

export const emptyCounts = (): Counts => ({ written: 0, skipped: 0, deleted: 0, invalid: 0 });

export function addCounts(counts: Counts, more: EntityReport): void {
  counts.written += more.written;
  counts.skipped += more.skipped;
  counts.deleted += more.deleted;
  counts.invalid += more.invalid;
}

/** False for an error of the database itself, such as a full disk: every further row would fail too, so the pull ends. */
function isRowError(code: string | null): boolean {
  return code === null || !code.startsWith('SQLITE_') || /^SQLITE_(CONSTRAINT|TOOBIG|MISMATCH)/.test(code);
}

const updatedOf = (row: JsonRecord): string | null => {
  const updated = row.modifiedDate ?? row.updatedDate ?? row.modifiedUtc;
  return typeof updated === 'string' && text(updated) !== null ? updated : null;
};

export function createServerRows({ driver, entities, idMap, log }: ServerRowsDeps): ServerRows {
  /**
   * Stores the server id of a protected record. When the server had the record already, the answer to its upload named no id. An
   * edit that waits behind that upload needs the id, but also protects the record from every pull.
   */
  function learnServerId({ entity }: EntitySpec, uuid: string, serverId: number | null): void {
    if (serverId === null) return;
    try {
      if (idMap.serverIdOf(entity, uuid) === null) idMap.put(entity, uuid, serverId);
    } catch (error) {
      noteLoss(error, 'ID_MAP_CLASH'); // the id belongs to another record: the edit goes on waiting for the user
    }
  }

  /**
   * Removes the row that an older version stored under another key. A pull of the changes doesn't report it as gone, so a payment
   * type would be listed twice until the next full pull.
   */
  function dropOldRow({ entity, oldKeyOf }: EntitySpec, row: JsonRecord, businessId: number | null): void {
    const key = oldKeyOf?.(row) ?? null;
    if (key === null) return;
    driver.run(`UPDATE ${entityTable(entity)} SET deleted = 1 WHERE uuid = ? AND businessId IS ? AND deleted = 0`, [
      key,
      businessId,
    ]);
  }

  const balancesOf = createPulledBalances({ driver, entities });

  function upsertOne({ spec, businessId, protectedUuids, counts, seen }: Writing, row: unknown, keep?: KeepBalance): void {
    const uuid = isRecord(row) ? spec.keyOf(row, businessId) : null;
    if (!isRecord(row) || uuid === null) {
      counts.invalid += 1;
      return;
    }
    seen.add(uuid);
    const serverId = spec.serverIdOf(row);
    if (protectedUuids.has(uuid)) {
      counts.skipped += 1;
      learnServerId(spec, uuid, serverId);
      return;
    }
    const stored = { uuid, serverId, businessId, updatedUtc: updatedOf(row), deleted: false, json: keep?.(uuid, row) ?? row };
    try {
      if (entities.upsertFromServer(spec.entity, stored, { protectedUuids })) counts.written += 1;
      else counts.skipped += 1;
      dropOldRow(spec, row, businessId);
    } catch (error) {
      const code = errorCodeOf(error);
      if (!isRowError(code)) throw error;
      counts.invalid += 1;
      log('pull-row-skipped', { entity: spec.entity, reason: code ?? 'error' });
    }
  }

  /** Searches in this business first, since the built-in payment types have the same ids in every business. */
  function ownRow(entity: Entity, serverId: number, businessId: number | null): EntityRow | undefined {
    const sql = `SELECT * FROM ${entityTable(entity)} WHERE serverId = ? AND businessId IS ? AND deleted = 0`;
    return driver.get<EntityRow>(sql, [serverId, businessId]);
  }

  return Object.freeze({
    protectedSet(startedAt) {
      const rows = Number.isFinite(startedAt)
        ? driver.all<{ entityUuid: string }>(`${OPEN_UUIDS} UNION ${DELIVERED_SINCE}`, [Number(startedAt)])
        : driver.all<{ entityUuid: string }>(OPEN_UUIDS);
      return new Set(rows.map(({ entityUuid }) => entityUuid));
    },

    upsert(writing, rows) {
      const { spec, businessId, startedAt } = writing;
      const keep = spec.entity === Entity.Customer && startedAt !== null ? balancesOf(businessId, startedAt) : undefined;
      for (const row of rows) upsertOne(writing, row, keep);
    },

    gonePage({ spec, businessId, seen }, from) {
      const page = driver.all<Pick<EntityRow, 'uuid' | 'businessId' | 'deleted' | 'localOnly'> & { readonly rid: number }>(
        `SELECT rowid AS rid, uuid, businessId, deleted, localOnly FROM ${entityTable(spec.entity)} ` +
          `WHERE rowid >= ? ORDER BY rowid LIMIT ${GONE_PAGE_ROWS}`,
        [from],
      );
      const last = page.length < GONE_PAGE_ROWS ? undefined : page.at(-1);
      return {
        uuids: page
          .filter((row) => row.businessId === businessId && row.deleted === 0 && row.localOnly !== 1 && !seen.has(row.uuid))
          .map(({ uuid }) => uuid),
        next: last ? last.rid + 1 : null,
      };
    },

    markGone({ spec, protectedUuids, counts }, uuids) {
      const sql = `UPDATE ${entityTable(spec.entity)} SET deleted = 1 WHERE uuid = ? AND deleted = 0`;
      for (const uuid of uuids) {
        if (typeof uuid === 'string' && !protectedUuids.has(uuid)) counts.deleted += driver.run(sql, [uuid]).changes;
      }
    },

    deleteByServerId({ spec, businessId, protectedUuids, counts }, ids) {
      for (const value of ids) {
        const id = posInt(value);
        if (id === null) {
          counts.invalid += 1;
          continue;
        }
        const row = ownRow(spec.entity, id, businessId) ?? entities.getByServerId(spec.entity, id);
        if (!row || row.deleted === 1) continue;
        // One database holds several businesses; the changes of one never delete another's row.
        const isForeign = row.businessId !== null && businessId !== null && row.businessId !== businessId;
        if (!isForeign && entities.deleteFromServer(spec.entity, row.uuid, { protectedUuids })) counts.deleted += 1;
        else counts.skipped += 1;
      }
    },
  } satisfies ServerRows);
}
