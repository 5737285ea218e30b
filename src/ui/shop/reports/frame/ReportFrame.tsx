import './report.css';
import type { ReactNode } from 'react';

export interface ReportFrameProps {
  /** Explains how the figures are calculated. */
  readonly how?: ReactNode;
  readonly filter: ReactNode;
  /** The report's `KeyFigures`. */
  readonly figures?: ReactNode;
  /** The same figures for each business, one row each. */
  readonly byBusiness?: ReactNode;
  /** One `Sheet` for each chart. */
  readonly charts?: ReactNode;
  readonly exports?: ReactNode;
  readonly table?: ReactNode;
  /** Below the table. */
  readonly notes?: ReactNode;
}

/** The layout of a report. Every report has its parts in this order, so whoever can read one can read them all. */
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
