// The receipts lists: the server's page, and above it the bills of this computer that the page lacks. When there is no page, the
// list is made from the stored bills. Counting and filtering may read thousands of bills, so only the rows that are shown are
// computed in full.

import { Entity } from '../../../contracts/entities.ts';
import type { BillRecord, ShownBill } from '../../../contracts/records.ts';
import type { OkReply, RouterReply } from '../../../contracts/requests.ts';
import type { Right } from '../../../contracts/rights.ts';
import { roundMoney } from '../../../rules/rounding.ts';
import { success } from '../../../rules/routes/replies.ts';
import { holdsAny } from '../../../rules/session/permissions.ts';
import { sumOf } from '../../../rules/shop/billing/linePricing.ts';
import { orderSourceOf } from '../../../rules/shop/billing/orderSource.ts';
import { listedAs, UPLOADED, uploadStatusOf } from '../../../rules/shop/billing/uploadStatus.ts';
import { type CountedBill, netSales, refundCount, unpaidSalesCount } from '../../../rules/shop/receipts/orderStats.ts';
import { isRecord, type JsonRecord, numberOf, parseRecord, recordOf, recordsOf, text, utcMsOf } from '../../../rules/values.ts';
import type { RowHead } from '../../db/outbox/openHeads.ts';
import { type BillStats, LOCAL_SCAN_MAX, type SalesOrderFilter, type SalesOrderQuery } from '../../db/records/salesOrderQuery.ts';
import { noteLoss } from '../../quietly.ts';
import { moneyDecimalsOf, screenIdOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerContext, HandlerDeps } from '../../routes/handlerTypes.ts';
import { localSalesOrderOf, minimalRowOf, paymentTypeNamesOf, type StoredBill, storedInvoiceNoOf } from './billDetail.ts';
import { openOrderRowsByUuid } from './billRows.ts';
import { type ListedBill, receiptsFilterOf, sqlFilterOf } from './receiptsFilter.ts';

/** How many of the newest local bills are searched for those that a stored page lacks. */
export const LOCAL_MERGE_LIMIT = 200;
export const DEFAULT_PAGE_SIZE = 20;
const MAX_PAGE_SIZE = 500;
/**
 * How long the totals of a filter are reused for its next pages. A payment that changes no count shows in them only after this
 * time.
 */
export const STATS_MEMO_MS = 15_000;
/** How many bills are read, beside the unsent ones, when there is no indexed query. */
const UNINDEXED_LIMIT = 5 * LOCAL_MERGE_LIMIT;

/** The right to see the bills of other users. */
export const SEES_ALL_BILLS: readonly Right[] = ['ACCESS_BILL_VIEW_ALL'];

export interface ReceiptsListDeps extends Pick<HandlerDeps, 'repo' | 'idMap' | 'openHeads' | 'moneyDecimals' | 'toBusinessDate'> {
  /** Left out when the indexed reads have failed: every stored bill is then looked at. */
  readonly salesOrders?: SalesOrderQuery;
}
export type ListRequest = Pick<HandlerContext, 'body' | 'session' | 'clock'>;

export interface ReceiptsList {
  /** Adds to the server's page, or to a stored one, what this computer knows better. */
  merge(reply: RouterReply): RouterReply;
  /** The page made from the stored bills alone, when no page was received or stored. */
  fallback(): OkReply;
}

/** A stored bill, as far as one list request needs it. */
interface LocalBill extends ListedBill, CountedBill {
  readonly row: StoredBill;
  readonly json: BillRecord;
  readonly openRows: readonly RowHead[];
  readonly orderedAt: number;
  readonly creatorId: unknown;
}

interface DesktopUnsent {
  readonly count: number;
  readonly amount: number;
}

interface StatsMemo {
  readonly key: string;
  readonly at: number;
  readonly stats: BillStats;
}

/** Computed in the same way as `stats` of `SalesOrderQuery`. */
export const listStatsOf = (bills: readonly CountedBill[], decimals: unknown): BillStats => ({
  netSales: netSales(bills, decimals),
  pendingCount: unpaidSalesCount(bills),
  refundCount: refundCount(bills),
});

/** The server's totals with the `extra` bills added; a total that the server didn't send stays absent. */
export function infoWithExtra(info: JsonRecord, extra: readonly CountedBill[], decimals: unknown): JsonRecord {
  const stats = listStatsOf(extra, decimals);
  const result: JsonRecord = { ...info, totalRecords: numberOf(info.totalRecords) + extra.length };
  const total = typeof info.netSales === 'number' ? 'netSales' : 'totalAmount';
  if (typeof info[total] === 'number') result[total] = roundMoney(info[total] + stats.netSales, decimals);
  for (const count of ['pendingCount', 'refundCount'] as const) {
    const sent = info[count];
    if (typeof sent === 'number') result[count] = sent + stats[count];
  }
  if (extra.length > 0) result.desktopIncludesNotUploaded = extra.length;
  return result;
}

/** The newest bills stored here, deleted ones left out. */
export function recentLocal(
  deps: Pick<ReceiptsListDeps, 'repo' | 'salesOrders'>,
  businessId: number | null,
  limit: number,
): StoredBill[] {
  if (deps.salesOrders) return deps.salesOrders.recent(businessId, limit);
  return deps.repo
    .list(Entity.SalesOrder, { businessId })
    .map((row) => ({ row, at: utcMsOf(parseRecord(row.json).orderedDate) }))
    .sort((a, b) => b.at - a.at)
    .slice(0, limit)
    .map(({ row }) => row);
}

function storedBillsOf(deps: Pick<ReceiptsListDeps, 'repo' | 'salesOrders'>, uuids: readonly string[]): StoredBill[] {
  if (deps.salesOrders) return deps.salesOrders.heads(uuids);
  return uuids.flatMap((uuid) => {
    const row = deps.repo.getByUuid(Entity.SalesOrder, uuid);
    return row && !row.deleted ? [row] : [];
  });
}

/** The fields of a bill that may have changed since a page was stored, by a payment or a new invoice number. */
function changedSince(row: StoredBill | undefined): ShownBill {
  if (!row) return {};
  const { status, paymentStatus, invoiceNo } = parseRecord(row.json);
  const known = { status, paymentStatus, invoiceNo, invoiceState: row.invoiceState };
  return Object.fromEntries(Object.entries(known).filter(([, value]) => isFilled(value)));
}

const newestFirst = (a: LocalBill, b: LocalBill) => b.orderedAt - a.orderedAt;
const wholeOr = (value: unknown, otherwise: number) => Math.trunc(Number(value)) || otherwise;
const isFilled = (value: unknown) => value != null && value !== '';

/** `full` = each row with its lines, payments and charges. */
export function createReceiptsList(deps: ReceiptsListDeps, full: boolean): (request: ListRequest) => ReceiptsList {
  let memo: StatsMemo | null = null; // totals of the last filter

  return ({ body: sent, session, clock }) => {
    const { businessId, userId } = session;
    const body = recordOf(sent);
    const page = Math.max(1, wholeOr(body.page, 1));
    const pageSize = Math.min(MAX_PAGE_SIZE, Math.max(1, wholeOr(body.pageSize, DEFAULT_PAGE_SIZE)));
    const now = clock.now();
    const decimals = moneyDecimalsOf(deps);
    const seesAll = holdsAny(session, SEES_ALL_BILLS);
    const isAskedFor = receiptsFilterOf(deps, body);
    const passes = (bill: LocalBill) => (seesAll || Number(bill.creatorId) === userId) && isAskedFor(bill);
    const openByUuid = openOrderRowsByUuid(deps, businessId);

    const asksForCustomer = isFilled(body.customerId);

    function customerIdOf({ customerUUID }: BillRecord): number | null {
      const uuid = text(customerUUID);
      const customer = uuid === null ? undefined : deps.repo.getByUuid(Entity.Customer, uuid);
      return customer ? screenIdOf(deps, Entity.Customer, customer) : null;
    }

    function localBillOf(row: StoredBill): LocalBill {
      const json = parseRecord(row.json);
      const creatorId = json.createdByUserId ?? json.userId;
      return {
        row,
        json,
        openRows: openByUuid.get(row.uuid) ?? [],
        orderedAt: utcMsOf(json.orderedDate),
        status: json.status,
        paymentStatus: json.paymentStatus,
        netPrice: json.netPrice,
        receiptNumber: json.receiptNumber,
        invoiceNo: storedInvoiceNoOf(json),
        orderedDate: json.orderedDate,
        employeeId: json.employeeId ?? creatorId,
        creatorId,
        orderSource: orderSourceOf(json),
        customerId: asksForCustomer ? customerIdOf(json) : undefined,
      };
    }

    let paymentTypeNames: ReadonlyMap<number, string> | undefined;
    function shown({ row, json, openRows }: LocalBill): ShownBill {
      paymentTypeNames ??= paymentTypeNamesOf(deps, businessId);
      if (!full) return minimalRowOf(localSalesOrderOf(deps, row, openRows, now, { bill: json, paymentTypeNames }));
      const withLines = deps.repo.getByUuid(Entity.SalesOrder, row.uuid) ?? row;
      return localSalesOrderOf(deps, withLines, openRows, now, { paymentTypeNames });
    }

    const unsent = storedBillsOf(deps, [...openByUuid.keys()]).map(localBillOf);
    const desktopUnsent: DesktopUnsent = {
      count: unsent.length,
      amount: roundMoney(sumOf(unsent.map(({ netPrice }) => numberOf(netPrice))), decimals),
    };

    /** Bills that were uploaded after the page was stored: they are neither on the page nor among the unsent ones. */
    function uploadedSince(serverRows: readonly BillRecord[], onPage: ReadonlySet<unknown>): LocalBill[] {
      const newestOnPage = Math.max(0, ...serverRows.map((row) => utcMsOf(row.orderedDate)));
      const listed = new Set(serverRows.map(listedAs));
      return recentLocal(deps, businessId, LOCAL_MERGE_LIMIT)
        .filter((row) => !row.deleted && !openByUuid.has(row.uuid) && !onPage.has(row.uuid))
        .map(localBillOf)
        .filter((bill) => bill.orderedAt > newestOnPage && !listed.has(listedAs(bill.json)));
    }

    function merge(reply: RouterReply): RouterReply {
      if (!reply.ok || !isRecord(reply.data) || String(reply.data.code) !== '0') return reply;
      const envelope = reply.data;
      const isStale = reply.meta?.stale === true;
      const byUuid = new Map(unsent.map((bill) => [bill.row.uuid, bill]));
      const byName = new Map(unsent.map((bill) => [listedAs(bill.json), bill]));
      const onPage = new Set<unknown>();
      const serverRows: BillRecord[] = recordsOf(envelope.data);
      const uuids = serverRows.map(({ uuid }) => uuid).filter((uuid) => typeof uuid === 'string');
      const stored = new Map(isStale ? storedBillsOf(deps, uuids).map((row) => [row.uuid, row]) : []);
      const rows = serverRows.map((row) => {
        const name = listedAs(row);
        const waiting = byUuid.get(String(row.uuid)) ?? (name === '' ? undefined : byName.get(name));
        onPage.add(waiting ? waiting.row.uuid : row.uuid);
        if (waiting) return { ...row, ...uploadStatusOf(waiting.openRows, now) };
        return { ...row, ...changedSince(stored.get(String(row.uuid))), ...UPLOADED };
      });

      const missing = unsent.filter((bill) => !onPage.has(bill.row.uuid));
      const isFirst = page === 1;
      const counted = [...missing, ...(isFirst && isStale ? uploadedSince(serverRows, onPage) : [])]
        .filter(passes)
        .sort(newestFirst);
      const info = isRecord(envelope.info) ? infoWithExtra(envelope.info, counted, decimals) : {};
      const data = isFirst ? [...counted.map(shown), ...rows] : rows;
      return { ...reply, data: { ...envelope, data, info: { ...info, desktopUnsent } } };
    }

    function localList(data: readonly ShownBill[], totalRecords: number, stats: Partial<BillStats>): OkReply {
      const totalPages = Math.max(1, Math.ceil(totalRecords / pageSize));
      return success({
        data,
        info: { page, pageSize, totalRecords, totalPages, ...stats, desktopLocalOnly: true, desktopUnsent },
      });
    }

    function pageOf(bills: readonly LocalBill[]): OkReply {
      const matching = bills.filter(passes);
      const rows = matching.slice((page - 1) * pageSize, page * pageSize).map(shown);
      return localList(rows, matching.length, listStatsOf(matching, decimals));
    }

    function statsOf(filter: SalesOrderFilter, total: number): Partial<BillStats> {
      const key = JSON.stringify([businessId, filter, decimals, total]);
      const at = clock.now();
      const age = memo?.key === key ? at - memo.at : -1; // below 0 also when the clock was set back
      if (memo && age >= 0 && age < STATS_MEMO_MS) return memo.stats;
      try {
        const stats = deps.salesOrders?.stats(businessId, filter, decimals);
        if (!stats) return {};
        memo = { key, at, stats };
        return stats;
      } catch (error) {
        noteLoss(error);
        return {}; // the page then adds up its own rows
      }
    }

    /**
     * Finds bills by their full receipt number, also those that are older than the newest bills searched, such as a receipt of
     * last year.
     */
    function olderNumbered(
      salesOrders: SalesOrderQuery,
      { ref }: SalesOrderFilter,
      newest: readonly StoredBill[],
    ): readonly StoredBill[] {
      const number = ref?.toUpperCase();
      // A mere beginning such as "R" would match every refund.
      if (number === undefined || !salesOrders.receiptExists(businessId, number)) return [];
      const known = new Set(newest.map(({ uuid }) => uuid));
      return salesOrders.byReceiptPrefix(businessId, number).filter(({ uuid }) => !known.has(uuid));
    }

    function fallback(): OkReply {
      const { salesOrders } = deps;
      if (!salesOrders) {
        const others = recentLocal(deps, businessId, UNINDEXED_LIMIT).filter((row) => !openByUuid.has(row.uuid));
        return pageOf([...unsent, ...others.map(localBillOf)].sort(newestFirst));
      }
      const filter = sqlFilterOf(deps, body);
      if (filter === null) return localList([], 0, { netSales: 0, pendingCount: 0, refundCount: 0 });
      // No index covers these filters: page, count and totals would each read every bill of the period. The newest are read once
      // instead.
      const isSearch = filter.ref !== undefined || filter.customerUuid !== undefined;
      if (!filter.exact || !seesAll || isSearch) {
        const newest = salesOrders.find(businessId, filter, { offset: 0, limit: LOCAL_SCAN_MAX, noCount: true }).rows;
        return pageOf([...newest, ...olderNumbered(salesOrders, filter, newest)].map(localBillOf));
      }
      const { rows, total } = salesOrders.find(businessId, filter, { offset: (page - 1) * pageSize, limit: pageSize });
      return localList(rows.map(localBillOf).map(shown), total, statsOf(filter, total));
    }

    return { merge, fallback };
  };
}

export function createOrderList(deps: HandlerDeps, full: boolean): Handler {
  const listFor = createReceiptsList(deps, full);
  return (request) => ({ ok: true, passThrough: true, kind: 'cache', data: null, ...listFor(request) });
}
