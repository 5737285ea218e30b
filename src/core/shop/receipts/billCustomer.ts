// Adds the customer's name to a bill: the server's single-bill record has it, a stored bill has only the customer's uuid.

import { Entity } from '../../../contracts/entities.ts';
import type { BillRecord, Fields, ShownBill } from '../../../contracts/records.ts';
import { salesOrderReplyOf } from '../../../rules/shop/billing/billBody.ts';
import { idParam, parseRecord, text } from '../../../rules/values.ts';
import { screenIdOf } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

/** A pulled bill may have been stored before its customer was, and then has only the customer's server id. */
export function customerUuidOf({ repo }: Pick<HandlerDeps, 'repo'>, bill: BillRecord & Fields<'customerId'>): string | null {
  const id = idParam(bill.customerId);
  return text(bill.customerUUID) ?? (id === null ? null : (repo.getByServerId(Entity.Customer, id)?.uuid ?? null));
}

/** The bill as the server would return it, also with the name of a customer who has been deleted. */
export function namedBillReplyOf(deps: Pick<HandlerDeps, 'repo' | 'idMap'>, bill: BillRecord): ShownBill {
  const uuid = text(bill.customerUUID);
  const customer = uuid === null ? undefined : deps.repo.getByUuid(Entity.Customer, uuid);
  if (!customer) return salesOrderReplyOf(bill, null, null);
  return salesOrderReplyOf(bill, parseRecord(customer.json), screenIdOf(deps, Entity.Customer, customer));
}
