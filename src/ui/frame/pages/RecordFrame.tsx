import type { ReactNode } from 'react';

export interface RecordFrameProps {
  /** Facts, as sheets. */
  readonly children: ReactNode;
  /** The dark panel with the amounts, which stays visible. */
  readonly sums: ReactNode;
}

/** The frame of a page about one bill, product or shift. */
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
