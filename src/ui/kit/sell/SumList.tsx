import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { Money } from '../data/Money.tsx';

export interface SumListRow {
  readonly label: ReactNode;
  readonly amount: string;
  /** True for an amount that is subtracted or too large. */
  readonly bad?: boolean;
}

export interface SumListProps {
  readonly rows: readonly SumListRow[];
  /** The sum of the rows. */
  readonly total?: SumListRow;
}

/** Shows how an amount is made up, at the foot of a dialog or beside a payment type. */
export function SumList({ rows, total }: SumListProps) {
  return (
    <dl className="sumlist">
      {[...rows, ...(total ? [total] : [])].map((row, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two of them may read the same
        <div key={at} className={classNames(row === total && 'sum', row.bad && 'bad')}>
          <dt>{row.label}</dt>
          <dd>
            <Money amount={row.amount} />
          </dd>
        </div>
      ))}
    </dl>
  );
}
