// Bills that go straight to the server: those paid with points, and refunds of sales that this computer lacks. They belong to the open
// register like any other, and a sale that the server has taken is booked here as one that was uploaded this moment.

import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import type { BillBody, BillRecord } from '../../../contracts/records.ts';
import type { Session } from '../../../contracts/session.ts';
import { paymentStatusOf } from '../../../rules/shop/billing/billBody.ts';
import { withDesktopChannel } from '../../../rules/shop/billing/channelType.ts';
import { isRecord, isUuid, numberOf, text } from '../../../rules/values.ts';
import { openShiftOf } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import type { TakenWrite } from '../../sync/echoes/ownEchoes.ts';

const SALE = /^\/v3\/Sales\/Order\/Create$/i;

/** With the register that is open now; its id is null while the server has none for it. */
export function withOpenShift(deps: HandlerDeps, body: unknown, session: Session): unknown {
  const shift = openShiftOf(deps, session)?.row;
  if (!isRecord(body) || !shift) return body;
  const shiftID = shift.serverId ?? deps.idMap.serverIdOf(Entity.Shift, shift.uuid);
  return { ...body, shiftUUID: shift.uuid, shiftID: numberOf(shiftID) > 0 ? shiftID : null };
}

/** After any write that the server has taken. */
export function noteSoldOnline(
  deps: HandlerDeps,
  { method, path, body: sent, raw }: TakenWrite,
  session: Session,
  now: number,
): void {
  if (method !== 'POST' || !SALE.test(path) || !isRecord(raw)) return;
  const answered: BillRecord = isRecord(raw.salesOrder) ? raw.salesOrder : {};
  const body = withOpenShift(deps, sent, session) as BillBody;
  const uuid = text(body.uuid);
  if (!isUuid(uuid) || deps.outbox.rowsOfEntity(uuid).length > 0) return;
  const { businessId, userId } = session;
  const payload = withDesktopChannel({ ...body, uuid });
  const bill: BillRecord = { ...payload, salesOrderId: null, invoiceNo: null, paymentStatus: paymentStatusOf(body), userId };
  deps.writeTx(() => {
    deps.repo.putLocal(Entity.SalesOrder, uuid, bill, { businessId });
    return {
      value: null,
      outbox: {
        entityType: EntityType.Order,
        entityUuid: uuid,
        op: Op.Create,
        payloadJson: JSON.stringify(payload),
        dependsOnUuids: [text(body.customerUUID), text(body.shiftUUID)],
        userId,
        businessId,
        createdAt: now,
      },
    };
  });
  const [row] = deps.outbox.rowsOfEntity(uuid);
  if (!row) return;
  deps.outbox.markDelivered(row.id, {
    serverId: numberOf(answered.salesOrderId) || null,
    serverInvoiceNo: text(answered.invoiceNo),
    serverPaymentStatus: numberOf(answered.paymentStatus) || null,
    serverReceiptNumber: text(answered.receiptNumber),
  });
}
