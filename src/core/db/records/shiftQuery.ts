// What the register asks for all day: which shift is open, and which cash and payments belong to it. After a few years a shop has
// thousands of closed shifts and tens of thousands of payments, so each query has an index and reads only the rows it returns.

import type { Entity, RowOf } from '../../../contracts/entities.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';

/** All in stored order, without deleted rows. */
export interface ShiftQuery {
  /** The shifts that have no closing date. */
  unclosed(businessId: number | null): RowOf<typeof Entity.Shift>[];
  cashRowsOf(businessId: number | null, shiftUuid: string): RowOf<typeof Entity.CashTxn>[];
  /** Every ledger entry made or changed since then, and possibly some of the day before. */
  ledgerEntriesSince(businessId: number | null, ms: number): RowOf<typeof Entity.LedgerEntry>[];
}

const DAY_MS = 24 * 60 * 60 * 1000;

const COLUMNS = 'uuid, serverId, businessId, updatedUtc, deleted, localOnly, json';
const where = (table: string, condition: string) =>
  `SELECT ${COLUMNS} FROM ${table} WHERE businessId IS ? AND deleted = 0 AND ${condition} ORDER BY rowid`;

// Must be word for word the expressions in the schema, or SQLite won't use the indexes.
const UNCLOSED = where('entity_shift', "json_extract(json, '$.closedDate') IS NULL");
const CASH_OF_SHIFT = where(
  'entity_cash_txn',
  "coalesce(json_extract(json, '$.shiftUUID'), json_extract(json, '$.shiftUuid')) = ?",
);
const LEDGER_SINCE = where(
  'entity_ledger_entry',
  "max(coalesce(json_extract(json, '$.createdDate'), ''), coalesce(json_extract(json, '$.updatedDate'), '')) >= ?",
);

export function createShiftQuery(driver: Pick<StorageDriver, 'all'>): ShiftQuery {
  return Object.freeze({
    unclosed: (businessId) => driver.all(UNCLOSED, [businessId]),
    cashRowsOf: (businessId, shiftUuid) => driver.all(CASH_OF_SHIFT, [businessId, shiftUuid]),
    ledgerEntriesSince(businessId, ms) {
      // A date text may carry an offset from UTC, which is less than a day.
      const day = new Date(ms - DAY_MS).toISOString().slice(0, 10);
      return driver.all(LEDGER_SINCE, [businessId, day]);
    },
  } satisfies ShiftQuery);
}
