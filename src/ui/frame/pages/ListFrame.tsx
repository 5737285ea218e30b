import type { ReactNode } from 'react';

export interface ListFrameProps {
  /** The page's KeyFigures. */
  readonly figures?: ReactNode;
  /** One Toolbar, or two below each other. */
  readonly tools?: ReactNode;
  /** The open filter fields; they push the table down instead of covering it. */
  readonly filters?: ReactNode;
  /** Why the rows could not be loaded; rows that were loaded before stay. */
  readonly problem?: ReactNode;
  /** The DataTable with its Pager: the only thing that scrolls. */
  readonly children: ReactNode;
}

/** The frame of a page with one long table. */
export function ListFrame({ figures, tools, filters, problem, children }: ListFrameProps) {
  return (
    <div className="inner">
      {figures}
      {tools}
      {filters && (
        <section className="sheet filters-open">
          <div className="f4">{filters}</div>
        </section>
      )}
      {problem}
      {children}
    </div>
  );
}
