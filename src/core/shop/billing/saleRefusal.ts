// What the shop's own records say against a sale, whether it is new or a held bill is completed: credit without a known customer
// or beyond the limit, and an online order that is billed already.

import type { BillBody } from '../../../contracts/records.ts';
import type { OkReply } from '../../../contracts/requests.ts';
import { businessError } from '../../../rules/routes/replies.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import { billPassesCreditLimit, CREDIT_LIMIT_TEXT, creditCustomerProblem } from '../customers/creditLimit.ts';
import { onlineOrderBillRefusal } from '../online/onlineOrderBill.ts';

/** The first reason, or null. */
export function saleRefusalOf(deps: HandlerDeps, businessId: number, bill: BillBody): OkReply | null {
  const customerProblem = creditCustomerProblem(deps, bill, businessId);
  if (customerProblem !== null) return businessError(customerProblem);
  if (billPassesCreditLimit(deps, businessId, bill)) return businessError(CREDIT_LIMIT_TEXT);
  return onlineOrderBillRefusal(deps, businessId, bill);
}
