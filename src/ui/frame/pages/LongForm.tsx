import type { ReactNode } from 'react';

export interface LongFormProps {
  /** Why it was refused: all reasons at once. */
  readonly problem?: ReactNode;
  /** What everybody fills in. */
  readonly children: ReactNode;
  /** Switches, and what is rarely needed. */
  readonly rest: ReactNode;
}

/** A form with more than six fields. Its save button is in the page's bar. */
export function LongForm({ problem, children, rest }: LongFormProps) {
  return (
    <div className="page">
      {problem}
      <div className="long-form">
        <div className="stack">{children}</div>
        <div className="stack">{rest}</div>
      </div>
    </div>
  );
}
