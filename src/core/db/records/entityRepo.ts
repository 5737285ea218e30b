// Reads and writes the entity tables: each record is kept as the server-shaped json that the screens read. A record with an open
// outbox row is never overwritten or deleted by a pull, in any table: what was sold or noted here survives every pull until the
// server has confirmed it.

import {
  Entity,
  type EntityRepo,
  type EntityRow,
  entityTable,
  type IdMap,
  type RecordOf,
  type RowOf,
  type ServerEntityRow,
} from '../../../contracts/entities.ts';
import type { OutboxStore } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { isRecord, type JsonRecord, parse } from '../../../rules/values.ts';
import { IN_OPEN_STATUSES } from '../openStatuses.ts';
import { derivedColumnsOf } from './derivedColumns.ts';
import { createIdMap } from './idMap.ts';

/** A row of a snapshot: one that names no business belongs to the business of the snapshot. */
export type SnapshotRow = Omit<ServerEntityRow, 'businessId'> & { readonly businessId?: number | null };

export interface SnapshotOptions {
  readonly businessId: number | null;
  readonly protectedUuids?: ReadonlySet<string>;
  /** Keeps records that were made here and never confirmed by the server, even when the snapshot lacks them. Default: true. */
  readonly keepLocal?: boolean;
}

export interface SnapshotCounts {
  readonly written: number;
  readonly skipped: number;
  readonly deleted: number;
}

export interface EntityRepository extends EntityRepo {
  /** Applies the full list of one entity of one business; all of it or nothing. */
  replaceAllFromServer(entity: Entity, rows: Iterable<SnapshotRow>, options: SnapshotOptions): SnapshotCounts;
  /** False when the uuid is protected or no row has it. */
  deleteFromServer(entity: Entity, uuid: string, options?: { readonly protectedUuids?: ReadonlySet<string> }): boolean;
  /** `change` may change the record in place or return another one. False when there is no such row. */
  updateJson<E extends Entity>(entity: E, uuid: string, change: (json: RecordOf[E]) => RecordOf[E] | undefined): boolean;
  /** The number that the screens show: the server id when known, else the alias. */
  displayIdOf(entity: Entity, uuid: string): number;
}

type StoredRow<E extends Entity> = RowOf<E> & { readonly invoiceState?: string | null };
type RowValues = Omit<EntityRow, 'json'> & { readonly json: JsonRecord; readonly previousInvoiceState: string | null };

const NONE: ReadonlySet<string> = new Set();
/** Several businesses share these server ids, while the id map holds only one record for each id. */
const SHARED_IDS: ReadonlySet<Entity> = new Set([Entity.PaymentType]);
const COMMON_COLUMNS = ['uuid', 'serverId', 'businessId', 'updatedUtc', 'deleted', 'localOnly', 'json'] as const;

/** An upsert, so that a row that exists keeps its rowid and with it its place in lists. */
function writeSqlOf(entity: Entity): string {
  const columns = [...COMMON_COLUMNS, ...derivedColumnsOf(entity).map(({ name }) => name)];
  const updates = columns.slice(1).map((column) => `${column} = excluded.${column}`);
  return (
    `INSERT INTO ${entityTable(entity)} (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')}) ` +
    `ON CONFLICT (uuid) DO UPDATE SET ${updates.join(', ')}`
  );
}

function requireUuid(uuid: unknown): void {
  if (typeof uuid !== 'string' || uuid.trim() === '') throw new TypeError('entity uuid required');
}

function recordOf(json: object | string): JsonRecord {
  const value = parse(json);
  if (!isRecord(value)) throw new TypeError('entity json must be an object');
  return value;
}

/** The uuids that no pull may touch: every one with an open outbox row. */
export function protectedUuids(source: Pick<OutboxStore, 'listOpen'> | Pick<StorageDriver, 'all'>): Set<string> {
  const rows =
    'listOpen' in source
      ? source.listOpen()
      : source.all<{ entityUuid: string }>(
          `SELECT DISTINCT entityUuid FROM outbox INDEXED BY ix_outbox_status WHERE ${IN_OPEN_STATUSES}`,
        );
  return new Set(rows.map(({ entityUuid }) => entityUuid));
}

export function createEntityRepo(driver: StorageDriver, options: { readonly idMap?: IdMap } = {}): EntityRepository {
  const idMap = options.idMap ?? createIdMap(driver);
  const writeSql = new Map<Entity, string>();

  function write(entity: Entity, { json, previousInvoiceState, ...row }: RowValues): void {
    const side = { local: row.localOnly === 1, previousInvoiceState };
    let sql = writeSql.get(entity);
    if (sql === undefined) {
      sql = writeSqlOf(entity);
      writeSql.set(entity, sql);
    }
    driver.run(sql, [
      row.uuid,
      row.serverId,
      row.businessId,
      row.updatedUtc,
      row.deleted,
      row.localOnly,
      JSON.stringify(json),
      ...derivedColumnsOf(entity).map(({ read }) => read(json, side)),
    ]);
  }

  function getByUuid<E extends Entity>(entity: E, uuid: string): StoredRow<E> | undefined {
    return driver.get<StoredRow<E>>(`SELECT * FROM ${entityTable(entity)} WHERE uuid = ?`, [uuid]);
  }

  function previousInvoiceStateOf(entity: Entity, uuid: string): string | null {
    if (entity !== Entity.SalesOrder) return null;
    const row = driver.get<{ invoiceState: string | null }>('SELECT invoiceState FROM entity_sales_order WHERE uuid = ?', [uuid]);
    return row?.invoiceState ?? null;
  }

  function upsertFromServer(
    entity: Entity,
    row: ServerEntityRow,
    { protectedUuids = NONE }: { readonly protectedUuids?: ReadonlySet<string> } = {},
  ): boolean {
    entityTable(entity);
    requireUuid(row.uuid);
    if (protectedUuids.has(row.uuid)) return false;
    const json = recordOf(row.json);
    driver.transaction(() => {
      write(entity, {
        uuid: row.uuid,
        serverId: row.serverId ?? null,
        businessId: row.businessId ?? null,
        updatedUtc: row.updatedUtc ?? null,
        deleted: row.deleted ? 1 : 0,
        localOnly: 0,
        json,
        previousInvoiceState: previousInvoiceStateOf(entity, row.uuid),
      });
      if (row.serverId != null && !SHARED_IDS.has(entity)) idMap.put(entity, row.uuid, row.serverId);
    });
    return true;
  }

  function replaceAllFromServer(entity: Entity, rows: Iterable<SnapshotRow>, options: SnapshotOptions): SnapshotCounts {
    const table = entityTable(entity);
    const { businessId, protectedUuids = NONE, keepLocal = true } = options;
    return driver.transaction(() => {
      const seen = new Set<string>();
      let written = 0;
      let skipped = 0;
      for (const row of rows) {
        seen.add(row.uuid);
        const owned = row.businessId === undefined ? { ...row, businessId } : { ...row, businessId: row.businessId };
        if (upsertFromServer(entity, owned, { protectedUuids })) written += 1;
        else skipped += 1;
      }
      const gone = driver
        .all<Pick<EntityRow, 'uuid' | 'localOnly'>>(
          `SELECT uuid, localOnly FROM ${table} WHERE businessId IS ? AND deleted = 0`,
          [businessId],
        )
        .filter(({ uuid, localOnly }) => !seen.has(uuid) && !protectedUuids.has(uuid) && !(keepLocal && localOnly === 1));
      for (const { uuid } of gone) markDeleted(entity, uuid);
      return { written, skipped, deleted: gone.length };
    });
  }

  function markDeleted(entity: Entity, uuid: string): void {
    driver.run(`UPDATE ${entityTable(entity)} SET deleted = 1 WHERE uuid = ?`, [uuid]);
  }

  function getByServerId<E extends Entity>(entity: E, serverId: number): RowOf<E> | undefined {
    const row = driver.get<RowOf<E>>(`SELECT * FROM ${entityTable(entity)} WHERE serverId = ? LIMIT 1`, [serverId]);
    if (row) return row;
    const uuid = idMap.uuidOfServerId(entity, serverId);
    return uuid === null ? undefined : getByUuid(entity, uuid);
  }

  return Object.freeze({
    upsertFromServer,
    replaceAllFromServer,

    deleteFromServer(entity, uuid, { protectedUuids = NONE } = {}) {
      const table = entityTable(entity);
      if (protectedUuids.has(uuid)) return false;
      return driver.run(`UPDATE ${table} SET deleted = 1, localOnly = 0 WHERE uuid = ?`, [uuid]).changes > 0;
    },

    putLocal(entity, uuid, json, { businessId } = {}) {
      const table = entityTable(entity);
      requireUuid(uuid);
      const record = recordOf(json);
      const current = driver.get<Pick<EntityRow, 'serverId' | 'businessId' | 'updatedUtc'>>(
        `SELECT serverId, businessId, updatedUtc FROM ${table} WHERE uuid = ?`,
        [uuid],
      );
      write(entity, {
        uuid,
        serverId: current?.serverId ?? null,
        businessId: businessId ?? current?.businessId ?? null,
        updatedUtc: current?.updatedUtc ?? null,
        deleted: 0,
        localOnly: 1,
        json: record,
        previousInvoiceState: null,
      });
    },

    updateJson(entity, uuid, change) {
      const row = getByUuid(entity, uuid);
      if (!row) return false;
      const json = recordOf(row.json);
      write(entity, {
        uuid: row.uuid,
        serverId: row.serverId,
        businessId: row.businessId,
        updatedUtc: row.updatedUtc,
        deleted: row.deleted,
        localOnly: row.localOnly,
        json: change(json) ?? json,
        previousInvoiceState: row.invoiceState ?? null,
      });
      return true;
    },

    getByUuid,
    getByServerId,

    getByAnyId(entity, id) {
      entityTable(entity);
      if (!Number.isSafeInteger(id) || id === 0) return undefined;
      if (id > 0) return getByServerId(entity, id);
      const uuid = idMap.uuidOfAlias(entity, id);
      return uuid === null ? undefined : getByUuid(entity, uuid);
    },

    displayIdOf(entity, uuid) {
      return getByUuid(entity, uuid)?.serverId ?? idMap.serverIdOf(entity, uuid) ?? idMap.aliasOf(entity, uuid);
    },

    list(entity, { businessId, includeDeleted = false } = {}) {
      // The unary plus keeps SQLite from using an index: it would then have to sort the rows by rowid again, hundreds of
      // megabytes after years of bills.
      const conditions = [includeDeleted ? '' : 'deleted = 0', businessId === undefined ? '' : '+businessId IS ?'].filter(
        Boolean,
      );
      const where = conditions.length === 0 ? '' : `WHERE ${conditions.join(' AND ')} `;
      return driver.all(
        `SELECT * FROM ${entityTable(entity)} ${where}ORDER BY rowid`,
        businessId === undefined ? [] : [businessId],
      );
    },

    markDeleted,
  } satisfies EntityRepository);
}
