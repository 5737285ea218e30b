// Rows to compare. The table keeps its head while rows load, says in its middle when there are none, and scrolls by itself; on a page
// that is as high as the window only the rows move.

import { Fragment, type MouseEvent, memo, type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { classNames } from '../base/classNames.ts';
import { useAfter } from '../base/useAfter.tsx';
import { Button } from '../buttons/Button.tsx';
import { SkeletonBlock } from '../skeletons/SkeletonBlock.tsx';
import { EndOfRows } from './EndOfRows.tsx';

export interface Column<Row> {
  readonly id: string;
  readonly head: ReactNode;
  /** `at` is the row's place among the rows, from 0. */
  readonly cell: (row: Row, at: number) => ReactNode;
  /** Amounts and counts stand at the end of their column. */
  readonly end?: boolean;
  /** It names the row. */
  readonly bold?: boolean;
  /** It takes the room that the others leave, and what lies in it is cut there. */
  readonly fills?: boolean;
  /** It takes no more room than it needs, however few columns there are. */
  readonly snug?: boolean;
  /** A press on the head sorts by it. */
  readonly sortable?: boolean;
  /** Which one goes where there is no room for all. */
  readonly goes?: 'first' | 'next';
  /** It stays in sight when a wide table moves sideways, so far from the start (in pixels). */
  readonly pinnedAt?: number;
  /** The last one: it stays in sight then too, at the end. */
  readonly staysLast?: boolean;
  /** Of all rows, not of one page. */
  readonly total?: ReactNode;
}

export interface DataTableProps<Row> {
  /** What the rows are; read out. */
  readonly label: string;
  /** The same list while nothing changes in it, or every row is drawn anew each time. */
  readonly columns: readonly Column<Row>[];
  /** Null until the first ones have come. Thousands of them are drawn as far as one sees, unless a page or an `end` keeps them short. */
  readonly rows: readonly Row[] | null;
  readonly keyOf: (row: Row) => string;
  /** New rows are on their way. */
  readonly loading?: boolean;
  /** In the middle of the table when there are no rows: an EmptyState, or why they didn't load. */
  readonly empty?: ReactNode;
  readonly sort?: { readonly by: string; readonly descending: boolean };
  readonly onSort?: (column: string) => void;
  /** A press on a row or on the button at its end, which stays in sight when a wide table moves sideways. The same function while nothing changes. */
  readonly open?: { readonly head: string; readonly text: string; readonly onOpen: (row: Row) => void };
  /** A press on a row that leads nowhere: a control in the row does the same. The same function while nothing changes. */
  readonly onPress?: (row: Row) => void;
  /** By their keys. */
  readonly chosen?: string | null | ReadonlySet<string>;
  /** A row that adds up those above it. The same function while nothing changes. */
  readonly isSum?: (row: Row) => boolean;
  /** What is told of a row on a line of its own below it; nothing for most. */
  readonly below?: (row: Row) => ReactNode;
  /** More than ten columns: smaller, and it moves sideways. */
  readonly wide?: boolean;
  /** Below the last row, and scrolls with them: an EndOfRows. */
  readonly end?: ReactNode;
  /** Stays below the rows. */
  readonly pager?: ReactNode;
}

const ROWS_AT_FIRST = 10; // as many as a page usually has
const DRAWN_AT_ONCE = 50;

export function DataTable<Row>({
  label,
  columns,
  rows: all,
  keyOf,
  loading = all === null,
  empty,
  sort,
  onSort,
  open,
  onPress = open?.onOpen,
  chosen = null,
  isSum,
  below,
  wide,
  end,
  pager,
}: DataTableProps<Row>) {
  const grey = useAfter(loading);
  const [drawn, setDrawn] = useState(DRAWN_AT_ONCE);
  const isLong = all !== null && all.length > drawn && !pager && !end;
  const rows = useMemo(() => (isLong ? all.slice(0, drawn) : all), [all, isLong, drawn]);
  const body = useRef<HTMLElement>(null);
  const hasFocus = useRef(false);
  useEffect(() => {
    if (hasFocus.current && document.activeElement === document.body) body.current?.focus(); // a row has gone, and the focus with it
  });
  if (rows?.length === 0 && !grey) {
    return (
      <div className="sheet-table">
        <div className="mid">{empty}</div>
      </div>
    );
  }
  const totals = columns.some(({ total }) => total !== undefined);
  return (
    <div className="sheet-table">
      <section
        ref={body}
        className="body"
        data-uncovered="list"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
        tabIndex={0}
        aria-label={label}
        aria-busy={loading}
        onFocus={() => {
          hasFocus.current = true;
        }}
        onBlur={() => {
          hasFocus.current = false;
        }}
      >
        <table className={classNames('data-table', wide && 'wide')}>
          <thead>
            <tr>
              {columns.map((column) => (
                <Head key={column.id} column={column} sort={sort} onSort={onSort} />
              ))}
              {open && (
                <th scope="col" className="pin last">
                  {open.head}
                </th>
              )}
            </tr>
          </thead>
          <tbody>
            {grey
              ? Array.from({ length: rows?.length || ROWS_AT_FIRST }, (_, at) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: grey rows are all alike
                  <GreyRow key={at} at={at} columns={columns} open={open !== undefined} />
                ))
              : rows?.map((row, at) => {
                  const key = keyOf(row);
                  const isChosen = typeof chosen === 'object' ? chosen?.has(key) === true : key === chosen;
                  const more = below?.(row);
                  return (
                    <Fragment key={key}>
                      <OneRow {...{ row, at, columns, open, onPress }} chosen={isChosen} sum={isSum?.(row) === true} />
                      {more && (
                        <tr className="more">
                          <td colSpan={columns.length + (open ? 1 : 0)}>{more}</td>
                        </tr>
                      )}
                    </Fragment>
                  );
                })}
          </tbody>
          {totals && (
            <tfoot>
              <tr>
                {columns.map((column) => (
                  <td key={column.id} {...placeOf(column)}>
                    {grey && column.total !== undefined ? <SkeletonBlock width={GREY_WIDTHS[0]} /> : column.total}
                  </td>
                ))}
                {open && <td className="pin last" />}
              </tr>
            </tfoot>
          )}
        </table>
        {!grey && (isLong ? <EndOfRows rows={rows} onSeen={() => setDrawn(drawn + DRAWN_AT_ONCE)} /> : end)}
      </section>
      {pager && all === null ? (
        <div className="pager">{grey && <SkeletonBlock width={180} height={12} />}</div> // or it would count none
      ) : (
        pager
      )}
    </div>
  );
}

function placeOf({ end, bold, fills, snug, goes, pinnedAt, staysLast }: Column<never>) {
  return {
    className: classNames(
      end && 'n',
      bold && 'names',
      fills && 'fills',
      snug && 'snug',
      goes && `goes-${goes}`,
      (pinnedAt !== undefined || staysLast) && 'pin',
      staysLast && 'last',
    ),
    style: pinnedAt === undefined ? undefined : { insetInlineStart: pinnedAt },
  };
}

type HeadProps<Row> = Pick<DataTableProps<Row>, 'sort' | 'onSort'> & { readonly column: Column<Row> };

function Head<Row>({ column, sort, onSort }: HeadProps<Row>) {
  const { className, style } = placeOf(column);
  if (!column.sortable) {
    return (
      <th scope="col" className={className} style={style}>
        {column.head}
      </th>
    );
  }
  const way = sort?.by !== column.id ? null : sort.descending ? 'desc' : 'asc';
  return (
    <th
      scope="col"
      className={classNames('sortable', way && `sort-${way}`, className)}
      style={style}
      aria-sort={way === null ? undefined : way === 'asc' ? 'ascending' : 'descending'}
    >
      <button type="button" onClick={() => onSort?.(column.id)}>
        {column.head}
        <span className="by" aria-hidden="true">
          {way === null ? '↕' : way === 'asc' ? '↑' : '↓'}
        </span>
      </button>
    </th>
  );
}

interface RowProps<Row> {
  readonly row: Row;
  readonly at: number;
  readonly columns: readonly Column<Row>[];
  readonly open: DataTableProps<Row>['open'];
  readonly onPress: DataTableProps<Row>['onPress'];
  readonly chosen: boolean;
  readonly sum: boolean;
}

function PlainRow<Row>({ row, at, columns, open, onPress, chosen, sum }: RowProps<Row>) {
  const pressByRow = ({ target }: MouseEvent) => {
    if (!(target instanceof Element && target.closest('button, a, label, input'))) onPress?.(row);
  };
  return (
    <tr
      className={classNames(chosen && 'sel', sum && 'sum', onPress && 'opens')}
      data-uncovered={onPress && 'whole'}
      onClick={pressByRow}
    >
      {columns.map((column) => (
        <td key={column.id} {...placeOf(column)}>
          {column.cell(row, at)}
        </td>
      ))}
      {open && (
        <td className="pin last">
          <Button kind="text" className="view" onClick={() => open.onOpen(row)}>
            {open.text}
          </Button>
        </td>
      )}
    </tr>
  );
}

const OneRow = memo(PlainRow) as typeof PlainRow; // memo forgets that the row has a type of its own

const GREY_WIDTHS = ['72%', '54%', '84%', '62%', '46%', '78%'];

interface GreyRowProps<Row> {
  readonly at: number;
  readonly columns: readonly Column<Row>[];
  readonly open: boolean;
}

function GreyRow<Row>({ at, columns, open }: GreyRowProps<Row>) {
  return (
    <tr>
      {columns.map((column, place) => (
        <td key={column.id} {...placeOf(column)}>
          <SkeletonBlock width={GREY_WIDTHS[(at + place * 2) % GREY_WIDTHS.length]} />
        </td>
      ))}
      {open && (
        <td className="pin last">
          <SkeletonBlock width={50} height={28} />
        </td>
      )}
    </tr>
  );
}
