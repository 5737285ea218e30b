// Saves a refund. It is computed, stored and answered on this computer, since the customer is waiting. The server computes it
// again at the upload, and a difference is shown as a sync problem. The sale is never changed: what was refunded is always read
// from its refunds.

import { Entity, type RowOf } from '../../../contracts/entities.ts';
import { after, EntityType, Op } from '../../../contracts/outbox.ts';
import type { BillRecord, RefundRequest } from '../../../contracts/records.ts';
import type { OkReply } from '../../../contracts/requests.ts';
import { businessError, fieldError, success, uuidError } from '../../../rules/routes/replies.ts';
import { STATUS_REFUND } from '../../../rules/shop/billing/billBody.ts';
import { withDesktopChannel } from '../../../rules/shop/billing/channelType.ts';
import { onlineOrderNoOf, orderSourceOf } from '../../../rules/shop/billing/orderSource.ts';
import { computeRefund, isRefundBill, RefundText } from '../../../rules/shop/refunds/refundComputation.ts';
import { isUuid, parseRecord, recordOf, text, utcMsOf as utcMsOrZero, utcStamp } from '../../../rules/values.ts';
import { isDiscarded } from '../../db/outbox/discards.ts';
import { settingValueOf } from '../../db/records/settings.ts';
import { moneyDecimalsOf, openShiftOf, uploadTimeOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps, PassThroughAnswer } from '../../routes/handlerTypes.ts';
import { lowerWaitingPayments } from '../customers/lowerWaitingPayments.ts';
import { customerUuidOf, namedBillReplyOf } from '../receipts/billCustomer.ts';
import { rowsOfBill } from '../receipts/billRows.ts';
import { refundsOf } from '../receipts/refundsOfSale.ts';
import { isSoldByWeight } from '../receipts/soldGoods.ts';

export { isRefundBill, RefundText } from '../../../rules/shop/refunds/refundComputation.ts';

export const ROUND_OFF_SETTING_KEY = 'GENERAL.ROUNDOFF';
/**
 * Offline, older bills from other devices can't be refunded: they may have been refunded elsewhere without this computer knowing.
 */
export const REFUND_OFFLINE_WINDOW_MS = 30 * 24 * 60 * 60 * 1000;
export const REFUND_NEEDS_INTERNET =
  'Refund of this bill needs the internet. Bills made on this computer can be refunded offline.';
export const REFUND_WINDOW_TEXT =
  "This receipt can't be refunded on this computer without the internet: it was not made here and is older than 30 days.";

type BillRow = RowOf<typeof Entity.SalesOrder>;

const askServer = (offlineMessage: string): PassThroughAnswer => ({
  ok: true,
  passThrough: true,
  kind: 'online',
  data: null,
  offlineMessage,
});

/** Epoch ms of a stored date text; null when unknown. */
export function utcMsOf(value: unknown): number | null {
  return utcMsOrZero(text(value)) || null;
}

export function outsideOfflineWindow(sale: {
  readonly madeHere: boolean;
  readonly orderedMs: number | null;
  readonly now: number;
}): boolean {
  return !sale.madeHere && sale.orderedMs !== null && sale.now - sale.orderedMs > REFUND_OFFLINE_WINDOW_MS;
}

/**
 * A bill of another business in this database counts as unknown, because its refunds can't be seen from here. So does a bill
 * whose upload was discarded, because the server accepts no refund of it.
 */
function storedBillOf(deps: Pick<HandlerDeps, 'repo' | 'outbox'>, businessId: number, uuid: string | null): BillRow | undefined {
  const row = isUuid(uuid) ? deps.repo.getByUuid(Entity.SalesOrder, uuid) : undefined;
  if (!row || row.deleted || (row.businessId ?? businessId) !== businessId) return undefined;
  return isDiscarded(deps, row) ? undefined : row;
}

/** "R-1001", then "R-1001-2" and so on. */
function refundNumberOf({ salesOrders }: HandlerDeps, businessId: number, sale: BillRecord, refundsBefore: number): string {
  const first = `R-${String(sale.receiptNumber ?? '').trim()}`;
  for (let ordinal = refundsBefore + 1; ; ordinal += 1) {
    const number = ordinal === 1 ? first : `${first}-${ordinal}`;
    if (!salesOrders.receiptExists(businessId, number)) return number;
  }
}

function refundReply(deps: HandlerDeps, refund: BillRecord): OkReply {
  const { refundedOrderUUID, refundedInvoiceNo = null } = refund;
  return success({ salesOrder: { ...namedBillReplyOf(deps, refund), refundedOrderUUID, refundedInvoiceNo } });
}

export function createRefundCreate(deps: HandlerDeps): Handler {
  return ({ body, session, clock }) => {
    const { businessId, userId } = session;
    const asked: RefundRequest = recordOf(body);
    const saleRow = storedBillOf(deps, businessId, text(asked.originalOrderUUID));
    if (!saleRow) return askServer(REFUND_NEEDS_INTERNET);

    const uuid = text(asked.uuid);
    if (!isUuid(uuid)) return uuidError();
    const saved = deps.repo.getByUuid(Entity.SalesOrder, uuid);
    if (saved) {
      const bill = parseRecord(saved.json);
      return Number(bill.status) === STATUS_REFUND ? refundReply(deps, bill) : businessError('This refund was already processed');
    }
    if (!Array.isArray(asked.items) || asked.items.length === 0) return fieldError('items', RefundText.ITEMS_REQUIRED);
    if (text(asked.reason) === null) return fieldError('reason', RefundText.REASON_REQUIRED);

    const saleUuid = saleRow.uuid;
    const stored = parseRecord(saleRow.json);
    const sale = { ...stored, customerUUID: customerUuidOf(deps, stored) };
    if (isRefundBill(sale)) return businessError(RefundText.ONLY_COMPLETED);
    const now = clock.now();
    const madeHere = saleRow.localOnly === 1 || rowsOfBill(deps, saleUuid).some(({ op }) => op === Op.Create);
    if (outsideOfflineWindow({ madeHere, orderedMs: utcMsOf(sale.orderedDate), now })) return askServer(REFUND_WINDOW_TEXT);

    const prior = refundsOf(deps, businessId, saleUuid);
    const result = computeRefund({
      original: sale,
      priorRefunds: prior.map(({ json }) => json),
      items: asked.items,
      isWeight: (line) => isSoldByWeight(deps, line),
      roundOffMode: settingValueOf(deps.repo, businessId, ROUND_OFF_SETTING_KEY),
      decimals: moneyDecimalsOf(deps),
    });
    if (!result.refund) return businessError(result.errors.join(', '));

    const stamp = utcStamp(uploadTimeOf(deps, now)); // by the computer's own clock, like the time of the sale
    // The money is taken from the drawer of the current shift, whatever shift the request names.
    const shiftUUID = openShiftOf(deps, session)?.row.uuid ?? null;
    const request: RefundRequest = withDesktopChannel({ ...asked, shiftUUID, updatedDate: text(asked.updatedDate) ?? stamp });
    const refund: BillRecord = {
      ...result.refund,
      uuid,
      receiptNumber: refundNumberOf(deps, businessId, sale, prior.length),
      refundedOrderUUID: sale.uuid ?? saleUuid,
      refundedInvoiceNo: sale.invoiceNo ?? null,
      invoiceNo: null,
      salesOrderId: null,
      shiftUUID,
      note: String(asked.reason),
      orderSource: orderSourceOf(sale),
      onlineOrderNo: onlineOrderNoOf(sale),
      orderedDate: stamp,
      updatedDate: stamp,
      channelType: request.channelType,
      userId,
    };
    deps.writeTx(() => {
      deps.repo.putLocal(Entity.SalesOrder, uuid, refund, { businessId });
      deps.idMap.aliasOf(Entity.SalesOrder, uuid); // the receipt is read next and needs this id
      const refunds = [...prior.map(({ json }) => json), refund];
      const payments = lowerWaitingPayments(deps, businessId, saleUuid, sale, refunds, now);
      return {
        value: null,
        outbox: {
          entityType: EntityType.Refund,
          entityUuid: uuid,
          op: Op.Create,
          payloadJson: JSON.stringify({ request, localNetPrice: refund.netPrice }),
          dependsOnUuids: [saleUuid, shiftUUID, ...payments.map(after)],
          userId,
          businessId,
          createdAt: now,
        },
      };
    });
    return refundReply(deps, refund);
  };
}
