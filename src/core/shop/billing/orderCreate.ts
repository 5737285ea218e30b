// The sale. Saving online would let a slow line hold up the queue at the counter; so the bill is committed here, together
// with the row that uploads it, and answered at once in the server's words. Only the server gives the invoice number.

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

/** A double click or a retry after a lost answer gets the bill that is stored by now, whatever the new body says. */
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
    // A copy off the server is older: the answer to that sale was lost, and the bill may have changed since.
    if (saved && deps.outbox.rowsOfEntity(uuid).length > 0) return savedBillReply(deps, saved);
    const { businessId } = session;
    const refusal = saleRefusalOf(deps, businessId, body);
    if (refusal) return refusal;

    const shiftUUID = text(body.shiftUUID) ?? openShiftOf(deps, session)?.row.uuid ?? null;
    const { bill, upload } = storedSaleOf({ ...body, uuid, shiftUUID }, session, clock.now());
    const sentBeforeAt = firstSentAt(deps.kv, uuid);
    deps.writeTx(() => {
      // Those summed since may hold it as it was paid then.
      if (sentBeforeAt !== null) forgetServerShiftFigures(deps, businessId, shiftUUID ?? '', sentBeforeAt);
      deps.repo.putLocal(Entity.SalesOrder, uuid, bill, { businessId });
      deps.idMap.aliasOf(Entity.SalesOrder, uuid); // the receipt is read next; its id then needs no transaction of its own
      return { value: null, outbox: { ...upload, isMaybeThere: sentBeforeAt !== null } };
    });
    return success({ salesOrder: namedBillReplyOf(deps, bill) });
  };
}
