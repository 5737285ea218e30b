// Marks the code of an online order as used, since it may be redeemed only once. The mark waits in the outbox behind the order's
// bill, so that the server always knows the bill before it closes the code.

import { EntityType, Op } from '../../../contracts/outbox.ts';
import { fieldError, success, uuidError } from '../../../rules/routes/replies.ts';
import { normalizeOrderCode } from '../../../rules/shop/online/onlineOrder.ts';
import { isUuid, recordOf, text, utcStamp } from '../../../rules/values.ts';
import { openRows } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../routes/handlerTypes.ts';

export { normalizeOrderCode } from '../../../rules/shop/online/onlineOrder.ts';

const CODE_MAX_LENGTH = 64; // no shop's code is nearly as long

export function createOnlineOrderUsed(deps: HandlerDeps): Handler {
  return ({ params, body, session, clock }) => {
    const { orderUuid, orderUUID, receiptNumber } = recordOf(body);
    const code = normalizeOrderCode(params.code);
    if (code === '' || code.length > CODE_MAX_LENGTH) return fieldError('code', 'Please enter a valid order code');
    const billUuid = text(orderUuid ?? orderUUID);
    if (!isUuid(billUuid)) return uuidError('orderUuid');

    const { userId, businessId } = session;
    const receipt = String(receiptNumber ?? '');
    const now = clock.now();
    const waiting = openRows(deps, businessId, EntityType.OnlineOrderUsed).find(({ row }) => row.entityUuid === billUuid);
    if (!waiting) {
      deps.writeTx(() => ({
        value: null,
        outbox: {
          entityType: EntityType.OnlineOrderUsed,
          entityUuid: billUuid,
          op: Op.Create,
          payloadJson: JSON.stringify({ code, orderUuid: billUuid, receiptNumber: receipt }),
          dependsOnUuids: [billUuid],
          userId,
          businessId,
          createdAt: now,
        },
      }));
    }
    return success({
      data: {
        used: true,
        alreadyMarked: waiting !== undefined,
        usedUtc: utcStamp(waiting?.row.createdAt ?? now),
        receiptNumber: receipt,
        pendingUpload: true,
      },
    });
  };
}
