// Makes the bill and the upload row of a sale, and keeps the marks of bills that were sent to the server at once, past the
// outbox.

import type { KvStore } from '../../../contracts/entities.ts';
import { EntityType, type NewOutboxRow, Op } from '../../../contracts/outbox.ts';
import type { BillBody, BillRecord } from '../../../contracts/records.ts';
import type { Session } from '../../../contracts/session.ts';
import { paymentStatusOf } from '../../../rules/shop/billing/billBody.ts';
import { withDesktopChannel } from '../../../rules/shop/billing/channelType.ts';
import { numberOf, parseRecord, text } from '../../../rules/values.ts';

const SENT_STRAIGHT = 'worker.sentStraight:';

/** The key of such a mark: set before the bill is sent at once, removed when the server has it for certain. */
export const sentStraightKey = (billUuid: string) => SENT_STRAIGHT + billUuid;

/** Epoch ms at which the bill was first sent at once; null when it never was, or when the server has it for certain. */
export function firstSentAt(kv: Pick<KvStore, 'get'>, billUuid: string): number | null {
  const mark = kv.get(sentStraightKey(billUuid));
  return mark === undefined ? null : numberOf(parseRecord(mark).at);
}

/** The shift in which the bill was sent at once: the server may return the bill without it. */
export const registerSentIn = (kv: Pick<KvStore, 'get'>, billUuid: string): string | null =>
  text(parseRecord(kv.get(sentStraightKey(billUuid))).shiftUUID);

/** Copies the marks to another account, which takes over the open bills of this one. */
export function copySentStraight(from: KvStore, to: KvStore): void {
  for (const { key, value } of from.entries(SENT_STRAIGHT)) to.set(key, value);
}

export interface StoredSale {
  readonly bill: BillRecord;
  readonly upload: NewOutboxRow;
}

export function storedSaleOf(
  body: BillBody & { readonly uuid: string },
  { businessId, userId }: Pick<Session, 'businessId' | 'userId'>,
  createdAt: number,
): StoredSale {
  const payload = withDesktopChannel(body);
  return {
    bill: { ...payload, salesOrderId: null, invoiceNo: null, paymentStatus: paymentStatusOf(body), userId },
    upload: {
      entityType: EntityType.Order,
      entityUuid: body.uuid,
      op: Op.Create,
      payloadJson: JSON.stringify(payload),
      dependsOnUuids: [text(body.customerUUID), text(body.shiftUUID)],
      userId,
      businessId,
      createdAt,
    },
  };
}
