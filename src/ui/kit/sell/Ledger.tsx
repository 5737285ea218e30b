import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { Money } from '../data/Money.tsx';

export interface LedgerRow {
  readonly label: ReactNode;
  readonly amount: string;
  /** It is taken off, or too much. */
  readonly bad?: boolean;
}

export interface LedgerProps {
  readonly rows: readonly LedgerRow[];
  /** What they come to. */
  readonly total?: LedgerRow;
}

/** How an amount comes about, at the foot of a dialog or beside a way to pay. */
export function Ledger({ rows, total }: LedgerProps) {
  return (
    <dl className="ledger">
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
