// Dashboard and sales figures come from the server, so they lack the bills that still wait on this computer. An owner who
// compares the drawer with the dashboard must know how much is missing: each such answer says it.

import { EntityType, Op, type OutboxRow, type OutboxStore } from '../../../contracts/outbox.ts';
import type { BillBody, Fields, RefundPayload } from '../../../contracts/records.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import type { NotUploaded } from '../../../contracts/syncStatus.ts';
import { roundMoney } from '../../../rules/rounding.ts';
import { isSuccess } from '../../../rules/routes/replies.ts';
import { STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';
import { isRecord, parseRecord } from '../../../rules/values.ts';
import { noteLoss } from '../../quietly.ts';

/** The English texts under the figures; a page shows them in its own language. */
export const STRIP_TEXT = Object.freeze({
  one: '1 bill not uploaded yet ({amount}) – not included',
  many: '{n} bills not uploaded yet ({amount}) – not included',
  refunds: '{n} refunds not uploaded yet ({amount}) – not included',
  refundsOne: '1 refund not uploaded yet ({amount}) – not included',
});

function openRowsOf(outbox: Pick<OutboxStore, 'listOpen'>, businessId: number | null): readonly OutboxRow[] {
  try {
    return outbox.listOpen({ businessId });
  } catch (error) {
    noteLoss(error);
    return []; // the figures matter more than the line under them
  }
}

/** What the server's figures lack because of this row; null when they lack nothing. */
function missingOf({ entityType, op, payloadJson }: OutboxRow): { readonly isRefund: boolean; readonly amount: number } | null {
  const isRefund = entityType === EntityType.Refund;
  if (!isRefund && !(entityType === EntityType.Order && op === Op.Create)) return null;
  const payload: BillBody & RefundPayload = parseRecord(payloadJson);
  // A refund's payload has its body in `request`, next to the amount computed here.
  const body: BillBody & Fields<'refundAmount' | 'totalRefund'> = isRecord(payload.request) ? payload.request : payload;
  if (!isRefund && body.status != null && Number(body.status) !== STATUS_SALE) return null;
  const value = Number(payload.localNetPrice ?? body.netPrice ?? body.refundAmount ?? body.totalRefund);
  return { isRefund, amount: Number.isFinite(value) ? Math.abs(value) : 0 };
}

export function notUploadedOf(
  outbox: Pick<OutboxStore, 'listOpen'>,
  businessId: number | null,
  moneyDecimals: number = 2,
): NotUploaded {
  let [bills, amount, refunds, refundAmount] = [0, 0, 0, 0];
  let oldestAt: number | null = null;
  for (const row of openRowsOf(outbox, businessId)) {
    const missing = missingOf(row);
    if (!missing) continue;
    if (missing.isRefund) {
      refunds += 1;
      refundAmount += missing.amount;
    } else {
      bills += 1;
      amount += missing.amount;
    }
    oldestAt = Math.min(oldestAt ?? row.createdAt, row.createdAt);
  }
  return {
    bills,
    amount: roundMoney(amount, moneyDecimals),
    refunds,
    refundAmount: roundMoney(refundAmount, moneyDecimals),
    oldestAt,
  };
}

export function hasNotUploaded(notUploaded: NotUploaded | null | undefined): notUploaded is NotUploaded {
  return notUploaded != null && (notUploaded.bills > 0 || notUploaded.refunds > 0);
}

/**
 * Adds the totals of the waiting bills to a successful answer: to its meta, and to the envelope for pages that see nothing else.
 */
export function withStrip(reply: RouterReply, notUploaded: NotUploaded): RouterReply {
  if (!reply.ok || !hasNotUploaded(notUploaded) || !isSuccess(reply.data)) return reply;
  return {
    ok: true,
    data: { ...reply.data, desktopNotUploaded: { ...notUploaded } },
    meta: { ...(reply.meta ?? { source: 'network' }), notUploaded: { ...notUploaded } },
  };
}
