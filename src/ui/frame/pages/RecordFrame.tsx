import type { ReactNode } from 'react';

export interface RecordFrameProps {
  /** Facts, as sheets. */
  readonly children: ReactNode;
  /** The money: an ink panel that stays in sight. */
  readonly sums: ReactNode;
}

/** One bill, product or shift. */
export function RecordFrame({ children, sums }: RecordFrameProps) {
  return (
    <div className="page">
      <div className="detail">
        <div>{children}</div>
        <aside>{sums}</aside>
      </div>
    </div>
  );
}
