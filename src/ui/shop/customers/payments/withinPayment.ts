// Bills that somebody ticked by hand can come to more than the customer gave, and the server refuses such an entry when it is long saved here.
// So the ticked bills share the payment: the one that was touched last is what the cashier means, and among the others the oldest go first.

import { minorUnitsOf, moneyInMinor } from '../../../../rules/rounding.ts';
import type { PendingBill } from '../../../../rules/shop/customers/settlements.ts';

/** `bills` oldest first. Without an amount they stay as they are: it is typed later. */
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
