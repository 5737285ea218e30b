// Finds the customer of a ledger entry. Entries name the customer by uuid or by server id, and the field names vary.

import { Entity, type EntityRepo } from '../../../contracts/entities.ts';
import type { Fields, LedgerRecord } from '../../../contracts/records.ts';
import { idParam, text } from '../../../rules/values.ts';

export function ledgerCustomerUuidOf(
  deps: { readonly repo: Pick<EntityRepo, 'getByAnyId'> },
  entry: LedgerRecord & Fields<'customerUUID' | 'customerUuid'>,
): string | null {
  const named = text(entry.customerUUId ?? entry.customerUUID ?? entry.customerUuid);
  if (named !== null) return named;
  const id = idParam(entry.customerId);
  return id === null ? null : (deps.repo.getByAnyId(Entity.Customer, id)?.uuid ?? null);
}
