// The taxes among the totals of a bill, in few rows: the detailed and the invoice receipt also print the full tax table.

import type { ReactNode } from 'react';
import type { ReceiptTotals } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { MoneyRow } from './Row.tsx';
import { ReceiptTaxIncludedLine, ReceiptTaxLine } from './Totals.tsx';

export interface ReceiptTaxRowsProps {
  readonly totals: ReceiptTotals;
  /** The row for a bill that knows only the sum of its taxes. */
  readonly children: ReactNode;
}

export function ReceiptTaxRows({ totals, children }: ReceiptTaxRowsProps) {
  const { t } = useLanguage();
  if (totals.byRate.length > 0) {
    return (
      <>
        <ReceiptTaxIncludedLine totals={totals} />
        <ReceiptTaxLine totals={totals} />
      </>
    );
  }
  if (totals.breakdown.length === 0) return children;
  return totals.breakdown.map(({ name, amount }, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two taxes may bear one name, and a printed list never changes
    <MoneyRow key={at} label={name || t('receipt.tax')} amount={amount} />
  ));
}
