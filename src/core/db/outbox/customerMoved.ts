// Whose balance the server moves when it takes an upload. A refund's payload names only what is taken back, and the deletion of a
// ledger entry only its id; who it concerns stands in the stored record.

import { Entity, type EntityRepo } from '../../../contracts/entities.ts';
import { EntityType, Op, type OutboxRow } from '../../../contracts/outbox.ts';
import type { BillBody } from '../../../contracts/records.ts';
import { creditAmountOf } from '../../../rules/shop/billing/billBody.ts';
import { type JsonRecord, parseRecord, text } from '../../../rules/values.ts';
import { ledgerCustomerUuidOf } from '../records/ledgerCustomer.ts';

export function customerMovedBy(
  repo: Pick<EntityRepo, 'getByUuid' | 'getByAnyId'>,
  { entityType, entityUuid, op }: Pick<OutboxRow, 'entityType' | 'entityUuid' | 'op'>,
  payload: JsonRecord,
): string | null {
  const ofCredit = (bill: BillBody) => (creditAmountOf(bill) === 0 ? null : text(bill.customerUUID));
  if (entityType === EntityType.Ledger && op === Op.Create) return ledgerCustomerUuidOf({ repo }, payload);
  if (entityType === EntityType.Ledger && op === Op.Delete) {
    return ledgerCustomerUuidOf({ repo }, parseRecord(repo.getByUuid(Entity.LedgerEntry, entityUuid)?.json));
  }
  if (op !== Op.Create) return null;
  if (entityType === EntityType.Order) return ofCredit(payload);
  if (entityType === EntityType.Refund) return ofCredit(parseRecord(repo.getByUuid(Entity.SalesOrder, entityUuid)?.json));
  return null;
}
