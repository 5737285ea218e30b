// A customer is deleted on the server at once, while bills that name the customer may still wait here: the server would
// then refuse them for ever. So nothing is deleted before everything of that customer is uploaded.

import { Entity } from '../../../contracts/entities.ts';
import { decodeDeps, EntityType, Op } from '../../../contracts/outbox.ts';
import type { BillBody } from '../../../contracts/records.ts';
import { isRecord, parseRecord, recordOf } from '../../../rules/values.ts';
import { ledgerCustomerUuidOf } from '../../db/records/ledgerCustomer.ts';
import { type OpenRow, openRows } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

export const CustomerDeleteText = Object.freeze({
  NOT_UPLOADED: 'This customer is not on the server yet. Wait for sync and try again.',
  PENDING_UPLOADS: 'Bills or ledger entries of this customer are still waiting to upload. Wait for sync and try again.',
});

export type CustomerDeleteBlock = 'notUploaded' | 'pendingUploads';

type BlockDeps = Pick<HandlerDeps, 'repo' | 'openOutbox'>;

/** All customer uuids in the row's payload and in its stored record, in any letter case. */
function customersNamedBy(deps: BlockDeps, { row, payload }: OpenRow): unknown[] {
  const body = recordOf(payload);
  switch (row.entityType) {
    case EntityType.Customer:
      return [row.entityUuid];
    case EntityType.Order:
    case EntityType.Refund: {
      const request: BillBody = row.entityType === EntityType.Refund && isRecord(body.request) ? body.request : body;
      const bill = parseRecord(deps.repo.getByUuid(Entity.SalesOrder, row.entityUuid)?.json);
      return [request.customerUUID, bill.customerUUID];
    }
    case EntityType.Ledger: {
      const stored = row.op === Op.Create ? undefined : deps.repo.getByUuid(Entity.LedgerEntry, row.entityUuid);
      return [ledgerCustomerUuidOf(deps, stored ? parseRecord(stored.json) : body)];
    }
    default:
      return [];
  }
}

export function customerDeleteBlock(deps: BlockDeps, businessId: number, customerUuid: string): CustomerDeleteBlock | null {
  const wanted = customerUuid.toLowerCase();
  const isWanted = (uuid: unknown) => typeof uuid === 'string' && uuid.toLowerCase() === wanted;
  const waitsFor = ({ row }: OpenRow) => {
    const { plain, after } = decodeDeps(row.dependsOnUuids);
    return row.entityType !== EntityType.Customer && [...plain, ...after].some(isWanted);
  };

  const rows = openRows(deps, businessId);
  const isCreate = ({ row }: OpenRow) => row.entityType === EntityType.Customer && row.op === Op.Create;
  if (rows.some((open) => isCreate(open) && isWanted(open.row.entityUuid))) return 'notUploaded';
  return rows.some((open) => waitsFor(open) || customersNamedBy(deps, open).some(isWanted)) ? 'pendingUploads' : null;
}
