import type { ReactNode } from 'react';
import { MoneyFigure } from './MoneyFigure.tsx';

export interface StatCardProps {
  readonly label: ReactNode;
  /** An amount, a count or a share, as the formatter wrote it. */
  readonly figure: string;
  /** The change against what `note` names, with its sign: "▲ 12%". `good` is separate, because more refunds are not good news. */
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
