// A table as long as the shop has customers. Only the rows in view are rendered, and the marked one is kept in view.

import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { ROW_HEIGHT, rowsInView, scrollToSee } from './rowsInView.ts';

export interface TallTableProps {
  readonly label: string;
  /** The id by which a search field refers to the table. */
  readonly id?: string;
  readonly heads: readonly TallHead[];
  /** Another array is shown from its top. */
  readonly rows: readonly unknown[];
  /** The index of the marked row; -1 for none. */
  readonly marked: number;
  readonly row: (at: number) => ReactNode;
}

export interface TallHead {
  readonly text: string;
  readonly className?: string;
}

const FIRST_HEIGHT = 800; // px, until the table has been measured

export function TallTable({ label, id, heads, rows: list, marked, row }: TallTableProps) {
  const body = useRef<HTMLDivElement>(null);
  const rows = list.length;
  const [place, setPlace] = useState({ scrolled: 0, height: FIRST_HEIGHT });
  const { from, to } = rowsInView(place, rows);

  const look = () => {
    const { scrollTop: scrolled = 0, clientHeight: height = 0 } = body.current ?? {};
    const now = rowsInView({ scrolled, height }, rows);
    if (now.from !== from || now.to !== to) setPlace({ scrolled, height });
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another list is scrolled to its top
  useLayoutEffect(() => {
    if (body.current) body.current.scrollTop = 0;
  }, [list]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a user may scroll away from the marked row
  useLayoutEffect(() => {
    const { current: box } = body;
    if (!box) return;
    const head = box.querySelector('thead')?.clientHeight ?? 0;
    if (marked >= 0) box.scrollTop = scrollToSee(marked, box.scrollTop, box.clientHeight - head);
    look();
  }, [list, marked]);

  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
    <div className="tallTable" ref={body} onScroll={look} tabIndex={0}>
      {/* Space for the rows that are not rendered. */}
      <div style={{ paddingBlock: `${from * ROW_HEIGHT}px ${(rows - to) * ROW_HEIGHT}px` }}>
        {/* biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: the search field above goes through its rows */}
        <table className="data-table tall" role="grid" id={id} aria-label={label} aria-rowcount={rows + 1}>
          <thead>
            <tr>
              {heads.map(({ text, className }) =>
                text === '' ? (
                  <td key={text} />
                ) : (
                  <th key={text} scope="col" className={className}>
                    {text}
                  </th>
                ),
              )}
            </tr>
          </thead>
          <tbody>{Array.from({ length: to - from }, (_, at) => row(from + at))}</tbody>
        </table>
      </div>
    </div>
  );
}
