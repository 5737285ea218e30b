import type { ReactElement, ReactNode } from 'react';
import { classNames } from '../../kit/base/classNames.ts';
import './pages.css';
import './parts.css';

export interface SheetProps {
  readonly title?: ReactNode;
  readonly icon?: ReactElement;
  /** One line beside the title. */
  readonly note?: ReactNode;
  /** At the end of the head: a legend, a way to more. */
  readonly end?: ReactNode;
  /** For content that reaches the edges: tables, rows, settings. */
  readonly flush?: boolean;
  readonly children: ReactNode;
}

/** A white card for content that belongs together. Sheets are never nested. */
export function Sheet({ title, icon, note, end, flush, children }: SheetProps) {
  return (
    <section className={classNames('sheet', flush && 'flush')}>
      {title && (
        <header>
          {icon}
          <h2>{title}</h2>
          {note && <p>{note}</p>}
          {end && <div className="end">{end}</div>}
        </header>
      )}
      {flush ? children : <div className="in">{children}</div>}
    </section>
  );
}
