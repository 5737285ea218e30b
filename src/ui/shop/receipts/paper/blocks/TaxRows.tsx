// The taxes of a bill in as few rows as it knows them by; the detailed and the invoice form show them beside the whole table.

import type { ReactNode } from 'react';
import type { ReceiptTotals } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { MoneyRow } from './Row.tsx';
import { ReceiptTaxIncludedLine, ReceiptTaxLine } from './Totals.tsx';

export interface ReceiptTaxRowsProps {
  readonly totals: ReceiptTotals;
  /** For a bill that tells its whole tax and nothing more. */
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
