// For edits and deletions of a record whose own upload rows still wait. A row that is being sent has read the record already, so
// a change now would be lost on the server; any other row can still be given the new values.

import { type EntityType, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { type OpenRow, openRows } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export function openRowsOfEntity(
  deps: Pick<HandlerDeps, 'openOutbox'>,
  businessId: number | null,
  entityType: EntityType,
  uuid: string,
): OpenRow[] {
  return openRows(deps, businessId, entityType).filter(({ row }) => row.entityUuid === uuid);
}

/**
 * Gives a waiting row a new payload; a refused row is sent again with it. Throws when the row no longer waits, which undoes the
 * whole transaction.
 */
export function replacePayload(
  { outbox }: Pick<HandlerDeps, 'outbox'>,
  { id, status }: Pick<OutboxRow, 'id' | 'status'>,
  payload: JsonRecord,
  now: number,
): void {
  const payloadJson = JSON.stringify(payload);
  const isReplaced =
    status === OutboxStatus.Conflict
      ? outbox.supersedeRefused(id, payloadJson, now)
      : outbox.updatePayloadIfWaiting(id, payloadJson, undefined, now);
  if (!isReplaced) throw new Error(`outbox row ${id} waits no longer`);
}
