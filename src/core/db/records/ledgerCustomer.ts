// Whose ledger an entry stands in. Entries name their customer by uuid or by the server's id, in more than one spelling.

import { Entity, type EntityRepo } from '../../../contracts/entities.ts';
import { idParam, type JsonRecord, text } from '../../../rules/values.ts';

export function ledgerCustomerUuidOf(deps: { readonly repo: Pick<EntityRepo, 'getByAnyId'> }, entry: JsonRecord): string | null {
  const named = text(entry.customerUUId ?? entry.customerUUID ?? entry.customerUuid);
  if (named !== null) return named;
  const id = idParam(entry.customerId);
  return id === null ? null : (deps.repo.getByAnyId(Entity.Customer, id)?.uuid ?? null);
}
