// Saves a sale. The bill is committed here together with the row that uploads it, and answered at once in the server's format:
// waiting for a slow connection would hold up the queue at the counter. Only the server assigns the invoice number.

import { Entity, type RowOf } from '../../../contracts/entities.ts';
import type { BillBody } from '../../../contracts/records.ts';
import type { OkReply } from '../../../contracts/requests.ts';
import { fieldError, success, uuidError } from '../../../rules/routes/replies.ts';
import { saleBodyError } from '../../../rules/shop/billing/billBody.ts';
import { UPLOADED } from '../../../rules/shop/billing/uploadStatus.ts';
import { isRecord, isUuid, parseRecord, text } from '../../../rules/values.ts';
import { openShiftOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../routes/handlerTypes.ts';
import { namedBillReplyOf } from '../receipts/billCustomer.ts';
import { storedInvoiceNoOf } from '../receipts/billDetail.ts';
import { forgetServerShiftFigures } from '../shifts/serverShift.ts';
import { saleRefusalOf } from './saleRefusal.ts';
import { firstSentAt, storedSaleOf } from './storedSale.ts';

/** The answer to a double click, or to a retry after a lost answer: the bill as it is stored now, whatever the new body says. */
export function savedBillReply(deps: HandlerDeps, row: RowOf<typeof Entity.SalesOrder>): OkReply {
  const bill = parseRecord(row.json);
  const salesOrder = namedBillReplyOf(deps, bill);
  const salesOrderId = row.serverId ?? deps.idMap.serverIdOf(Entity.SalesOrder, row.uuid);
  if (salesOrderId === null) return success({ salesOrder });
  const { syncState } = UPLOADED;
  return success({ salesOrder: { ...salesOrder, salesOrderId, invoiceNo: storedInvoiceNoOf(bill), syncState } });
}

export function createOrderCreate(deps: HandlerDeps): Handler {
  return ({ body: sent, session, clock }) => {
    if (!isRecord(sent)) return fieldError('body', 'Please enter valid inputs');
    const body: BillBody = sent;
    const uuid = text(body.uuid);
    if (!isUuid(uuid)) return uuidError();
    const bodyError = saleBodyError(body);
    if (bodyError) return bodyError;
    const saved = deps.repo.getByUuid(Entity.SalesOrder, uuid);
    // A stored bill without outbox rows is the server's copy of a sale whose answer was lost. The bill may have changed since, so
    // it is saved again.
    if (saved && deps.outbox.rowsOfEntity(uuid).length > 0) return savedBillReply(deps, saved);
    const { businessId } = session;
    const refusal = saleRefusalOf(deps, businessId, body);
    if (refusal) return refusal;

    const shiftUUID = text(body.shiftUUID) ?? openShiftOf(deps, session)?.row.uuid ?? null;
    const { bill, upload } = storedSaleOf({ ...body, uuid, shiftUUID }, session, clock.now());
    const sentBeforeAt = firstSentAt(deps.kv, uuid);
    deps.writeTx(() => {
      // Shift figures that the server summed after the first sending may contain this bill with its earlier payments.
      if (sentBeforeAt !== null) forgetServerShiftFigures(deps, businessId, shiftUUID ?? '', sentBeforeAt);
      deps.repo.putLocal(Entity.SalesOrder, uuid, bill, { businessId });
      // The receipt is read next, and would need a transaction of its own to make this id.
      deps.idMap.aliasOf(Entity.SalesOrder, uuid);
      return { value: null, outbox: { ...upload, isMaybeThere: sentBeforeAt !== null } };
    });
    return success({ salesOrder: namedBillReplyOf(deps, bill) });
  };
}
