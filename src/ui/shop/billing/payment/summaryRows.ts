// The sums of the bill as the payment screen lists them. Those that say nothing are left out.

import type { CartTotals } from '../../../../rules/shop/billing/cartTotals.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

export interface SummaryRow {
  readonly key: TextKey;
  readonly amount: number;
  readonly sign?: '−' | '+' | 'own';
  /** It is taken off. */
  readonly isLess?: boolean;
}

type Totals = CartTotals<unknown, unknown>;

const SMALLEST_ADJUSTMENT = 0.005;

export function summaryRowsOf(totals: Totals, hasRoundOff: boolean): readonly SummaryRow[] {
  const { grossPrice, discountProduct, discountExtra, totalOtherCharges, totalTaxIncluded, totalTax } = totals;
  const { inclTaxAdjustment, roundOff } = totals;
  const rows: readonly (readonly [shows: boolean, row: SummaryRow])[] = [
    [true, { key: 'payment.subtotal', amount: grossPrice }],
    [discountProduct > 0, { key: 'billing.itemDiscount', amount: discountProduct, sign: '−', isLess: true }],
    [discountExtra > 0, { key: 'billing.billDiscount', amount: discountExtra, sign: '−', isLess: true }],
    [totalOtherCharges > 0, { key: 'billing.extraCharges', amount: totalOtherCharges, sign: '+' }],
    [totalTaxIncluded > 0, { key: 'billing.taxIncluded', amount: totalTaxIncluded }],
    [totalTax > 0, { key: 'payment.tax', amount: totalTax }],
    [
      Math.abs(inclTaxAdjustment) >= SMALLEST_ADJUSTMENT,
      { key: 'billing.inclTaxAdjust', amount: inclTaxAdjustment, sign: 'own' },
    ],
    [hasRoundOff, { key: 'billing.roundOff', amount: roundOff, sign: 'own' }],
  ];
  return rows.flatMap(([shows, row]) => (shows ? [row] : []));
}
