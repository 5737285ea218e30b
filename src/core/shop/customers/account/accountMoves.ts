// What this computer did to one customer's account and a list of the server may lack: all that waits for upload, and what went up since the
// server was asked. Bills, refunds and ledger entries are told apart here once, so that the account and the open bills count the same.

import { Entity } from '../../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow, OutboxStatus } from '../../../../contracts/outbox.ts';
import { parseRecord } from '../../../../rules/values.ts';
import { customerMovedBy } from '../../../db/outbox/customerMoved.ts';
import { uploadTimeOf } from '../../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../../routes/handlerTypes.ts';

type MoveDeps = Pick<HandlerDeps, 'repo' | 'outbox' | 'openOutbox' | 'clockLeadMs'>;

/** In the order in which the server gets them. `since`: epoch ms by the handlers' clock; null = whatever is still known. */
export function accountMovesOf(
  deps: MoveDeps,
  businessId: number | null,
  customerUuid: string,
  since: number | null,
): readonly OutboxRow[] {
  const open = deps.openOutbox ?? deps.outbox;
  const waiting = [
    ...open.listOpen({ businessId, entityType: EntityType.Order, dependsOn: customerUuid }),
    ...open.listOpen({ businessId, entityType: EntityType.Refund }),
    ...open.listOpen({ businessId, entityType: EntityType.Ledger }),
  ];
  const sentSince = since === null ? null : uploadTimeOf(deps, since);
  const delivered = deps.outbox
    .listBalanceMovesSince({ businessId, customerUuid, since: sentSince })
    .sort((a, b) => a.updatedAt - b.updatedAt || a.id - b.id);
  return [...delivered, ...waiting].filter(
    (row) => customerMovedBy(deps.repo, row, parseRecord(row.payloadJson)) === customerUuid && !isTakenBack(deps, row),
  );
}

/** An entry whose deletion waits behind its own upload: for the lists there was neither. */
function isTakenBack({ repo, outbox }: MoveDeps, { entityType, entityUuid }: OutboxRow): boolean {
  if (entityType !== EntityType.Ledger || !repo.getByUuid(Entity.LedgerEntry, entityUuid)?.deleted) return false;
  return outbox.rowsOfEntity(entityUuid).some(({ op, status }) => op === Op.Create && status !== OutboxStatus.Done);
}
