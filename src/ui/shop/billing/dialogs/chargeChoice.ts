// Which of the shop's charges are on a bill: packing, delivery, service. A charge on the bill keeps its own kind and value, even when the shop's list
// says something else. After two tables were merged, a percentage may be on their bill as a fixed 24, which must not become 24 %.

import { isPercentageCharge } from '../../../../rules/shop/billing/billTotals.ts';
import { sumOf } from '../../../../rules/shop/billing/linePricing.ts';
import type { Charge } from '../../../../rules/shop/products/optionRecords.ts';
import type { CartCharge } from '../../../base/bills/storedBills.ts';
import { cartChargeOf } from '../cart/cartBill.ts';

export interface ChargeRow {
  readonly key: string;
  readonly charge: CartCharge;
  readonly isPercentage: boolean;
  readonly value: number;
  readonly isTicked: boolean;
  /** It was on the bill when the dialog opened. */
  readonly wasApplied: boolean;
}

export type ChargeProblem =
  | { readonly key: 'billing.chargeNegative' | 'billing.chargeExceedSubtotal' }
  | { readonly key: 'billing.chargePctMax'; readonly name: string };

const keyOf = ({ uuid, serverId }: CartCharge) => String(uuid ?? serverId ?? '');

export function chargeRowsOf(available: readonly Charge[], applied: readonly CartCharge[]): readonly ChargeRow[] {
  return available.map((offered) => {
    const key = keyOf(cartChargeOf(offered));
    const onBill = applied.find((one) => keyOf(one) === key);
    const value = onBill?.value ?? offered.value;
    const isTicked = onBill !== undefined;
    const charge = { ...cartChargeOf(offered), ...onBill, name: offered.name, value };
    return {
      key,
      charge,
      isPercentage: isPercentageCharge(charge),
      value,
      isTicked,
      wasApplied: isTicked,
    };
  });
}

/** A percentage is taken before discounts here; the bill takes it after them. */
export function chargeAmount({ isTicked, isPercentage, value }: ChargeRow, subtotal: number): number {
  if (!isTicked) return 0;
  return isPercentage ? (subtotal * value) / 100 : value;
}

export const chargesTotal = (rows: readonly ChargeRow[], subtotal: number): number =>
  sumOf(rows.map((row) => chargeAmount(row, subtotal)));

/** Null when this cashier may not take it off. */
export function toggledCharge(rows: readonly ChargeRow[], key: string, canRemove: boolean): readonly ChargeRow[] | null {
  const isKept = rows.some((row) => row.key === key && row.isTicked && row.wasApplied);
  if (isKept && !canRemove) return null;
  return rows.map((row) => (row.key === key ? { ...row, isTicked: !row.isTicked } : row));
}

export function chargeProblemOf(rows: readonly ChargeRow[], subtotal: number): ChargeProblem | null {
  const ticked = rows.filter(({ isTicked }) => isTicked);
  if (ticked.some(({ value }) => value < 0)) return { key: 'billing.chargeNegative' };
  const tooMuch = ticked.find(({ isPercentage, value }) => isPercentage && value > 100);
  if (tooMuch) return { key: 'billing.chargePctMax', name: tooMuch.charge.name ?? '' };
  return chargesTotal(rows, subtotal) > subtotal ? { key: 'billing.chargeExceedSubtotal' } : null;
}

export const tickedCharges = (rows: readonly ChargeRow[]): readonly CartCharge[] =>
  rows.flatMap(({ isTicked, charge }) => (isTicked ? charge : []));
