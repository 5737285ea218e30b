import type { ReactNode } from 'react';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { classNames } from '../../../../kit/base/classNames.ts';

/** How a row looks: a deduction, money handed back, an important amount, or a framed line that nobody may miss. */
export type RowLook = 'less' | 'back' | 'strong' | 'mark';

export function Money({ amount, look }: { readonly amount: number; readonly look?: RowLook }) {
  const { formatMoney } = useMoney();
  return <span className={classNames('money', look)}>{formatMoney(amount)}</span>;
}

export interface RowProps {
  readonly label: string;
  readonly look?: RowLook | false;
  /** The row's value; a text may wrap. */
  readonly children: ReactNode;
}

export function Row({ label, look, children }: RowProps) {
  return (
    <div className={classNames('receipt-info-row', look)}>
      <span>{label}</span>
      {children}
    </div>
  );
}

export function MoneyRow({ label, amount, look }: Omit<RowProps, 'children'> & { readonly amount: number }) {
  return (
    <Row label={label} look={look ?? false}>
      <Money amount={amount} />
    </Row>
  );
}

export const Separator = () => <div className="receipt-sep" />;
