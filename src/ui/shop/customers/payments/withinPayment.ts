// Divides a payment among the bills that the user has ticked. Together they may come to more than the customer gave, and the server would
// refuse such an entry long after it was saved here. The bill that was changed last gets its money first, and after it the oldest ones.

import { minorUnitsOf, moneyInMinor } from '../../../../rules/rounding.ts';
import type { PendingBill } from '../../../../rules/shop/customers/settlements.ts';

/** `bills`: oldest first. They stay as they are while no amount is typed. */
export function withinPayment(
  bills: readonly PendingBill[],
  amount: unknown,
  decimals: number,
  meant: string | null = null,
): readonly PendingBill[] {
  let left = moneyInMinor(amount, decimals);
  if (!(left > 0)) return bills;
  const given = new Map<PendingBill, number>();
  for (const bill of bills.toSorted((a, b) => Number(b.orderUUId === meant) - Number(a.orderUUId === meant))) {
    const part = Math.min(left, bill.checked ? moneyInMinor(bill.amount, decimals) : 0);
    left -= part;
    given.set(bill, part);
  }
  return bills.map((bill) => {
    const part = given.get(bill) ?? 0;
    return { ...bill, amount: part / minorUnitsOf(decimals), checked: part > 0 };
  });
}
