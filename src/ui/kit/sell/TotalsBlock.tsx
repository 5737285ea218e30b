import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { Money } from '../data/Money.tsx';
import { MoneyFigure } from '../data/MoneyFigure.tsx';

export interface Sum {
  readonly label: string;
  readonly amount: string;
  /** True for an amount that is subtracted. */
  readonly less?: boolean;
  /** True for an amount that is already included in another one. */
  readonly faint?: boolean;
}

export interface TotalsBlockProps {
  readonly sums: readonly Sum[];
  readonly label: string;
  /** "6 items | 9.25 qty". */
  readonly note?: string;
  readonly total: string;
  /** The PayButton. */
  readonly children?: ReactNode;
}

/** The dark panel of a selling screen, with the total of the bill. */
export function TotalsBlock({ sums, label, note, total, children }: TotalsBlockProps) {
  return (
    <section className="readout totals" data-uncovered="whole">
      <div className="sums">
        {sums.map((sum) => (
          <div key={sum.label} className={classNames('row', sum.less && 'less', sum.faint && 'faint')}>
            <span>{sum.label}</span>
            <Money amount={sum.amount} />
          </div>
        ))}
      </div>
      <div className="tot">
        <div>
          <b>{label}</b>
          {note && <span>{note}</span>}
        </div>
        <MoneyFigure amount={total} />
      </div>
      {children}
    </section>
  );
}
