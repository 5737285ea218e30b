import type { ReactNode } from 'react';
import { MoneyFigure } from './MoneyFigure.tsx';

export interface StatCardProps {
  readonly label: ReactNode;
  /** An amount, a count or a share, as the formatter wrote it. */
  readonly figure: string;
  /** Against what `note` says, with its sign: "▲ 12%". More refunds are no good news, so `good` isn't the sign's. */
  readonly change?: { readonly text: string; readonly good: boolean };
  readonly note?: ReactNode;
}

export function StatCard({ label, figure, change, note }: StatCardProps) {
  return (
    <div className="stat">
      <span>{label}</span>
      <MoneyFigure amount={figure} />
      {(change || note) && (
        <small>
          {change && <span className={change.good ? 'up' : 'down-by'}>{change.text}</span>} {note}
        </small>
      )}
    </div>
  );
}
