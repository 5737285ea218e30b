// A sale in this till's books: the bill, and the row of its upload.

import type { KvStore } from '../../../contracts/entities.ts';
import { EntityType, type NewOutboxRow, Op } from '../../../contracts/outbox.ts';
import type { BillBody, BillRecord } from '../../../contracts/records.ts';
import type { Session } from '../../../contracts/session.ts';
import { paymentStatusOf } from '../../../rules/shop/billing/billBody.ts';
import { withDesktopChannel } from '../../../rules/shop/billing/channelType.ts';
import { numberOf, parseRecord, text } from '../../../rules/values.ts';

const SENT_STRAIGHT = 'worker.sentStraight:';

/** Stands from before a bill is sent at once until the server has it for certain. */
export const sentStraightKey = (billUuid: string) => SENT_STRAIGHT + billUuid;

/** When the server was first asked to take the bill at once; null where nobody asked, or it has the bill for certain. */
export function firstSentAt(kv: Pick<KvStore, 'get'>, billUuid: string): number | null {
  const mark = kv.get(sentStraightKey(billUuid));
  return mark === undefined ? null : numberOf(parseRecord(mark).at);
}

/** The register in which it was sent; the server may read bills out without it. */
export const registerSentIn = (kv: Pick<KvStore, 'get'>, billUuid: string): string | null =>
  text(parseRecord(kv.get(sentStraightKey(billUuid))).shiftUUID);

/** Another account goes on with the open bills of this one. */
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
