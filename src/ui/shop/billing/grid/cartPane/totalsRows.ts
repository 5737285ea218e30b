// The rows that lead from the prices of the lines to the total. Rows without an amount are left out, but not the tax: customers look for it, even
// when it is 0.

import type { CartTotals } from '../../../../../rules/shop/billing/cartTotals.ts';
import type { OrderDiscount } from '../../../../../rules/shop/billing/linePricing.ts';
import type { ShopMoney } from '../../../../base/money.ts';
import type { Translate } from '../../../../locales/translate.ts';

export type ShownTotals = Pick<
  CartTotals<unknown, unknown>,
  | 'grossPrice'
  | 'discountProduct'
  | 'discountExtra'
  | 'totalOtherCharges'
  | 'totalTaxIncluded'
  | 'totalTax'
  | 'inclTaxAdjustment'
  | 'roundOff'
  | 'netPrice'
  | 'itemCount'
  | 'totalQuantity'
>;

export interface TotalsRow {
  readonly label: string;
  readonly amount: string;
  readonly less?: boolean;
  readonly faint?: boolean;
}

const LEAST_ADJUSTMENT = 0.005;

export function totalsRows(
  totals: ShownTotals,
  orderDiscount: OrderDiscount | null,
  extraCharges: readonly unknown[],
  { t, money }: { readonly t: Translate; readonly money: ShopMoney },
): readonly TotalsRow[] {
  const { discountProduct, discountExtra, totalOtherCharges, totalTaxIncluded, inclTaxAdjustment, roundOff } = totals;
  const { formatMoney, hasAmount, signedAmount } = money;
  const value = orderDiscount?.value ?? 0;
  const rows: readonly (TotalsRow | false)[] = [
    { label: t('billing.subtotal'), amount: formatMoney(totals.grossPrice) },
    discountProduct > 0 && { label: t('billing.itemDiscount'), amount: `-${formatMoney(discountProduct)}`, less: true },
    value > 0 && {
      label: orderDiscount?.type === 'percentage' ? t('billing.discountPct', { value }) : t('billing.discount'),
      amount: `-${formatMoney(discountExtra)}`,
      less: true,
    },
    extraCharges.length > 0 &&
      totalOtherCharges > 0 && { label: t('billing.extraCharges'), amount: `+${formatMoney(totalOtherCharges)}` },
    totalTaxIncluded > 0 && { label: t('billing.taxIncluded'), amount: formatMoney(totalTaxIncluded), faint: true },
    { label: t('billing.tax'), amount: formatMoney(totals.totalTax) },
    Math.abs(inclTaxAdjustment) >= LEAST_ADJUSTMENT && {
      label: t('billing.inclTaxAdjust'),
      amount: `${inclTaxAdjustment < 0 ? '-' : '+'}${formatMoney(Math.abs(inclTaxAdjustment))}`,
    },
    hasAmount(roundOff) && { label: t('billing.roundOff'), amount: signedAmount(roundOff) },
  ];
  return rows.filter((row) => row !== false);
}
