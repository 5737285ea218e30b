import type { ReactNode } from 'react';

export interface ListFrameProps {
  /** The page's KeyFigures. */
  readonly figures?: ReactNode;
  /** One Toolbar, or two below each other. */
  readonly tools?: ReactNode;
  /** Fields that are open: they push the table down and never lie over it. */
  readonly filters?: ReactNode;
  /** Why the rows didn't come; those that were there stay. */
  readonly problem?: ReactNode;
  /** The DataTable with its Pager: the only thing that scrolls. */
  readonly children: ReactNode;
}

/** Many rows of one kind. */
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
