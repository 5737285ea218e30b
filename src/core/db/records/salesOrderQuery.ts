// Indexed reads over the stored bills. A shop that has traded for years holds far more bills than a screen can show, so
// every list looks at the newest 5,000 at most and never parses the rest.

import type { Entity, InvoiceState, RowOf } from '../../../contracts/entities.ts';
import type { SqlValue, StorageDriver } from '../../../contracts/storageDriver.ts';
import { clampDecimals } from '../../../rules/rounding.ts';
import { PaymentStatus, STATUS_REFUND, STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';

export interface SalesOrderRow extends RowOf<typeof Entity.SalesOrder> {
  readonly receiptNumber: string | null;
  readonly invoiceState: InvoiceState | null;
  readonly shiftUuid: string | null;
  readonly orderedUtc: string | null;
}

export interface NumberedSalesOrderRow extends SalesOrderRow {
  /** Row number in the table; of two bills made in the same second, the later one has the higher number. */
  readonly rid: number;
}

/** A stored bill whose `json` lacks the items: they are nine tenths of it, and no list shows them. */
export type BillHead = SalesOrderRow;

export interface SalesOrderFilter {
  /** False when a rule that SQL can't apply (business day, employee, source) still has to run over the result. */
  readonly exact: boolean;
  readonly status?: number;
  readonly paymentStatus?: number;
  readonly customerUuid?: string;
  /** Part of a receipt or invoice number. */
  readonly ref?: string;
  /** "YYYY-MM-DD HH:mm:ss" in UTC, inclusive. */
  readonly fromUtc?: string;
  /** The same, exclusive. */
  readonly toUtc?: string;
}

export interface PageOfBills {
  readonly offset?: number;
  readonly limit?: number;
  readonly noCount?: boolean;
}

export interface BillStats {
  readonly netSales: number;
  readonly pendingCount: number;
  readonly refundCount: number;
}

export interface Statement {
  readonly sql: string;
  readonly params: readonly SqlValue[];
}

/** A null business matches the bills without one. */
export interface SalesOrderQuery {
  sqlOf(
    businessId: number | null,
    filter: SalesOrderFilter,
    page?: PageOfBills,
  ): { readonly page: Statement; readonly count: Statement };
  /** Newest first. `total`: how many of the newest 5,000 bills match the filter; with `noCount`, the number of returned rows. */
  find(
    businessId: number | null,
    filter: SalesOrderFilter,
    page?: PageOfBills,
  ): { readonly rows: BillHead[]; readonly total: number };
  stats(businessId: number | null, filter: SalesOrderFilter, decimals: number): BillStats;
  /** Deleted bills included. */
  ofShift(businessId: number | null, shiftUuid: string): BillHead[];
  receiptExists(businessId: number | null, receiptNumber: string): boolean;
  /** The bill numbered `base` and those numbered `base` followed by "-…". */
  byReceiptPrefix(businessId: number | null, base: string): NumberedSalesOrderRow[];
  recent(businessId: number | null, limit: number): BillHead[];
  /** The bills of these uuids in no order, deleted ones left out. */
  heads(uuids: readonly string[]): BillHead[];
  /** Every bill that may belong to an online order, in stored order; null = of every business. */
  withOnlineOrder(businessId: number | null): SalesOrderRow[];
}

/** How many of a business's newest bills a list made on this computer can show or filter. */
export const LOCAL_SCAN_MAX = 5000;
const DEFAULT_LIMIT = 20;

const TABLE = 'entity_sales_order';
const HEAD =
  'uuid, serverId, businessId, updatedUtc, deleted, localOnly, receiptNumber, invoiceState, shiftUuid, orderedUtc, ' +
  "json_remove(json, '$.listOrderItems') AS json";
/**
 * Precedes a condition on the receipt number. The "+" keeps SQLite from using an index for `deleted`: it would rate the index on
 * business and `deleted` as good as the one on receipt numbers, and read every bill of the shop.
 */
const OF_RECEIPT = 'businessId IS ? AND +deleted = 0';
const NEWEST_FIRST = 'ORDER BY orderedUtc DESC, rid DESC';

const fieldOf = (path: string) => `json_extract(json, '$.${path}')`;
const STATUS = `CAST(${fieldOf('status')} AS INTEGER)`;
const PAYMENT_STATUS = `CAST(${fieldOf('paymentStatus')} AS INTEGER)`;

const escapeLike = (text: string) => text.replace(/[\\%_]/g, '\\$&');

type Condition = readonly [sql: string, ...params: SqlValue[]];

function joined(conditions: readonly Condition[]): Statement {
  return { sql: conditions.map(([sql]) => sql).join(' AND '), params: conditions.flatMap(([, ...params]) => params) };
}

function rangeOf(businessId: number | null, { fromUtc, toUtc }: SalesOrderFilter): Condition[] {
  const range: Condition[] = [['businessId IS ?', businessId], ['deleted = 0']];
  if (fromUtc !== undefined) range.push(['orderedUtc >= ?', fromUtc]);
  if (toUtc !== undefined) range.push(['orderedUtc < ?', toUtc]);
  return range;
}

function filtersOf({ status, paymentStatus, customerUuid, ref }: SalesOrderFilter): Condition[] {
  const filters: Condition[] = [];
  if (status !== undefined) filters.push([`${STATUS} = ?`, status]);
  if (paymentStatus !== undefined) filters.push([`${PAYMENT_STATUS} = ?`, paymentStatus]);
  if (customerUuid !== undefined) filters.push([`lower(${fieldOf('customerUUID')}) = lower(?)`, customerUuid]);
  if (ref !== undefined) {
    const part = `%${escapeLike(ref)}%`;
    filters.push([`(receiptNumber LIKE ? ESCAPE '\\' OR ${fieldOf('invoiceNo')} LIKE ? ESCAPE '\\')`, part, part]);
  }
  return filters;
}

const within = (value: number, low: number, high: number) => Math.min(high, Math.max(low, Math.trunc(value)));

export function createSalesOrderQuery(driver: Pick<StorageDriver, 'all' | 'get'>): SalesOrderQuery {
  const rowsOf = <T>({ sql, params }: Statement): T[] => driver.all<T>(sql, params);

  /**
   * The newest 5,000 bills as a range, for statements that count or add them up: only the ordered index is read to find where the
   * range ends, and the statement may then use any index that holds its columns.
   */
  function windowRangeOf(businessId: number | null, filter: SalesOrderFilter): Condition[] {
    const range = rangeOf(businessId, filter);
    const { sql, params } = joined(range);
    const last = driver.get<{ orderedUtc: string | null; rid: number }>(
      `SELECT orderedUtc, rowid AS rid FROM ${TABLE} WHERE ${sql} ${NEWEST_FIRST} LIMIT 1 OFFSET ${LOCAL_SCAN_MAX - 1}`,
      params,
    );
    if (!last) return range;
    const { orderedUtc, rid } = last;
    if (orderedUtc === null) return [...range, ['(orderedUtc IS NOT NULL OR rowid >= ?)', rid]]; // bills without a time stand last
    return [...range, ['orderedUtc >= ?', orderedUtc], ['(orderedUtc > ? OR rowid >= ?)', orderedUtc, rid]];
  }

  function pageOf(businessId: number | null, filter: SalesOrderFilter, page: PageOfBills): Statement {
    const range = joined(rangeOf(businessId, filter));
    const filters = joined(filtersOf(filter));
    const window = `SELECT *, rowid AS rid FROM ${TABLE} WHERE ${range.sql} ${NEWEST_FIRST} LIMIT ${LOCAL_SCAN_MAX}`;
    return {
      sql: `SELECT ${HEAD} FROM (${window})${filters.sql && ` WHERE ${filters.sql}`} ${NEWEST_FIRST} LIMIT ? OFFSET ?`,
      params: [...range.params, ...filters.params, page.limit ?? DEFAULT_LIMIT, page.offset ?? 0],
    };
  }

  function countOf(businessId: number | null, filter: SalesOrderFilter): Statement {
    const { sql, params } = joined([...windowRangeOf(businessId, filter), ...filtersOf(filter)]);
    return { sql: `SELECT count(*) AS total FROM ${TABLE} WHERE ${sql}`, params };
  }

  return Object.freeze({
    sqlOf(businessId, filter, page = {}) {
      return { page: pageOf(businessId, filter, page), count: countOf(businessId, filter) };
    },

    find(businessId, filter, page = {}) {
      const read = () => rowsOf<BillHead>(pageOf(businessId, filter, page));
      if (page.noCount) {
        const rows = read();
        return { rows, total: rows.length };
      }
      const { sql, params } = countOf(businessId, filter);
      const total = driver.get<{ total: number }>(sql, params)?.total ?? 0;
      return { rows: total > (page.offset ?? 0) ? read() : [], total }; // a page beyond the last match would read all 5,000 bills
    },

    stats(businessId, filter, decimals) {
      const unit = 10 ** clampDecimals(decimals);
      const { sql, params } = joined([...windowRangeOf(businessId, filter), ...filtersOf(filter)]);
      const sums = driver.get<{ minor: number | null; pending: number | null; refunds: number | null }>(
        `SELECT sum(CASE st WHEN ${STATUS_SALE} THEN m WHEN ${STATUS_REFUND} THEN -m ELSE 0 END) AS minor, ` +
          `sum(st = ${STATUS_SALE} AND ps IN (${PaymentStatus.Pending}, ${PaymentStatus.PartiallyPaid})) AS pending, ` +
          `sum(st = ${STATUS_REFUND}) AS refunds FROM (SELECT ${STATUS} AS st, ${PAYMENT_STATUS} AS ps, ` +
          `round(abs(CAST(ifnull(${fieldOf('netPrice')}, 0) AS REAL)) * ${unit}) AS m FROM ${TABLE} WHERE ${sql})`,
        params,
      );
      return {
        netSales: (sums?.minor ?? 0) / unit + 0,
        pendingCount: sums?.pending ?? 0,
        refundCount: sums?.refunds ?? 0,
      };
    },

    ofShift(businessId, shiftUuid) {
      return driver.all<BillHead>(`SELECT ${HEAD} FROM ${TABLE} WHERE businessId IS ? AND shiftUuid = ? ORDER BY rowid`, [
        businessId,
        shiftUuid,
      ]);
    },

    receiptExists(businessId, receiptNumber) {
      const sql = `SELECT 1 FROM ${TABLE} WHERE ${OF_RECEIPT} AND receiptNumber = ? LIMIT 1`;
      return driver.get(sql, [businessId, receiptNumber]) !== undefined;
    },

    byReceiptPrefix(businessId, base) {
      const select = `SELECT *, rowid AS rid FROM ${TABLE} WHERE ${OF_RECEIPT} AND`;
      return driver.all<NumberedSalesOrderRow>(
        `${select} receiptNumber = ? UNION ALL ${select} receiptNumber >= ? AND receiptNumber < ?`,
        [businessId, base, businessId, `${base}-`, `${base}.`], // "." is the character after "-"
      );
    },

    recent(businessId, limit) {
      return rowsOf<BillHead>(pageOf(businessId, { exact: true }, { limit: within(limit || 1, 1, LOCAL_SCAN_MAX) }));
    },

    heads(uuids) {
      const sql = `SELECT ${HEAD} FROM ${TABLE} WHERE uuid IN (SELECT value FROM json_each(?)) AND deleted = 0`;
      return driver.all<BillHead>(sql, [JSON.stringify(uuids)]);
    },

    withOnlineOrder(businessId) {
      const business: Condition[] = businessId === null ? [] : [['businessId IS ?', businessId]];
      const { sql, params } = joined([...business, ['deleted = 0'], ["instr(json, 'onlineOrderId') > 0"]]);
      return driver.all<SalesOrderRow>(`SELECT * FROM ${TABLE} WHERE ${sql} ORDER BY rowid`, params);
    },
  } satisfies SalesOrderQuery);
}
