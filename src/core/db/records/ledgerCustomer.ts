// Whose ledger an entry stands in. Entries name their customer by uuid or by the server's id, in more than one spelling.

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
