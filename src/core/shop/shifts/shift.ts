// Opens and closes a shift. Both are decided on this computer, online or not. The outbox uploads a shift's close after all bills
// and cash movements of the shift, and the next opening after that close.

import { Entity } from '../../../contracts/entities.ts';
import { after, EntityType, Op, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import type { ShiftRecord } from '../../../contracts/records.ts';
import { businessError, uuidError } from '../../../rules/routes/replies.ts';
import { shiftUuidOf } from '../../../rules/shop/shifts/shiftFigures.ts';
import { isRecord, isUuid, numberOf, parseRecord, recordOf, text } from '../../../rules/values.ts';
import { isDiscarded } from '../../db/outbox/discards.ts';
import { idReplyOf, isClosedElsewhere, isShiftClosed, openRows, ownShiftsOf } from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../routes/handlerTypes.ts';
import { forgetServerShiftFigures } from './serverShift.ts';

export const SHIFT_TEXT = Object.freeze({
  /** By exactly this text, the screens recognise that no shift is open. */
  NOT_FOUND: 'Shift does not exist',
  ALREADY_OPEN: 'This user already has a shift open (on another device or the web). Please close that shift first.',
  CLOSE_NOT_FOUND: 'Unable to find shift details',
});

type RowDeps = Pick<HandlerDeps, 'repo' | 'openOutbox'>;

const TABLE_OF_SHIFT_ROW = new Map<EntityType, typeof Entity.SalesOrder | typeof Entity.CashTxn>([
  [EntityType.Order, Entity.SalesOrder],
  [EntityType.Refund, Entity.SalesOrder],
  [EntityType.Cash, Entity.CashTxn],
]);

export type RowTest = (row: Pick<OutboxRow, 'status'>) => boolean;

/** The unsent bills, refunds and cash rows of a shift, by uuid, in upload order. */
export function unsentRowsOfShift(deps: RowDeps, businessId: number, shiftUuid: string, waits: RowTest = () => true): string[] {
  const uuids = new Set<string>();
  for (const { row, payload } of openRows(deps, businessId)) {
    const table = TABLE_OF_SHIFT_ROW.get(row.entityType);
    if (table === undefined || !waits(row)) continue;
    const body = recordOf(payload);
    const sent = isRecord(body.request) ? body.request : body;
    // The payload of an edited held bill may lack the shift.
    const named = shiftUuidOf(sent) ?? shiftUuidOf(parseRecord(deps.repo.getByUuid(table, row.entityUuid)?.json));
    if (named === shiftUuid) uuids.add(row.entityUuid);
  }
  return [...uuids];
}

export function createShiftCreate(deps: HandlerDeps): Handler {
  return ({ body, session, clock }) => {
    const request: ShiftRecord = recordOf(body);
    const uuid = text(request.uuid);
    if (!isUuid(uuid)) return uuidError();
    const saved = deps.repo.getByUuid(Entity.Shift, uuid);
    if (saved) return idReplyOf(deps, Entity.Shift, saved);
    const ownShifts = ownShiftsOf(deps, session);
    if (ownShifts.some(({ json }) => !isShiftClosed(json))) return businessError(SHIFT_TEXT.ALREADY_OPEN);

    const { businessId, userId } = session;
    const previous = ownShifts[0]?.row.uuid;
    const isWaiting =
      previous !== undefined && deps.outbox.rowsOfEntity(previous).some(({ status }) => status !== OutboxStatus.Done);
    const lastNumber = Math.max(0, ...ownShifts.map(({ json }) => numberOf(json.shiftNumber ?? json.sequenceNo)));
    const now = clock.now();
    const shift: ShiftRecord = {
      ...request,
      uuid,
      cashOnStart: numberOf(request.cashOnStart),
      openedDate: request.openedDate ?? new Date(now).toISOString(),
      closedDate: null,
      cashOnEnd: null, // without these two lines, a request that has the fields would open a closed shift
      isClosed: false,
      userId,
      shiftNumber: lastNumber + 1, // shown until the server assigns its own
    };
    return deps.writeTx(() => {
      deps.repo.putLocal(Entity.Shift, uuid, shift, { businessId });
      return {
        value: idReplyOf(deps, Entity.Shift, { uuid, serverId: null }),
        outbox: {
          entityType: EntityType.Shift,
          entityUuid: uuid,
          op: Op.Create,
          payloadJson: JSON.stringify(request),
          dependsOnUuids: previous !== undefined && isWaiting ? [after(previous)] : [],
          userId,
          businessId,
          createdAt: now,
        },
      };
    }).value;
  };
}

/** Closes any shift of the business, whoever opened it. */
export function createShiftClose(deps: HandlerDeps): Handler {
  return ({ body, session, clock }) => {
    const request: ShiftRecord = recordOf(body);
    const uuid = text(request.uuid);
    const row = isUuid(uuid) ? deps.repo.getByUuid(Entity.Shift, uuid) : undefined;
    const businessId = row?.businessId ?? session.businessId;
    if (!row || row.deleted || businessId !== session.businessId) return businessError(SHIFT_TEXT.CLOSE_NOT_FOUND);
    const shift = parseRecord(row.json);
    // The shift was closed on another device: the cash counted here is not recorded, and the cashier has to know.
    if (isClosedElsewhere(shift)) return businessError(SHIFT_TEXT.NOT_FOUND);
    if (isShiftClosed(shift)) return idReplyOf(deps, Entity.Shift, row);

    const now = clock.now();
    const stamp = new Date(now).toISOString();
    const closed: ShiftRecord = {
      ...shift,
      cashOnEnd: numberOf(request.cashOnEnd),
      closedDate: request.closedDate ?? stamp,
      updatedDate: request.updatedDate ?? stamp,
      reason: request.reason ?? null,
    };
    // The opening was refused and discarded: the server would refuse the close too, and the next opening would wait for it.
    const isUnknownThere = isDiscarded(deps, row);
    const dependsOnUuids = [row.uuid, ...unsentRowsOfShift(deps, businessId, row.uuid)];
    forgetServerShiftFigures(deps, businessId, row.uuid);
    deps.writeTx(() => {
      deps.repo.putLocal(Entity.Shift, row.uuid, closed, { businessId });
      if (isUnknownThere) return { value: null, enqueue: false };
      return {
        value: null,
        outbox: {
          entityType: EntityType.Shift,
          entityUuid: row.uuid,
          op: Op.Close,
          payloadJson: JSON.stringify(request),
          dependsOnUuids,
          userId: session.userId,
          businessId,
          createdAt: now,
        },
      };
    });
    return idReplyOf(deps, Entity.Shift, row);
  };
}
