// Checks the customer who is to owe a bill or to pay it with points.

import { needsOnlineCustomerCheck, type OrderCode } from '../../online/cartOrder.ts';

/** `unconfirmed`: the customer came with an online order, and no cashier has confirmed yet that it is the right person. */
export type DebtorProblem = 'nobody' | 'unconfirmed';

export interface BillOfDebtor {
  readonly customer: object | null;
  readonly orderCode: OrderCode | null;
}

export function debtorProblem({ customer, orderCode }: BillOfDebtor): DebtorProblem | null {
  if (!customer) return 'nobody';
  return needsOnlineCustomerCheck(orderCode) ? 'unconfirmed' : null;
}
