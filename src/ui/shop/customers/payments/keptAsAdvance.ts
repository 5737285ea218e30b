import { minorUnitsOf, moneyInMinor } from '../../../../rules/rounding.ts';
import {
  type BillsLoadState,
  buildSettlements,
  excessAmount,
  type PendingBill,
} from '../../../../rules/shop/customers/settlements.ts';

/** What is more than the customer owes, and what was put on bills for which one entry has no room. */
export function keptAsAdvance(
  state: BillsLoadState,
  bills: readonly PendingBill[],
  amount: unknown,
  owed: number,
  decimals: number,
): number {
  const sum = (parts: readonly { readonly amount: number }[]) =>
    parts.reduce((total, part) => total + moneyInMinor(part.amount, decimals), 0);
  const withoutRoom = sum(bills.filter(({ checked }) => checked)) - sum(buildSettlements(bills, decimals) ?? []);
  return (moneyInMinor(excessAmount(state, amount, owed, decimals), decimals) + withoutRoom) / minorUnitsOf(decimals);
}
