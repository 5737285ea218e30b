// Checks whether a customer may buy on credit. The payment screen checks before it takes the bill; the check is repeated when the
// bill is saved, with all debts of the customer that this computer knows.

import type { CustomerRecord } from '../../../contracts/records.ts';
import { cleanSum } from '../../rounding.ts';
import { numberOf } from '../../values.ts';

/** `totalBalance` is negative when the customer owes. Owing exactly the limit passes. */
export function isOverCreditLimit(
  customer: Pick<CustomerRecord, 'enableCreditLimit' | 'creditLimit' | 'totalBalance'> | null,
  requested: number,
  decimals: unknown,
): boolean {
  if (customer === null || !(requested > 0) || customer.enableCreditLimit !== true) return false;
  const owes = cleanSum(-numberOf(customer.totalBalance), decimals);
  return cleanSum(owes + requested, decimals) > numberOf(customer.creditLimit);
}
