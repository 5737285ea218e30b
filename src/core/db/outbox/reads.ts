// What waits, what failed and what was delivered. These reads run on every bill and every status event, so each names its
// index: SQLite would otherwise pick the one of the unique key, or walk the Done rows of months. (The unary plus before a
// column keeps that column's index out of the choice.)

import { EntityType, Op, type OpenConflict, type OutboxRow, type OutboxStore } from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { IN_OPEN_STATUSES } from '../openStatuses.ts';
import { createOpenOutboxQuery } from './openOutboxQuery.ts';

export type OutboxReads = Pick<
  OutboxStore,
  | 'listOpen'
  | 'getById'
  | 'rowsOfEntity'
  | 'listOpenConflicts'
  | 'listUnsentBills'
  | 'listDoneSince'
  | 'countUnsent'
  | 'oldestUnsentCreatedAt'
>;

const OPEN_ROWS = `FROM outbox INDEXED BY ix_outbox_status WHERE ${IN_OPEN_STATUSES}`;
const BILL_TYPES = [EntityType.Order, EntityType.Refund].map((type) => `'${type}'`).join(',');
const LETTERS = /^[A-Za-z]+$/;
const OPS: ReadonlySet<string> = new Set(Object.values(Op));

const LIST_LIMIT = 500;
const LIST_LIMIT_MAX = 2_000;
const listLimit = (limit: number | undefined) => Math.min(LIST_LIMIT_MAX, Math.max(1, Math.trunc(Number(limit) || LIST_LIMIT)));

interface Condition {
  readonly sql: string;
  readonly values: readonly (number | null)[];
}

/** A key left out is not applied; null finds the rows without a value. */
function conditionOf(filter: Readonly<Record<string, unknown>>, columns: Readonly<Record<string, string>>): Condition {
  const present = Object.entries(columns).filter(([key]) => filter[key] !== undefined);
  return {
    sql: present.map(([, column]) => ` AND ${column} IS ?`).join(''),
    values: present.map(([key]) => (filter[key] === null ? null : Number(filter[key]))),
  };
}

const OF_BUSINESS = { businessId: 'businessId' };

export function createOutboxReads(driver: StorageDriver): OutboxReads {
  return Object.freeze({
    listOpen: createOpenOutboxQuery(driver).listOpen,

    getById: (id) => driver.get<OutboxRow>('SELECT * FROM outbox WHERE id = ?', [id]),

    rowsOfEntity: (entityUuid) => driver.all<OutboxRow>('SELECT * FROM outbox WHERE entityUuid = ? ORDER BY id', [entityUuid]),

    listOpenConflicts(filter = {}) {
      const { sql, values } = conditionOf({ ...filter }, { businessId: 'o.businessId' });
      return driver.all<OpenConflict>(
        `SELECT c.* FROM sync_conflict c JOIN outbox o ON o.id = c.outboxId WHERE c.resolvedAt IS NULL${sql} ORDER BY c.id DESC`,
        values,
      );
    },

    listUnsentBills(filter = {}) {
      const { sql, values } = conditionOf({ ...filter }, OF_BUSINESS);
      return driver.all<{ uuid: string; receiptNumber: string | null }>(
        'SELECT entityUuid AS uuid, (SELECT receiptNumber FROM entity_sales_order WHERE uuid = entityUuid) AS receiptNumber ' +
          `FROM (SELECT DISTINCT entityUuid ${OPEN_ROWS} AND +entityType IN (${BILL_TYPES})${sql} ORDER BY entityUuid LIMIT ?) ` +
          'ORDER BY entityUuid',
        [...values, listLimit(filter.limit)],
      );
    },

    listDoneSince(filter) {
      const types = filter.entityTypes.filter((type) => LETTERS.test(type));
      const ops = (filter.ops?.length ? filter.ops : [Op.Create]).filter((op) => OPS.has(op));
      if (types.length === 0 || ops.length === 0) return [];
      const since = typeof filter.since === 'number' && Number.isFinite(filter.since) ? [filter.since] : [];
      const { sql, values } = conditionOf({ businessId: filter.businessId }, OF_BUSINESS);
      const marks = (list: readonly unknown[]) => list.map(() => '?').join(',');
      return driver.all<OutboxRow>(
        `SELECT * FROM outbox INDEXED BY ix_outbox_status_updated WHERE status = 'Done' AND +op IN (${marks(ops)}) ` +
          `AND +entityType IN (${marks(types)})${since.length === 0 ? '' : ' AND updatedAt >= ?'}${sql} ` +
          'ORDER BY updatedAt DESC LIMIT ?',
        [...ops, ...types, ...since, ...values, listLimit(filter.limit)],
      );
    },

    countUnsent(filter = {}) {
      const { sql, values } = conditionOf({ ...filter }, OF_BUSINESS);
      return driver.get<{ n: number }>(`SELECT count(*) AS n ${OPEN_ROWS}${sql}`, values)?.n ?? 0;
    },

    oldestUnsentCreatedAt(filter = {}) {
      const { sql, values } = conditionOf({ ...filter }, OF_BUSINESS);
      return driver.get<{ oldest: number | null }>(`SELECT MIN(createdAt) AS oldest ${OPEN_ROWS}${sql}`, values)?.oldest ?? null;
    },
  } satisfies OutboxReads);
}
