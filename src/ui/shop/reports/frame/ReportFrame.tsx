import './report.css';
import type { ReactNode } from 'react';

export interface ReportFrameProps {
  /** Says how the figures are worked out. */
  readonly how?: ReactNode;
  readonly filter: ReactNode;
  /** The report's KeyFigures. */
  readonly figures?: ReactNode;
  /** The same figures, a row a shop. */
  readonly byBusiness?: ReactNode;
  /** A Sheet for each. */
  readonly charts?: ReactNode;
  readonly exports?: ReactNode;
  readonly table?: ReactNode;
  /** Below the table. */
  readonly notes?: ReactNode;
}

/** Figures of a period. Every report has its parts in this order, so whoever reads one can read all. */
export function ReportFrame({ how, filter, figures, byBusiness, charts, exports, table, notes }: ReportFrameProps) {
  return (
    <div className="page report">
      {how}
      <section className="filter">{filter}</section>
      {figures}
      {byBusiness}
      {charts}
      {exports}
      {table}
      {notes}
    </div>
  );
}
