// The server's single-bill record names the customer; a stored bill holds only the customer's uuid.

import { Entity } from '../../../contracts/entities.ts';
import type { BillRecord, Fields, ShownBill } from '../../../contracts/records.ts';
import { salesOrderReplyOf } from '../../../rules/shop/billing/billBody.ts';
import { idParam, parseRecord, text } from '../../../rules/values.ts';
import { screenIdOf } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

/** A copy off the server may be older here than its customer, and know him by the server's id alone. */
export function customerUuidOf({ repo }: Pick<HandlerDeps, 'repo'>, bill: BillRecord & Fields<'customerId'>): string | null {
  const id = idParam(bill.customerId);
  return text(bill.customerUUID) ?? (id === null ? null : (repo.getByServerId(Entity.Customer, id)?.uuid ?? null));
}

/** The bill as the server would answer it; a deleted customer still names it. */
export function namedBillReplyOf(deps: Pick<HandlerDeps, 'repo' | 'idMap'>, bill: BillRecord): ShownBill {
  const uuid = text(bill.customerUUID);
  const customer = uuid === null ? undefined : deps.repo.getByUuid(Entity.Customer, uuid);
  if (!customer) return salesOrderReplyOf(bill, null, null);
  return salesOrderReplyOf(bill, parseRecord(customer.json), screenIdOf(deps, Entity.Customer, customer));
}
