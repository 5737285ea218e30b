// An edit or a deletion may meet the record's own upload rows, still waiting. The row being sent has read the record
// already, so a change in that second would be lost on the server; any other row can still take the newer words with it.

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

/** A row that the server refused is sent again. Throws, and so undoes the whole write, when the row waits no longer. */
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
