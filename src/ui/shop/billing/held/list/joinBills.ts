// The discount and the charges of the bill that two tables pay together. A percentage of one table never applies to the other's goods, and the guests
// pay the sum of their two bills.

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

/** The smallest fixed discount with which the bill costs no more than `due`. */
function amountOff(bill: BillParts, due: number, { totalsOf, decimals }: Pricing): OrderDiscount | null {
  const units = minorUnitsOf(decimals);
  const less = (minor: number): OrderDiscount => ({ type: 'fixed', value: minor / units });
  let low = 0;
  const whole = moneyInMinor(totalsOf(bill).priced.fixedDiscountBase, decimals);
  let high = whole;
  while (low < high) {
    const middle = Math.floor((low + high) / 2);
    if (totalsOf({ ...bill, orderDiscount: less(middle) }).netPriceBeforeRoundOff > due) low = middle + 1;
    else high = middle;
  }
  if (low === 0) return null;
  return low < whole ? less(low) : { type: 'percentage', value: 100 }; // a fixed discount that leaves nothing to pay would be dropped
}

const rateOf = ({ percentage, value }: CartCharge) => percentage ?? value ?? 0;

/**
 * True for a fixed charge such as packing, which the guests pay once. An amount that was worked out from one table's percentage keeps that rate, and
 * is added to the other table's.
 */
const isAskedOnce = (charge: CartCharge) => !isPercentageCharge(charge) && !charge.percentage;

/** `items`: the lines of both bills, as they will be on the joined one. A fixed charge that both bills have, such as packing, is asked once. */
export function joinBills(one: BillParts, other: BillParts, items: BillParts['items'], pricing: Pricing): BillParts {
  const { totalsOf, decimals } = pricing;
  const twinIn = <Charge extends CartCharge>(charges: readonly Charge[], charge: CartCharge) =>
    charges.find((same) => keyOf(same) === keyOf(charge));
  const isAskedTwice = (charge: CartCharge) => {
    const twin = twinIn(one.extraCharges, charge);
    return twin !== undefined && isAskedOnce(charge) && isAskedOnce(twin);
  };
  const own = totalsOf(one);
  const others = totalsOf({ ...other, extraCharges: other.extraCharges.filter((charge) => !isAskedTwice(charge)) });

  const extraCharges = [
    ...own.calculatedCharges.map((charge) => [charge, twinIn(others.calculatedCharges, charge)] as const),
    ...others.calculatedCharges
      .filter((charge) => !twinIn(one.extraCharges, charge))
      .map((charge) => [charge, undefined] as const),
  ].map(([{ calculatedAmount, ...charge }, twin]): CartCharge => {
    const isOfAll = twin && isPercentageCharge(charge) && isPercentageCharge(twin) && rateOf(charge) === rateOf(twin);
    if (isOfAll || (!twin && !isPercentageCharge(charge))) return charge;
    const value = roundMoney(calculatedAmount + (twin?.calculatedAmount ?? 0), decimals);
    return { ...charge, type: FIXED_AMOUNT, percentage: rateOf(charge), amount: null, value };
  });
  const joined = { items, extraCharges, orderDiscount: null };
  const [off, otherOff] = [one.orderDiscount, other.orderDiscount];
  if (!off && !otherOff) return joined;
  const isAlike = off?.type === 'percentage' && otherOff?.type === 'percentage' && off.value === otherOff.value;
  const due = cleanSum(own.netPriceBeforeRoundOff + others.netPriceBeforeRoundOff, decimals);
  return { ...joined, orderDiscount: isAlike ? off : amountOff(joined, due, pricing) };
}
