// Receipts pages from this computer's own bills. The receipts handlers normally complete a page before it gets here; what
// stands here is the last resort for a page that they couldn't complete, so it reads every stored bill and isn't quick.

import { Entity, type EntityRow } from '../../../contracts/entities.ts';
import type { Session } from '../../../contracts/session.ts';
import { roundMoney } from '../../../rules/rounding.ts';
import { isSuccess } from '../../../rules/routes/replies.ts';
import { holdsAny } from '../../../rules/session/permissions.ts';
import {
  onlineOrderNoOf,
  orderSourceOf,
  PaymentStatus,
  STATUS_REFUND,
  STATUS_SALE,
} from '../../../rules/shop/billing/billBody.ts';
import { desktopChannelOf } from '../../../rules/shop/billing/channelType.ts';
import { storedBillStatusOf } from '../../../rules/shop/billing/uploadStatus.ts';
import { dayKeyMs } from '../../../rules/shop/reports/reportRules.ts';
import { isRecord, type JsonRecord, parseRecord, recordsOf, text, utcMsOf } from '../../../rules/values.ts';
import type { RowHead } from '../../db/outbox/openHeads.ts';
import { moneyDecimalsOf, screenIdOf } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import { namedBillReplyOf } from '../receipts/billCustomer.ts';
import { openOrderRowsByUuid } from '../receipts/billRows.ts';
import { receiptsFilterOf } from '../receipts/receiptsFilter.ts';

export interface ReceiptDeps extends Pick<HandlerDeps, 'repo' | 'idMap' | 'outbox' | 'openHeads' | 'moneyDecimals'> {
  /** The business day "YYYY-MM-DD" of an epoch ms. */
  readonly toDayKey: (ms: number) => string;
  /** Epoch ms by the trusted clock. */
  readonly now: () => number;
}

export type ReceiptsUser = Pick<Session, 'userId' | 'businessId' | 'permissions' | 'roleId'>;

export interface LocalBill {
  readonly row: ReceiptsRow;
  /** Empty when the bill has no usable date. */
  readonly day: string;
  /** Epoch ms; 0 = unknown. */
  readonly at: number;
  readonly unsent: boolean;
}

const SEES_ALL_BILLS = ['ACCESS_BILL_VIEW_ALL'];
const BILL_STATUSES: readonly number[] = [STATUS_SALE, STATUS_REFUND];
const DEFAULT_PAGE_SIZE = 10;
const MAX_PAGE_SIZE = 500;
const PENDING_PAYMENT: readonly unknown[] = [PaymentStatus.Pending, PaymentStatus.PartiallyPaid];
const MONEY_TOTALS = ['netSales', 'totalAmount', 'salesAmount', 'refundAmount'] as const;
const COUNTS = ['refundCount', 'pendingCount'] as const;

const isFilled = (value: unknown) => value != null && value !== '';

/** The open outbox rows of each bill that has any. */
export function unsentBillUuids(
  deps: Pick<ReceiptDeps, 'outbox' | 'openHeads'>,
  businessId: number,
): ReadonlyMap<string, readonly RowHead[]> {
  try {
    return openOrderRowsByUuid(deps, businessId);
  } catch {
    return new Map(); // the bills still show
  }
}

type ReceiptsRow = ReturnType<typeof listRowOf>;

/** The server's row of the receipts list. */
function listRowOf(deps: ReceiptDeps, stored: EntityRow, bill: JsonRecord, openRows: readonly RowHead[], now: number) {
  const isUnsent = openRows.length > 0;
  const screenId = screenIdOf(deps, Entity.SalesOrder, stored);
  return {
    salesOrderId: screenId,
    uuid: stored.uuid,
    receiptNumber: bill.receiptNumber ?? null,
    refundedSaleOrderId: bill.refundedSaleOrderId ?? null,
    netPrice: Number(bill.netPrice) || 0,
    status: Number(bill.status) || STATUS_SALE,
    paymentStatus: bill.paymentStatus ?? null,
    orderedDate: bill.orderedDate ?? null,
    createdDate: bill.createdDate ?? bill.orderedDate ?? null,
    createdByUserId: bill.createdByUserId ?? bill.userId ?? null,
    createdBy: bill.createdBy ?? null,
    invoiceNo: isUnsent ? null : (bill.invoiceNo ?? null),
    channelType: isUnsent ? desktopChannelOf(bill.channelType) : (bill.channelType ?? null),
    refundedInvoiceNo: bill.refundedInvoiceNo ?? null,
    customerId: bill.customerId ?? null,
    customerUUID: bill.customerUUID ?? null,
    loyaltyPointEarned: Number(bill.loyaltyPointEarned) || 0,
    loyaltyPointUsed: Number(bill.loyaltyPointUsed) || 0,
    orderSource: orderSourceOf(bill),
    onlineOrderNo: onlineOrderNoOf(bill),
    ...storedBillStatusOf({ localOnly: stored.localOnly, screenId }, openRows, now),
  };
}

/** Newest first. */
export function localBills(deps: ReceiptDeps, businessId: number): LocalBill[] {
  const openByUuid = unsentBillUuids(deps, businessId);
  const now = deps.now();
  return deps.repo
    .list(Entity.SalesOrder, { businessId })
    .map((stored) => {
      const bill = parseRecord(stored.json);
      const at = utcMsOf(bill.orderedDate) || utcMsOf(bill.createdDate);
      const openRows = openByUuid.get(stored.uuid) ?? [];
      return {
        row: listRowOf(deps, stored, bill, openRows, now),
        day: at === 0 ? '' : deps.toDayKey(at),
        at,
        unsent: openRows.length > 0,
      };
    })
    .sort((a, b) => b.at - a.at);
}

/** Only a user with the right to all bills sees those of others, or may ask for one employee's. */
function creatorTestOf(user: ReceiptsUser, employeeId: unknown): (row: ReceiptsRow) => boolean {
  if (!holdsAny(user, SEES_ALL_BILLS))
    return (row) => row.createdByUserId !== null && Number(row.createdByUserId) === user.userId;
  if (!isFilled(employeeId)) return () => true;
  return (row) => row.createdByUserId === null || Number(row.createdByUserId) === Number(employeeId);
}

/** A bound that begins with no date binds nothing. */
function boundOf(value: unknown): string | null {
  const bound = text(value);
  return dayKeyMs(bound) === null ? null : (bound?.slice(0, 10) ?? null);
}

function matchingBills(deps: ReceiptDeps, user: ReceiptsUser, body: JsonRecord): LocalBill[] {
  const { orderSource, paymentStatus, customerId, referenceNumber } = body;
  const passes = receiptsFilterOf({}, { orderSource, paymentStatus, customerId, referenceNumber });
  const isVisible = creatorTestOf(user, body.employeeId);
  const status = Number(body.status);
  const statuses = BILL_STATUSES.includes(status) ? [status] : BILL_STATUSES;
  const from = boundOf(body.fromDate);
  const to = boundOf(body.toDate);
  return localBills(deps, user.businessId).filter(
    ({ row, day }) =>
      statuses.includes(row.status) &&
      (from === null || day >= from) &&
      (to === null || day <= to) &&
      isVisible(row) &&
      passes(row),
  );
}

function totalsOf(rows: readonly ReceiptsRow[], decimals: number) {
  let [sales, refunds, refundCount, pendingCount] = [0, 0, 0, 0];
  for (const { status, netPrice, paymentStatus } of rows) {
    if (status === STATUS_REFUND) {
      refunds += Math.abs(netPrice);
      refundCount += 1;
    } else {
      sales += netPrice;
      if (PENDING_PAYMENT.includes(Number(paymentStatus))) pendingCount += 1;
    }
  }
  const netSales = roundMoney(sales - refunds, decimals);
  return {
    salesAmount: roundMoney(sales, decimals),
    refundAmount: roundMoney(refunds, decimals),
    netSales,
    totalAmount: netSales,
    refundCount,
    pendingCount,
  };
}

function pagingOf(body: JsonRecord): { readonly page: number; readonly pageSize: number } {
  const wholeOr = (value: unknown, otherwise: number) => {
    const number = Number(value);
    return Number.isInteger(number) && number > 0 ? number : otherwise;
  };
  return { page: wholeOr(body.page, 1), pageSize: Math.min(MAX_PAGE_SIZE, wholeOr(body.pageSize, DEFAULT_PAGE_SIZE)) };
}

/** A whole receipts page when no other came. */
export function localReceiptsList(deps: ReceiptDeps, user: ReceiptsUser, body: unknown): JsonRecord {
  const filter = isRecord(body) ? body : {};
  const rows = matchingBills(deps, user, filter).map(({ row }) => row);
  const { page, pageSize } = pagingOf(filter);
  return {
    code: '0',
    message: 'Success',
    data: rows.slice((page - 1) * pageSize, page * pageSize),
    info: {
      page,
      pageSize,
      pageNumber: page,
      totalRecords: rows.length,
      totalPages: Math.max(1, Math.ceil(rows.length / pageSize)),
      ...totalsOf(rows, moneyDecimalsOf(deps)),
    },
    desktopSource: 'local',
  };
}

/** The unsent bills stand on top of page 1; the totals count them on every page. */
export function mergeUnsent(deps: ReceiptDeps, user: ReceiptsUser, body: unknown, envelope: unknown): unknown {
  if (!isSuccess(envelope) || !Array.isArray(envelope.data)) return envelope;
  const filter = isRecord(body) ? body : {};
  const onPage = recordsOf(envelope.data);
  const uuids = new Set(onPage.map(({ uuid }) => uuid));
  const receipts = new Set(onPage.map(({ receiptNumber }) => receiptNumber).filter(isFilled));
  const extra = matchingBills(deps, user, filter)
    .filter(({ row, unsent }) => unsent && !uuids.has(row.uuid) && !receipts.has(row.receiptNumber))
    .map(({ row }) => row);
  if (extra.length === 0) return envelope;

  const merged: JsonRecord = { ...envelope };
  if (isRecord(envelope.info)) {
    const info: JsonRecord = { ...envelope.info };
    const decimals = moneyDecimalsOf(deps);
    const totals = totalsOf(extra, decimals);
    if (typeof info.totalRecords === 'number') info.totalRecords += extra.length;
    for (const name of MONEY_TOTALS) {
      const sent = info[name];
      if (typeof sent === 'number') info[name] = roundMoney(sent + totals[name], decimals);
    }
    for (const name of COUNTS) {
      const sent = info[name];
      if (typeof sent === 'number') info[name] = sent + totals[name];
    }
    merged.info = info;
  }
  if (pagingOf(filter).page === 1) merged.data = [...extra, ...envelope.data];
  return merged;
}

/** Takes the bills of others from a page that no live server has checked. */
export function applyLocalRules(user: ReceiptsUser, envelope: unknown): unknown {
  if (!isSuccess(envelope) || !Array.isArray(envelope.data) || holdsAny(user, SEES_ALL_BILLS)) return envelope;
  const rows: readonly unknown[] = envelope.data;
  const own = rows.filter((row) => {
    const creator = isRecord(row) ? row.createdByUserId : null;
    return creator == null || Number(creator) === user.userId;
  });
  const dropped = rows.length - own.length;
  if (dropped === 0) return envelope;
  const info: JsonRecord = isRecord(envelope.info) ? { ...envelope.info } : {};
  if (typeof info.totalRecords === 'number') info.totalRecords = Math.max(0, info.totalRecords - dropped);
  return { ...envelope, data: own, info };
}

/** The envelope of one bill's detail, or null when it isn't stored here. */
export function localReceipt(deps: ReceiptDeps, businessId: number, id: number): JsonRecord | null {
  if (!Number.isInteger(id) || id === 0) return null;
  const stored = deps.repo.getByAnyId(Entity.SalesOrder, id);
  if (!stored || stored.deleted || (stored.businessId !== null && stored.businessId !== businessId)) return null;
  const bill = parseRecord(stored.json);
  const openRows = unsentBillUuids(deps, businessId).get(stored.uuid) ?? [];
  const isUnsent = openRows.length > 0;
  const reply = namedBillReplyOf(deps, bill);
  const screenId = screenIdOf(deps, Entity.SalesOrder, stored);
  const salesOrder = {
    ...reply,
    customerId: reply.customerId ?? bill.customerId ?? null,
    salesOrderId: screenId,
    invoiceNo: isUnsent ? null : (bill.invoiceNo ?? null),
    channelType: isUnsent ? desktopChannelOf(bill.channelType) : reply.channelType,
    refundedInvoiceNo: bill.refundedInvoiceNo ?? null,
    ...storedBillStatusOf({ localOnly: stored.localOnly, screenId }, openRows, deps.now()),
  };
  return { code: '0', message: 'Success', salesOrder, desktopSource: 'local' };
}
