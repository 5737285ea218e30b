// Changes a held bill that is not uploaded yet. The edit is merged into the bill's waiting outbox row, in the same transaction as
// the stored bill: a second row could be uploaded before the first, or be refused.

import { Entity } from '../../../contracts/entities.ts';
import { Op, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import type { BillBody, BillRecord, WaitingBill } from '../../../contracts/records.ts';
import { businessError, fieldError, success, uuidError } from '../../../rules/routes/replies.ts';
import { paymentStatusOf, saleBodyError } from '../../../rules/shop/billing/billBody.ts';
import { withDesktopChannel } from '../../../rules/shop/billing/channelType.ts';
import { isRecord, isUuid, parseRecord, text } from '../../../rules/values.ts';
import { isMaybeSent } from '../../db/outbox/openHeads.ts';
import type { Handler, HandlerDeps, PassThroughAnswer } from '../../routes/handlerTypes.ts';
import { namedBillReplyOf } from '../receipts/billCustomer.ts';
import { rowsOfBill } from '../receipts/billRows.ts';
import { saleRefusalOf } from './saleRefusal.ts';

export const OrderUpdateText = Object.freeze({
  UPLOADING: 'This bill is uploading now. Please try again in a moment.',
  IN_SYNC_PROBLEMS: 'This bill is in Sync problems. Retry it there first, then change it.',
  OTHER_BUSINESS: 'This bill belongs to another business.',
});

/** For bills that are uploaded already or were made elsewhere: the server changes them. */
const ASK_SERVER: PassThroughAnswer = Object.freeze({ ok: true, passThrough: true, kind: 'online', data: null });

/** Thrown when the row began uploading between the check and the write, so that the transaction undoes the stored bill too. */
class UploadStarted extends Error {
  override readonly name = 'UploadStarted';
}

function refusalOf(create: OutboxRow, businessId: number): string | null {
  if (create.businessId !== null && create.businessId !== businessId) return OrderUpdateText.OTHER_BUSINESS;
  if (create.status === OutboxStatus.InFlight) return OrderUpdateText.UPLOADING;
  if (create.status === OutboxStatus.Conflict) return OrderUpdateText.IN_SYNC_PROBLEMS;
  return null;
}

/** Fields that the new body lacks keep their value, and so do the shift and the receipt number when they are empty in it. */
function mergedPayload({ changedSinceSent: _, ...old }: WaitingBill, body: BillBody, uuid: string): BillBody {
  return withDesktopChannel({
    ...old,
    ...body,
    uuid,
    status: body.status ?? old.status,
    shiftUUID: text(body.shiftUUID) ?? old.shiftUUID ?? null,
    receiptNumber: text(body.receiptNumber) ?? old.receiptNumber ?? null,
  });
}

export function createOrderUpdate(deps: HandlerDeps): Handler {
  return ({ body, session, clock }) => {
    if (!isRecord(body)) return fieldError('body', 'Please enter valid inputs');
    const uuid = text(body.uuid);
    if (!isUuid(uuid)) return uuidError();

    const row = deps.repo.getByUuid(Entity.SalesOrder, uuid);
    const create = rowsOfBill(deps, uuid).find(({ op }) => op === Op.Create);
    if (!row || !create || create.status === OutboxStatus.Done) return ASK_SERVER;
    const { businessId } = session;
    const refusal = refusalOf(create, businessId);
    if (refusal !== null) return businessError(refusal);

    const payload = mergedPayload(parseRecord(create.payloadJson), body, uuid);
    const bodyError = saleBodyError(payload);
    if (bodyError) return bodyError;
    const saleRefusal = saleRefusalOf(deps, businessId, payload);
    if (saleRefusal) return saleRefusal;

    const old = parseRecord(row.json);
    const bill: BillRecord = {
      ...old,
      ...payload,
      salesOrderId: null,
      invoiceNo: null,
      paymentStatus: paymentStatusOf(payload),
      userId: old.userId ?? session.userId,
    };
    const upload: WaitingBill = isMaybeSent(create) ? { ...payload, changedSinceSent: true } : payload;
    const dependsOn = [text(payload.customerUUID), text(payload.shiftUUID)];
    try {
      deps.writeTx(() => {
        deps.repo.putLocal(Entity.SalesOrder, uuid, bill, { businessId: row.businessId ?? businessId });
        const merged = deps.outbox.updatePayloadIfWaiting(create.id, JSON.stringify(upload), dependsOn, clock.now());
        if (!merged) throw new UploadStarted();
        return { value: null, enqueue: false };
      });
    } catch (error) {
      if (error instanceof UploadStarted) return businessError(OrderUpdateText.UPLOADING);
      throw error;
    }
    return success({ salesOrder: namedBillReplyOf(deps, bill) });
  };
}
