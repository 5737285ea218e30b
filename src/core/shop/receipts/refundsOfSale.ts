// How much of a sale has been refunded. The sale itself is never changed, so the refunds made or pulled here are added up. The
// server's own sum has refunds of other tills, but not those that wait here; the larger of the two sums is used.

import { Entity, type RowOf } from '../../../contracts/entities.ts';
import { EntityType } from '../../../contracts/outbox.ts';
import type { BillRecord } from '../../../contracts/records.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { STATUS_REFUND, STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';
import { linesOf } from '../../../rules/shop/billing/billParts.ts';
import { priorRefundTotals, refundedQuantityOf } from '../../../rules/shop/refunds/refundComputation.ts';
import { isRecord, numberOf, parseRecord, recordOf, text } from '../../../rules/values.ts';
import { isDiscarded } from '../../db/outbox/discards.ts';
import { moneyFor, openRows } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

type BillRow = RowOf<typeof Entity.SalesOrder>;

export interface StoredRefund {
  readonly row: BillRow;
  readonly json: BillRecord;
}

/**
 * The index finds refunds by their receipt number, which contains that of the sale; waiting ones may have an older number and
 * come from the outbox.
 */
function possibleRefundsOf(deps: HandlerDeps, businessId: number, saleUuid: string): BillRow[] {
  const sale = deps.repo.getByUuid(Entity.SalesOrder, saleUuid);
  const receiptNumber = text(parseRecord(sale?.json).receiptNumber);
  if (receiptNumber === null) {
    const named = saleUuid.toLowerCase();
    return deps.repo.list(Entity.SalesOrder, { businessId }).filter((row) => row.json.toLowerCase().includes(named));
  }
  const numbered = deps.salesOrders.byReceiptPrefix(businessId, `R-${receiptNumber}`).sort((a, b) => a.rid - b.rid);
  const waiting = openRows(deps, businessId, EntityType.Refund)
    .filter(({ row }) => !numbered.some(({ uuid }) => uuid === row.entityUuid))
    .map(({ row }) => deps.repo.getByUuid(Entity.SalesOrder, row.entityUuid));
  return [...numbered, ...waiting.filter((row) => row !== undefined)];
}

/** The refunds of one sale that are stored here, oldest first, without those whose upload was discarded. */
export function refundsOf(deps: HandlerDeps, businessId: number, saleUuid: string): StoredRefund[] {
  return possibleRefundsOf(deps, businessId, saleUuid)
    .filter((row) => !row.deleted && !isDiscarded(deps, row))
    .map((row) => ({ row, json: parseRecord(row.json) }))
    .filter(
      ({ json }) =>
        Number(json.status) === STATUS_REFUND && text(json.refundedOrderUUID)?.toLowerCase() === saleUuid.toLowerCase(),
    );
}

/** By the uuid of the line in the sale. */
export function refundedQuantitiesOf(deps: HandlerDeps, businessId: number, saleUuid: string): Record<string, number> {
  const sale = parseRecord(deps.repo.getByUuid(Entity.SalesOrder, saleUuid)?.json);
  const prior = priorRefundTotals(refundsOf(deps, businessId, saleUuid).map(({ json }) => json));
  return Object.fromEntries(
    linesOf(sale).flatMap((line) => {
      const uuid = text(line.uuid);
      return uuid === null ? [] : [[uuid, refundedQuantityOf(line, prior)]];
    }),
  );
}

/**
 * Adds the refunds that are stored here to an answer for a sale, from the server or from this computer: otherwise the same goods
 * could be returned twice. The refund records are included, so that the page computes the next refund from the same data as this
 * computer.
 */
export function withRefundsMadeHere(deps: HandlerDeps, businessId: number, saleUuid: string, reply: RouterReply): RouterReply {
  if (!reply.ok || !isRecord(reply.data) || !isRecord(reply.data.salesOrder)) return reply;
  const { salesOrder, refundInfo } = reply.data;
  if (Number(salesOrder.status) !== STATUS_SALE) return reply;
  const quantities = refundedQuantitiesOf(deps, businessId, saleUuid);
  const refunds = refundsOf(deps, businessId, saleUuid);
  const paidBack = (some: readonly StoredRefund[]) => moneyFor(deps)(priorRefundTotals(some.map(({ json }) => json)).netPrice);
  const waiting = refunds.filter(({ row }) => row.localOnly === 1); // the server's sum lacks these
  const told = recordOf(refundInfo);
  const listOrderItems = linesOf(salesOrder).map((line) => ({
    ...line,
    refundedQuantity: Math.max(numberOf(line.refundedQuantity), quantities[text(line.uuid) ?? ''] ?? 0),
  }));
  const refundedNetTotal = Math.max(numberOf(told.refundedNetTotal) + paidBack(waiting), paidBack(refunds));
  const info = { ...told, refundedNetTotal, refunds: refunds.map(({ json }) => json) };
  return { ...reply, data: { ...reply.data, salesOrder: { ...salesOrder, listOrderItems }, refundInfo: info } };
}
