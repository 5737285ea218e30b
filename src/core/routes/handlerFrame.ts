// Helpers of the local handlers: the ids that screens see, a business's open outbox rows and the signed-in user's open shift.

import { Entity, type EntityRow, type RecordOf, type RowOf } from '../../contracts/entities.ts';
import { type EntityType, OPEN_STATUSES, type OutboxRow } from '../../contracts/outbox.ts';
import type { Fields, ShiftRecord, ShiftSummary } from '../../contracts/records.ts';
import type { OkReply } from '../../contracts/requests.ts';
import type { Session } from '../../contracts/session.ts';
import { clampDecimals, roundMoney } from '../../rules/rounding.ts';
import { success } from '../../rules/routes/replies.ts';
import { parse, parseRecord, text, utcMsOf } from '../../rules/values.ts';
import { noteLoss } from '../quietly.ts';
import type { HandlerDeps } from './handlerTypes.ts';

export function moneyDecimalsOf({ moneyDecimals }: Pick<HandlerDeps, 'moneyDecimals'>): number {
  try {
    return clampDecimals(moneyDecimals());
  } catch (error) {
    noteLoss(error);
    return 2;
  }
}

/** Returns a function that rounds amounts; the number of decimals is read only once. */
export function moneyFor(deps: Pick<HandlerDeps, 'moneyDecimals'>): (value: unknown) => number {
  const decimals = moneyDecimalsOf(deps);
  return (value) => roundMoney(value, decimals);
}

/**
 * Converts a time of the handlers' clock to the computer's own clock, which stamps the uploads: where that one is slow, new
 * uploads would otherwise pass for old.
 */
export function uploadTimeOf(deps: Pick<HandlerDeps, 'clockLeadMs'>, at: number): number {
  return at - deps.clockLeadMs();
}

/** The server's id once known, else the row's negative alias, which never changes. */
export function screenIdOf(deps: Pick<HandlerDeps, 'idMap'>, entity: Entity, row: Pick<EntityRow, 'uuid' | 'serverId'>): number {
  return row.serverId ?? deps.idMap.serverIdOf(entity, row.uuid) ?? deps.idMap.aliasOf(entity, row.uuid);
}

/** The reply to a write, with the id by which screens know the record from now on. */
export function idReplyOf(deps: Pick<HandlerDeps, 'idMap'>, entity: Entity, row: Pick<EntityRow, 'uuid' | 'serverId'>): OkReply {
  return success({ details: { id: screenIdOf(deps, entity, row) } });
}

type Head = Fields<'uuid' | 'serverId'>;

export function screenJsonOf<E extends Entity>(deps: Pick<HandlerDeps, 'idMap'>, entity: E, row: RowOf<E>): RecordOf[E] & Head {
  const json: RecordOf[E] & Head = parseRecord(row.json);
  return { ...json, uuid: json.uuid ?? row.uuid, serverId: screenIdOf(deps, entity, row) };
}

export interface OpenRow {
  readonly row: OutboxRow;
  readonly payload: unknown;
}

/** `openOutbox` may also return a list that was read before, with rows of every type: so the rows are filtered here again. */
export function openRows(
  { openOutbox }: Pick<HandlerDeps, 'openOutbox'>,
  businessId: number | null,
  entityType?: EntityType,
): OpenRow[] {
  return openOutbox
    .listOpen({ businessId, entityType })
    .filter((row) => OPEN_STATUSES.includes(row.status) && (entityType === undefined || row.entityType === entityType))
    .map((row) => ({ row, payload: parse(row.payloadJson) }));
}

export interface StoredShift {
  readonly row: RowOf<typeof Entity.Shift>;
  readonly json: ShiftSummary;
}

export function isShiftClosed(shift: ShiftRecord): boolean {
  return text(shift.closedDate) !== null || shift.isClosed === true || shift.cashOnEnd != null;
}

/** Closed by another device: nobody here has counted the drawer. */
export function isClosedElsewhere(shift: ShiftRecord): boolean {
  return shift.isClosed === true && text(shift.closedDate) === null;
}

/** Epoch ms; 0 when unknown. */
export function openedMsOf(shift: ShiftSummary): number {
  return utcMsOf(shift.openedDate) || utcMsOf(shift.shiftOpenedAtUtc);
}

type ShiftOwner = Pick<Session, 'businessId' | 'userId'>;

function newestOwnFirst(rows: readonly RowOf<typeof Entity.Shift>[], { userId }: ShiftOwner): StoredShift[] {
  return rows
    .map((row) => ({ row, json: parseRecord(row.json) }))
    .filter(({ json }) => json.userId == null || Number(json.userId) === userId)
    .map((shift) => ({ shift, openedMs: openedMsOf(shift.json) }))
    .sort((a, b) => b.openedMs - a.openedMs)
    .map(({ shift }) => shift);
}

/** The shifts that the signed-in user opened here or took over, newest first. */
export function ownShiftsOf({ repo }: Pick<HandlerDeps, 'repo'>, session: ShiftOwner): StoredShift[] {
  return newestOwnFirst(repo.list(Entity.Shift, { businessId: session.businessId }), session);
}

/** The open shift of the signed-in user; where older data holds more than one, the one opened last. */
export function openShiftOf({ shifts }: Pick<HandlerDeps, 'shifts'>, session: ShiftOwner): StoredShift | null {
  return newestOwnFirst(shifts.unclosed(session.businessId), session).find(({ json }) => !isShiftClosed(json)) ?? null;
}
