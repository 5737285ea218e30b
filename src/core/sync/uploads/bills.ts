// Uploads sales and refunds. A sale that was paid here must reach the server's books: when it is refused only because its online
// order is closed or billed already, it is sent once more without that link.

import { type Delivery, EntityType, Op, type OutboxRow, REFUND_TOLERANCE, SyncClass } from '../../../contracts/outbox.ts';
import type { BillBody, BillRecord, Fields, RefundPayload, RefundRequest, WaitingBill } from '../../../contracts/records.ts';
import { withDesktopChannel } from '../../../rules/shop/billing/channelType.ts';
import { noteOrderNoOf, OnlineOrderLink, onlineOrderLinkIn } from '../../../rules/shop/online/onlineOrder.ts';
import { isRecord, type JsonRecord, numberOf, text, utcStamp } from '../../../rules/values.ts';
import { changeRefusedText } from '../rowRules.ts';
import type { Outcome, UploadNotice } from './answers.ts';
import { numberOrNull, payloadOf, type RowCall, type RowUpload, realId, shiftIdOf, upload, withShiftId } from './upload.ts';

export const billOf = (reply: JsonRecord): BillRecord & Fields<'id'> => (isRecord(reply.salesOrder) ? reply.salesOrder : reply);

/** False while the shift's Create still waits, which will bring its server id. Without such a row, the shift's uuid is sent. */
function isShiftReady(call: RowCall, body: BillBody | RefundRequest): boolean {
  const shiftUuid = text(body.shiftUUID);
  return shiftUuid === null || shiftIdOf(call, shiftUuid) !== null || !call.isOpen(EntityType.Shift, shiftUuid, Op.Create);
}

export function saleDelivery(sent: BillBody, reply: JsonRecord): Delivery {
  const bill = billOf(reply);
  const receiptNumber = text(bill.receiptNumber);
  return {
    serverId: realId(bill.salesOrderId) ?? realId(bill.id),
    serverInvoiceNo: text(bill.invoiceNo),
    serverPaymentStatus: numberOrNull(bill.paymentStatus),
    // Another till may have printed the number first; the server then gives a new one.
    serverReceiptNumber: receiptNumber === text(sent.receiptNumber) ? null : receiptNumber,
  };
}

function noticeOf(body: BillBody, reason: UploadNotice['reason'], data: JsonRecord | null = null): UploadNotice {
  return {
    type: 'onlineOrderUnlinked',
    reason,
    onlineOrderId: body.onlineOrderId,
    orderNo: data?.orderNo ?? noteOrderNoOf(body),
    status: data?.status ?? null,
    receiptNumber: text(body.receiptNumber),
  };
}

export const orderUpload: RowUpload = Object.freeze({
  async send(call: RowCall): Promise<Outcome> {
    const { op, entityUuid } = call.row;
    const { changedSinceSent, ...payload }: WaitingBill = payloadOf(call.row);
    const body = withDesktopChannel(withShiftId(call, payload));
    let pointsThere = 0;
    async function send(sent: BillBody, isChange = op === Op.Update): Promise<Outcome> {
      let link: OnlineOrderLink | null = null;
      const deliveryOf = (details: JsonRecord, reply: JsonRecord) => {
        pointsThere = numberOf(billOf(details).loyaltyPointUsed);
        link = onlineOrderLinkIn(reply);
        return saleDelivery(sent, details);
      };
      const outcome = isChange
        ? await upload(call, 'PUT', '/v3/Sales/Order/Update', sent, deliveryOf)
        : await upload(call, 'POST', '/v3/Sales/Order/Create', sent, deliveryOf);
      // The cashier has to know that the online order still counts as not billed, or it would be billed again. The page says so
      // only when the server answers at once.
      return link === null || link === OnlineOrderLink.Linked ? outcome : { ...outcome, notice: noticeOf(sent, link) };
    }
    const outcome = await send(body);
    // The server may have an older version of the bill: an earlier try, or a direct request because of loyalty points, got no
    // answer, and then the bill was changed or paid another way. So it is sent once more as a change. We assume that the server
    // takes it; a refusal is for a person to see, since the drawer then has other money than the server's books.
    const isOlderThere =
      outcome.cls === SyncClass.AlreadyApplied
        ? changedSinceSent === true || call.resolver.wasSentStraight(entityUuid)
        : pointsThere > 0;
    if (isOlderThere && op === Op.Create) {
      const changed = await send(body, true);
      return changed.cls === SyncClass.Permanent ? { ...changed, message: changeRefusedText(changed.message) } : changed;
    }
    if (!outcome.onlineOrderRefused || body.onlineOrderId == null) return outcome;

    const { onlineOrderId: _, ...unlinked } = body;
    const second = await send(unlinked);
    const isSaved = second.cls === SyncClass.Delivered || second.cls === SyncClass.AlreadyApplied;
    const { reason, data } = outcome.onlineOrderRefused;
    return isSaved ? { ...second, notice: noticeOf(body, reason, data) } : second;
  },
  isReady: (call: RowCall) => isShiftReady(call, payloadOf(call.row)),
});

/** The server books a refund at its `updatedDate`; without one it would fall on the day of the upload. */
function withDeviceTime(request: RefundRequest, { createdAt }: OutboxRow): RefundRequest {
  return text(request.updatedDate) === null && createdAt > 0 ? { ...request, updatedDate: utcStamp(createdAt) } : request;
}

const refundRequestOf = (payload: RefundPayload & RefundRequest): RefundRequest =>
  isRecord(payload.request) ? payload.request : payload;

export function refundDelivery(localNetPrice: number | null, reply: JsonRecord): Delivery {
  const refund = billOf(reply);
  const netPrice = numberOrNull(refund.netPrice);
  const variance = netPrice === null || localNetPrice === null ? 0 : netPrice - localNetPrice;
  return {
    serverId: realId(refund.salesOrderId) ?? realId(refund.id),
    refundVariance: Math.abs(variance) > REFUND_TOLERANCE ? variance : null,
    serverReceiptNumber: text(refund.receiptNumber),
  };
}

export const refundUpload: RowUpload = Object.freeze({
  send(call: RowCall): Promise<Outcome> {
    const payload: RefundPayload = payloadOf(call.row);
    const localNetPrice = isRecord(payload.request) ? numberOrNull(payload.localNetPrice) : null;
    const request = withDeviceTime(withShiftId(call, refundRequestOf(payload)), call.row);
    return upload(call, 'POST', '/v3/Sales/Order/Refund', withDesktopChannel(request), (reply) =>
      refundDelivery(localNetPrice, reply),
    );
  },
  isReady: (call: RowCall) => isShiftReady(call, refundRequestOf(payloadOf(call.row))),
});
