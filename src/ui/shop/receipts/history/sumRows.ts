// What stands above the total of a stored bill. Whoever adds it up, without the taxes that are in the prices, comes to that total.

import type { BillRecord } from '../../../../contracts/records.ts';
import { storedOrderMoneySummary } from '../../../../rules/shop/billing/storedSummary.ts';
import { numberOf } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

export interface SumRow {
  readonly key: TextKey;
  readonly amount: number;
  /** Shown with its sign, and only when there is any. */
  readonly isCorrection?: boolean;
  readonly isInPrices?: boolean;
}

export function sumRowsOf(bill: BillRecord, decimals: number): readonly SumRow[] {
  const summary = storedOrderMoneySummary(bill, decimals);
  return [
    { key: 'orders.subtotal', amount: numberOf(bill.grossPrice) },
    { key: 'orders.discount', amount: 0 - (summary?.totalDiscount ?? numberOf(bill.totalDiscount)) },
    { key: 'orders.taxExcluded', amount: numberOf(bill.totaltaxExcludedInPrice) },
    { key: 'orders.taxIncluded', amount: numberOf(bill.totaltaxIncludedInPrice), isInPrices: true },
    { key: 'orders.otherCharges', amount: numberOf(bill.totalOtherCharges) },
    { key: 'billing.inclTaxAdjust', amount: summary?.inclTaxAdjustment ?? 0, isCorrection: true },
    { key: 'billing.roundOff', amount: numberOf(bill.roundOff), isCorrection: true },
  ];
}
