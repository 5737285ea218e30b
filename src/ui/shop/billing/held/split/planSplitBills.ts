// Works out the bills of all guests from one bill and the cashier's moves. A percentage discount holds for each bill, a fixed one is shared in
// proportion to what was ordered. Fixed charges stay on the first bill, because they are asked only once.

import { roundMoney, roundQuantity } from '../../../../../rules/rounding.ts';
import { isPercentageCharge, orderTotals } from '../../../../../rules/shop/billing/billTotals.ts';
import { type OrderDiscount, priceAfterDiscount, sumOf } from '../../../../../rules/shop/billing/linePricing.ts';
import type { ItemInputs } from '../../../../base/bills/storedBills.ts';
import { type LinesAndExtras, standingDiscount } from '../../cart/cartBill.ts';
import type { CartItem } from '../../cart/cartItem.ts';
import { quantityOnSplitBill, type SplitMoves } from './splitBill.ts';

/** Works a line out with another quantity. */
export type Recalculate = (line: ItemInputs) => CartItem;

export interface NewBill extends LinesAndExtras {
  /** From 1; the cashier sees a number that is one higher. */
  readonly bill: number;
}

export interface SplitPlan {
  readonly kept: LinesAndExtras;
  readonly newBills: readonly NewBill[];
}

/**
 * The discount of each bill. The first is for the bill that stays, and takes what rounding leaves over. A share that leaves nothing to pay is
 * dropped, as the cart would do.
 */
export function splitOrderDiscount(
  discount: OrderDiscount | null,
  bills: readonly (readonly CartItem[])[],
  decimals: number,
): readonly (OrderDiscount | null)[] {
  if (discount === null || discount.type === 'percentage') return bills.map(() => discount);
  const { value } = discount;
  const priced = bills.map((lines) => priceAfterDiscount(lines, null, decimals));
  const total = sumOf(priced.map(({ netTaxable }) => netTaxable));
  const shares = priced.slice(1).map(({ netTaxable }) => (total > 0 ? roundMoney((value * netTaxable) / total, decimals) : 0));
  const rest = roundMoney(value - sumOf(shares), decimals);
  return [rest, ...shares].map((share, at) =>
    standingDiscount({ ...discount, value: share }, priced[at]?.fixedDiscountBase ?? 0, decimals),
  );
}

export function planSplitBills(
  { items, orderDiscount, extraCharges }: LinesAndExtras,
  moves: SplitMoves,
  recalc: Recalculate,
  decimals: number,
): SplitPlan {
  const linesOf = (bill: number) =>
    items
      .map((item) => ({ item, quantity: roundQuantity(quantityOnSplitBill(item, moves, bill)) }))
      .filter(({ quantity }) => quantity > 0)
      .map(({ item, quantity }) => recalc({ ...item, quantity }));
  const used = [...new Set([...moves.values()].flatMap((shares) => [...shares.keys()]))].sort((one, other) => one - other);
  const filled = used.map((bill) => ({ bill, items: linesOf(bill) })).filter((part) => part.items.length > 0);
  const kept = linesOf(0);
  const [ownDiscount = null, ...discounts] = splitOrderDiscount(
    orderDiscount,
    [kept, ...filled.map((part) => part.items)],
    decimals,
  );
  const shared = extraCharges.filter(isPercentageCharge);
  return {
    kept: { items: kept, orderDiscount: ownDiscount, extraCharges },
    newBills: filled.map((part, at) => ({ ...part, orderDiscount: discounts[at] ?? null, extraCharges: shared })),
  };
}

/** What is to pay for lines that are not in the cart. */
export const heldBillTotal = (
  { items, orderDiscount, extraCharges }: LinesAndExtras,
  roundOff: unknown,
  decimals: number,
): number => orderTotals(items, orderDiscount, extraCharges, roundOff, decimals).netPrice;
