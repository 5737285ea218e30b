// Two tables pay together: what comes off their one bill, and what is added to it. Nobody has given one table's percentage on the other's goods, nor
// asked for it there, and the guests pay what their two bills said.

import { cleanSum, minorUnitsOf, moneyInMinor, roundMoney } from '../../../../../rules/rounding.ts';
import { FIXED_AMOUNT, isPercentageCharge, type OrderTotals } from '../../../../../rules/shop/billing/billTotals.ts';
import type { OrderDiscount } from '../../../../../rules/shop/billing/linePricing.ts';
import type { CartCharge, HeldBill, ItemInputs } from '../../../../base/bills/storedBills.ts';

export type BillParts = Pick<HeldBill, 'items' | 'orderDiscount' | 'extraCharges'>;

export interface Pricing {
  readonly totalsOf: (bill: BillParts) => OrderTotals<ItemInputs, CartCharge>;
  readonly decimals: number;
}

const keyOf = ({ uuid, name }: CartCharge) => uuid ?? (name ?? '').trim().toLowerCase();

/** The least amount off with which the bill comes to no more than `due`. */
function amountOff(bill: BillParts, due: number, { totalsOf, decimals }: Pricing): OrderDiscount | null {
  const units = minorUnitsOf(decimals);
  const less = (minor: number): OrderDiscount => ({ type: 'fixed', value: minor / units });
  let low = 0;
  let high = moneyInMinor(totalsOf(bill).priced.fixedDiscountBase, decimals);
  while (low < high) {
    const middle = Math.floor((low + high) / 2);
    if (totalsOf({ ...bill, orderDiscount: less(middle) }).netPriceBeforeRoundOff > due) low = middle + 1;
    else high = middle;
  }
  return low > 0 ? less(low) : null;
}

/** `items`: those of both, as they will stand on it. An amount that both are charged, as for packing, is asked once. */
export function joinBills(one: BillParts, other: BillParts, items: BillParts['items'], pricing: Pricing): BillParts {
  const { totalsOf, decimals } = pricing;
  const isOfBoth = (charge: CartCharge) =>
    [one, other].every(({ extraCharges }) => extraCharges.some((same) => keyOf(same) === keyOf(charge)));
  const isAskedTwice = (charge: CartCharge) => isOfBoth(charge) && !isPercentageCharge(charge);
  const own = totalsOf(one);
  const others = totalsOf({ ...other, extraCharges: other.extraCharges.filter((charge) => !isAskedTwice(charge)) });

  const extraCharges = [...own.calculatedCharges, ...others.calculatedCharges.filter((charge) => !isOfBoth(charge))].map(
    ({ calculatedAmount, ...charge }): CartCharge =>
      isPercentageCharge(charge) && !isOfBoth(charge)
        ? { ...charge, type: FIXED_AMOUNT, percentage: null, amount: null, value: roundMoney(calculatedAmount, decimals) }
        : charge,
  );
  const joined = { items, extraCharges, orderDiscount: null };
  const [off, otherOff] = [one.orderDiscount, other.orderDiscount];
  if (!off && !otherOff) return joined;
  const isAlike = off?.type === 'percentage' && otherOff?.type === 'percentage' && off.value === otherOff.value;
  const due = cleanSum(own.netPriceBeforeRoundOff + others.netPriceBeforeRoundOff, decimals);
  return { ...joined, orderDiscount: isAlike ? off : amountOff(joined, due, pricing) };
}
