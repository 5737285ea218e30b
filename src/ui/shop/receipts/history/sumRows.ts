// The rows above the total of a stored bill. Added up, without the taxes that the prices contain, they give that total.

import { storedOrderMoneySummary } from '../../../../rules/shop/billing/storedSummary.ts';
import type { Bill } from '../../../../rules/shop/receipts/billRecord.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

export interface SumRow {
  readonly key: TextKey;
  readonly amount: number;
  /** Shown with its sign, and left out when it is 0. */
  readonly isCorrection?: boolean;
  readonly isInPrices?: boolean;
}

export function sumRowsOf(bill: Bill, decimals: number): readonly SumRow[] {
  const summary = storedOrderMoneySummary(bill.record, decimals);
  return [
    { key: 'orders.subtotal', amount: bill.grossPrice },
    { key: 'orders.discount', amount: 0 - (summary?.totalDiscount ?? bill.totalDiscount) },
    { key: 'orders.taxExcluded', amount: bill.totalTax },
    { key: 'orders.taxIncluded', amount: bill.totalTaxIncluded, isInPrices: true },
    { key: 'orders.otherCharges', amount: bill.totalOtherCharges },
    { key: 'billing.inclTaxAdjust', amount: summary?.inclTaxAdjustment ?? 0, isCorrection: true },
    { key: 'billing.roundOff', amount: bill.roundOff, isCorrection: true },
  ];
}
