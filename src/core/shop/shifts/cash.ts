// Saves cash that is put into or taken out of the drawer. It counts in the shift's figures at once, and is uploaded before the
// shift's close.

import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import type { CashRecord } from '../../../contracts/records.ts';
import { amountError, fieldError, uuidError } from '../../../rules/routes/replies.ts';
import { CASH_IN, CASH_OUT } from '../../../rules/shop/shifts/shiftFigures.ts';
import { isUuid, recordOf, text } from '../../../rules/values.ts';
import { idReplyOf, openShiftOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../routes/handlerTypes.ts';

const TYPES: readonly number[] = [CASH_IN, CASH_OUT];

export function createCashCreate(deps: HandlerDeps): Handler {
  return ({ body, session, clock }) => {
    const request: CashRecord = recordOf(body);
    const uuid = text(request.uuid);
    if (!isUuid(uuid)) return uuidError();
    if (!TYPES.includes(Number(request.type))) return fieldError('type', 'Please select cash in or cash out');
    const amount = Number(request.amount);
    if (!(amount > 0 && Number.isFinite(amount))) return amountError();
    const saved = deps.repo.getByUuid(Entity.CashTxn, uuid);
    if (saved) return idReplyOf(deps, Entity.CashTxn, saved);

    const { businessId, userId } = session;
    const namedShift = text(request.shiftUUID);
    const shiftUUID = namedShift ?? openShiftOf(deps, session)?.row.uuid ?? null;
    // The payload names the shift too, because the shift's close waits for the rows that name it.
    const payload = namedShift === null && shiftUUID !== null ? { ...request, shiftUUID } : request;
    return deps.writeTx(() => {
      deps.repo.putLocal(Entity.CashTxn, uuid, { ...payload, uuid, userId }, { businessId });
      return {
        value: idReplyOf(deps, Entity.CashTxn, { uuid, serverId: null }),
        outbox: {
          entityType: EntityType.Cash,
          entityUuid: uuid,
          op: Op.Create,
          payloadJson: JSON.stringify(payload),
          dependsOnUuids: [shiftUUID],
          userId,
          businessId,
          createdAt: clock.now(),
        },
      };
    }).value;
  };
}
