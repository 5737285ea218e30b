// Checks a new sale, or a held bill that is completed, against the records on this computer. Refused are credit without a known
// customer or beyond the credit limit, and a second bill for an online order.

import type { BillBody } from '../../../contracts/records.ts';
import type { OkReply } from '../../../contracts/requests.ts';
import { businessError } from '../../../rules/routes/replies.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import { billPassesCreditLimit, CREDIT_LIMIT_TEXT, creditCustomerProblem } from '../customers/creditLimit.ts';
import { onlineOrderBillRefusal } from '../online/onlineOrderBill.ts';

/** The first refusal, or null when the sale is allowed. */
export function saleRefusalOf(deps: HandlerDeps, businessId: number, bill: BillBody): OkReply | null {
  const customerProblem = creditCustomerProblem(deps, bill, businessId);
  if (customerProblem !== null) return businessError(customerProblem);
  if (billPassesCreditLimit(deps, businessId, bill)) return businessError(CREDIT_LIMIT_TEXT);
  return onlineOrderBillRefusal(deps, businessId, bill);
}
