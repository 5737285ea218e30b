// What of a sale went back. The sale itself is never changed, so it is read from its refunds: those that were made or pulled here. The server
// counts too, and knows of other tills; both count the same refunds but those that wait here, so the larger number holds.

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

/** Refunds are numbered after their sale, so the receipt-number index finds them; one that waits may still bear an old number. */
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

/** The refunds of one sale that are stored here, oldest first; what was discarded came to nothing. */
export function refundsOf(deps: HandlerDeps, businessId: number, saleUuid: string): StoredRefund[] {
  return possibleRefundsOf(deps, businessId, saleUuid)
    .filter((row) => !row.deleted && !isDiscarded(deps, row))
    .map((row) => ({ row, json: parseRecord(row.json) }))
    .filter(
      ({ json }) =>
        Number(json.status) === STATUS_REFUND && text(json.refundedOrderUUID)?.toLowerCase() === saleUuid.toLowerCase(),
    );
}

/** By the uuid of the sale's line. */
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
 * The answer for a sale, whoever gave it, with what went back here: else the same goods could be returned once more. The refunds go along,
 * for the page to work out the next one from what this computer will work it out from.
 */
export function withRefundsMadeHere(deps: HandlerDeps, businessId: number, saleUuid: string, reply: RouterReply): RouterReply {
  if (!reply.ok || !isRecord(reply.data) || !isRecord(reply.data.salesOrder)) return reply;
  const { salesOrder, refundInfo } = reply.data;
  if (Number(salesOrder.status) !== STATUS_SALE) return reply;
  const quantities = refundedQuantitiesOf(deps, businessId, saleUuid);
  const refunds = refundsOf(deps, businessId, saleUuid);
  const paidBack = (some: readonly StoredRefund[]) => moneyFor(deps)(priorRefundTotals(some.map(({ json }) => json)).netPrice);
  const waiting = refunds.filter(({ row }) => row.localOnly === 1); // not in the server's sum: what is, another till has paid back
  const told = recordOf(refundInfo);
  const listOrderItems = linesOf(salesOrder).map((line) => ({
    ...line,
    refundedQuantity: Math.max(numberOf(line.refundedQuantity), quantities[text(line.uuid) ?? ''] ?? 0),
  }));
  const refundedNetTotal = Math.max(numberOf(told.refundedNetTotal) + paidBack(waiting), paidBack(refunds));
  const info = { ...told, refundedNetTotal, refunds: refunds.map(({ json }) => json) };
  return { ...reply, data: { ...reply.data, salesOrder: { ...salesOrder, listOrderItems }, refundInfo: info } };
}
