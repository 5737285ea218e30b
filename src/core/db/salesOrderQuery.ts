// Indexed reads over the stored bills. A shop that has traded for years holds far more bills than a screen can show, so
// every list looks at the newest 5,000 at most and never parses the rest.

import type { EntityRow, InvoiceState } from '../../contracts/entities.ts';
import type { SqlParams } from '../../contracts/storageDriver.ts';

export interface SalesOrderRow extends EntityRow {
  readonly receiptNumber: string | null;
  readonly invoiceState: InvoiceState | null;
  readonly shiftUuid: string | null;
  readonly orderedUtc: string | null;
}

export interface NumberedSalesOrderRow extends SalesOrderRow {
  /** The row number in the table: of two bills of one second, the later has the higher. */
  readonly rid: number;
}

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
  readonly params: SqlParams;
}

/** A null business matches the bills without one. */
export interface SalesOrderQuery {
  sqlOf(
    businessId: number | null,
    filter: SalesOrderFilter,
    page?: PageOfBills,
  ): { readonly page: Statement; readonly count: Statement };
  /** Newest first. `total` counts every bill of the window that passes; with `noCount` only the rows given. */
  find(
    businessId: number | null,
    filter: SalesOrderFilter,
    page?: PageOfBills,
  ): { readonly rows: NumberedSalesOrderRow[]; readonly total: number };
  stats(businessId: number | null, filter: SalesOrderFilter, decimals?: number): BillStats;
  /** Deleted bills included. */
  ofShift(businessId: number | null, shiftUuid: string): SalesOrderRow[];
  receiptExists(businessId: number | null, receiptNumber: string): boolean;
  /** The bill numbered `base` and those numbered `base` followed by "-…". */
  byReceiptPrefix(businessId: number | null, base: string): NumberedSalesOrderRow[];
  recent(businessId: number | null, limit: number): NumberedSalesOrderRow[];
  /** Every bill that may belong to an online order, in stored order; null = of every business. */
  withOnlineOrder(businessId: number | null): SalesOrderRow[];
}
