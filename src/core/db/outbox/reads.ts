// Reads of waiting, refused and uploaded rows. They run on every bill and every status event, so each names its index: SQLite
// would otherwise pick that of the unique key, or scan months of Done rows. (The unary plus before a column keeps SQLite from
// using that column's index.)

import {
  type DoneSinceFilter,
  EntityType,
  Op,
  type OpenConflict,
  type OutboxRow,
  type OutboxStore,
} from '../../../contracts/outbox.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { PAYMENT_TYPE_ID_CREDIT } from '../../../rules/shop/billing/billBody.ts';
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
  | 'doneUuidsSince'
  | 'listBalanceMovesSince'
  | 'countUnsent'
  | 'oldestUnsentCreatedAt'
>;

const OPEN_ROWS = `FROM outbox INDEXED BY ix_outbox_status WHERE ${IN_OPEN_STATUSES}`;
const BILL_TYPES = [EntityType.Order, EntityType.Refund].map((type) => `'${type}'`).join(',');
const DONE_ROWS = "FROM outbox INDEXED BY ix_outbox_status_updated WHERE status = 'Done'";
const LETTERS = /^[A-Za-z]+$/;
const OPS: ReadonlySet<string> = new Set(Object.values(Op));

/**
 * A bill changes its customer's balance only by a payment on credit. Looking for one in the payload's text means that of the
 * thousands of bills uploaded after an outage, only a handful is read.
 */
const ON_CREDIT =
  `(payloadJson GLOB '*"paymentTypeId":${PAYMENT_TYPE_ID_CREDIT}[,}]*' ` +
  `OR payloadJson GLOB '*"paymentTypeId":"${PAYMENT_TYPE_ID_CREDIT}"*')`;

const LIST_LIMIT = 500;
const LIST_LIMIT_MAX = 2_000;
const listLimit = (limit: number | undefined) => Math.min(LIST_LIMIT_MAX, Math.max(1, Math.trunc(Number(limit) || LIST_LIMIT)));

interface Condition {
  readonly sql: string;
  readonly values: readonly (string | number | null)[];
}

/** A key missing from the filter is not applied; null matches the rows without a value. */
function conditionOf(filter: Readonly<Record<string, unknown>>, columns: Readonly<Record<string, string>>): Condition {
  const present = Object.entries(columns).filter(([key]) => filter[key] !== undefined);
  return {
    sql: present.map(([, column]) => ` AND ${column} IS ?`).join(''),
    values: present.map(([key]) => (filter[key] === null ? null : Number(filter[key]))),
  };
}

const OF_BUSINESS = { businessId: 'businessId' };

/** Null when the filter can match nothing. */
function doneSince(filter: DoneSinceFilter): Condition | null {
  const types = filter.entityTypes.filter((type) => LETTERS.test(type));
  const ops = (filter.ops?.length ? filter.ops : [Op.Create]).filter((op) => OPS.has(op));
  if (types.length === 0 || ops.length === 0) return null;
  const since = typeof filter.since === 'number' && Number.isFinite(filter.since) ? [filter.since] : [];
  const { sql, values } = conditionOf({ businessId: filter.businessId }, OF_BUSINESS);
  const marks = (list: readonly unknown[]) => list.map(() => '?').join(',');
  return {
    sql: `${DONE_ROWS} AND +op IN (${marks(ops)}) AND +entityType IN (${marks(types)})${since.length === 0 ? '' : ' AND updatedAt >= ?'}${sql}`,
    values: [...ops, ...types, ...since, ...values],
  };
}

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
      const done = doneSince(filter);
      if (!done) return [];
      return driver.all<OutboxRow>(`SELECT * ${done.sql} ORDER BY updatedAt DESC LIMIT ?`, [
        ...done.values,
        listLimit(filter.limit),
      ]);
    },

    doneUuidsSince(filter) {
      const done = doneSince(filter);
      if (!done) return [];
      return driver.all<{ uuid: string }>(`SELECT DISTINCT entityUuid AS uuid ${done.sql}`, done.values).map(({ uuid }) => uuid);
    },

    listBalanceMovesSince({ businessId, customerUuid, since }) {
      const [sinceSql, sinceValues] = since === null ? ['', []] : [' AND updatedAt >= ?', [since]];
      const [ofCustomerSql, customerValues] =
        customerUuid === null ? ['', []] : [' AND instr(dependsOnUuids, ?)', [customerUuid]];
      return driver.all<OutboxRow>(
        `SELECT * ${DONE_ROWS}${sinceSql} AND businessId IS ? AND (` +
          `(+entityType = '${EntityType.Ledger}' AND +op IN ('${Op.Create}', '${Op.Delete}')) ` +
          `OR (+entityType = '${EntityType.Refund}' AND +op = '${Op.Create}') ` +
          `OR (+entityType = '${EntityType.Order}' AND +op = '${Op.Create}'${ofCustomerSql} AND ${ON_CREDIT}))`,
        [...sinceValues, businessId, ...customerValues],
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
