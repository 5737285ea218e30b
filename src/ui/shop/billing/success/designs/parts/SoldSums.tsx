// The sums that lead to the bill's total. A sum of 0 has no row.

import type { ReactNode } from 'react';
import { useMoney } from '../../../../../base/ShopProvider.tsx';
import { classNames } from '../../../../../kit/base/classNames.ts';
import { Money } from '../../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../../locales/LanguageProvider.tsx';
import type { SoldBill } from '../../soldBill.ts';

export interface SumRowProps {
  readonly label: ReactNode;
  readonly amount: string;
  readonly look?: 'less' | 'total';
}

export function SumRow({ label, amount, look }: SumRowProps) {
  return (
    <div className={classNames('sumRow', look)}>
      <dt>{label}</dt>
      <dd>
        <Money amount={amount} />
      </dd>
    </div>
  );
}

export interface SoldSumsProps {
  readonly sale: SoldBill;
  readonly subtotal?: string;
  readonly charges?: string;
  /** Taxes that are part of the prices. */
  readonly included?: ReactNode;
  /** Each tax by itself. */
  readonly taxes?: ReactNode;
  readonly total?: ReactNode;
  readonly children?: ReactNode;
}

export function SoldSums({ sale: { totals }, subtotal, charges, included, taxes, total, children }: SoldSumsProps) {
  const { t } = useLanguage();
  const { formatMoney, signedAmount, hasAmount } = useMoney();
  return (
    <dl className="soldSums">
      <SumRow label={subtotal ?? t('payment.subtotal')} amount={formatMoney(totals.subtotal)} />
      {totals.discount > 0 && <SumRow label={t('payment.discount')} amount={formatMoney(-totals.discount)} look="less" />}
      {totals.charges > 0 && <SumRow label={charges ?? t('payment.otherCharges')} amount={`+${formatMoney(totals.charges)}`} />}
      {included}
      {totals.tax > 0 && <SumRow label={t('payment.tax')} amount={formatMoney(totals.tax)} />}
      {taxes}
      {hasAmount(totals.roundOff) && <SumRow label={t('billing.roundOff')} amount={signedAmount(totals.roundOff)} />}
      <SumRow label={total ?? t('payment.grandTotal')} amount={formatMoney(totals.grandTotal)} look="total" />
      {children}
    </dl>
  );
}
