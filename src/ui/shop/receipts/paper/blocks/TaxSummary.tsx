// The tax table of a bill, as the tax office wants it: a row for each tax or, on older bills that don't name their taxes, for each rate.

import type { TaxRow } from '../../../../../rules/shop/billing/taxSummary.ts';
import type { ReceiptTotals } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { taxSummaryTitleKey } from '../../../../locales/taxWording.ts';
import type { Translate } from '../../../../locales/translate.ts';
import { Money } from './Row.tsx';

export const hasGstSummary = ({ byRate }: Pick<ReceiptTotals, 'byRate'>): boolean => byRate.length > 0;

/** "CGST 9%". A name that already contains the rate stays as it is. */
export function taxRateLabel({ name, rate, included }: Pick<TaxRow, 'name' | 'rate' | 'included'>, t: Translate): string {
  const tellsRate = (name.match(/[\d.]+/g) ?? []).some((digits) => Number(digits) === rate);
  const label = tellsRate ? name.trim() : `${name.trim()} ${rate}%`.trim();
  return included ? `${label} ${t('receipt.inclShort')}` : label;
}

type Summary = NonNullable<ReceiptTotals['byTax']>;

export function ReceiptTaxTable({ summary }: { readonly summary: Summary }) {
  const { t } = useLanguage();
  return (
    <div className="receipt-tax">
      <div className="name">{t(taxSummaryTitleKey(summary.rows.map(({ name }) => name)))}</div>
      <div className="head">
        <span>{t('receipt.gstTaxName')}</span>
        <span>{t('receipt.taxableValue')}</span>
        <span>{t('receipt.gstTax')}</span>
      </div>
      {summary.rows.map((row) => (
        <div key={`${row.name} ${row.rate} ${row.included}`}>
          <span>{taxRateLabel(row, t)}</span>
          <Money amount={row.taxableValue} />
          <Money amount={row.tax} />
        </div>
      ))}
      <div className="sum">
        <span>{t('receipt.gstTotal')}</span>
        <Money amount={summary.taxableValue} />
        <Money amount={summary.tax} />
      </div>
    </div>
  );
}

export function ReceiptTaxSummary({ totals: { byTax, byRate } }: { readonly totals: ReceiptTotals }) {
  const { t } = useLanguage();
  if (byTax) return <ReceiptTaxTable summary={byTax} />;
  const rows = byRate.filter(({ rate, tax }) => rate > 0 || tax > 0);
  if (rows.length === 0) return null;
  return (
    <div className="receipt-tax">
      <div className="name">{t('receipt.gstSummary')}</div>
      <div className="head">
        <span>{t('receipt.gstRate')}</span>
        <span>{t('receipt.taxableValue')}</span>
        <span>{t('receipt.gstTax')}</span>
      </div>
      {rows.map(({ rate, taxableValue, tax }) => (
        <div key={rate}>
          <span className="num">{rate}%</span>
          <Money amount={taxableValue} />
          <Money amount={tax} />
        </div>
      ))}
    </div>
  );
}
