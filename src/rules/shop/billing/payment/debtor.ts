// Who is to owe a bill, or to pay it with his points.

import { needsOnlineCustomerCheck, type OrderCode } from '../../online/cartOrder.ts';

/** `unconfirmed`: he came with an online order, and nobody has looked yet whether it is he. */
export type DebtorProblem = 'nobody' | 'unconfirmed';

export interface BillOfDebtor {
  readonly customer: object | null;
  readonly orderCode: OrderCode | null;
}

export function debtorProblem({ customer, orderCode }: BillOfDebtor): DebtorProblem | null {
  if (!customer) return 'nobody';
  return needsOnlineCustomerCheck(orderCode) ? 'unconfirmed' : null;
}
