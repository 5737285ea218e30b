// A table of rows. Its head stays while rows load, an empty table says why in its middle, and the rows scroll within the table on a page
// that is as high as the window.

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
  /** Aligned to the end, for amounts and counts. */
  readonly end?: boolean;
  /** For the column that names the row. */
  readonly bold?: boolean;
  /** Takes the width that the other columns leave; longer content is cut off. */
  readonly fills?: boolean;
  /** As narrow as its content, however few columns there are. */
  readonly snug?: boolean;
  /** A press on the head sorts by it. */
  readonly sortable?: boolean;
  /** The order in which columns are hidden when there is no room for all. */
  readonly goes?: 'first' | 'next';
  /** Stays visible when a wide table scrolls sideways, at this distance from the start (in pixels). */
  readonly pinnedAt?: number;
  /** For the last column: stays visible at the end when the table scrolls sideways. */
  readonly staysLast?: boolean;
  /** Of all rows, not of one page. */
  readonly total?: ReactNode;
}

export interface DataTableProps<Row> {
  /** What the rows are, for screen readers. */
  readonly label: string;
  /** Must be the same array while nothing in it changes, or every row is rendered again each time. */
  readonly columns: readonly Column<Row>[];
  /**
   * Null until the first rows have loaded. Thousands of rows are drawn only as far as the user has scrolled, unless a `pager` or an `end`
   * limits them.
   */
  readonly rows: readonly Row[] | null;
  readonly keyOf: (row: Row) => string;
  readonly loading?: boolean;
  /** In the middle of the table when there are no rows: an EmptyState, or why they didn't load. */
  readonly empty?: ReactNode;
  readonly sort?: { readonly by: string; readonly descending: boolean };
  readonly onSort?: (column: string) => void;
  /**
   * Called by a click on a row or on the button at its end, which stays visible when a wide table scrolls sideways. `onOpen` must be the
   * same function while nothing changes.
   */
  readonly open?: { readonly head: string; readonly text: string; readonly onOpen: (row: Row) => void };
  /** Called by a click on a row that opens nothing; a control in it must do the same. Must be the same function while nothing changes. */
  readonly onPress?: (row: Row) => void;
  /** The keys of the chosen rows. */
  readonly chosen?: string | null | ReadonlySet<string>;
  /** True for a row that sums up the ones above it. Must be the same function while nothing changes. */
  readonly isSum?: (row: Row) => boolean;
  /** An extra line below a row; most rows have none. */
  readonly below?: (row: Row) => ReactNode;
  /** For more than ten columns: smaller text, and the table scrolls sideways. */
  readonly wide?: boolean;
  /** Stands below the last row and scrolls with the rows: an EndOfRows. */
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
    if (hasFocus.current && document.activeElement === document.body) body.current?.focus(); // the row that had the focus was removed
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
        <div className="pager">{grey && <SkeletonBlock width={180} height={12} />}</div> // otherwise it would say that there are no rows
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

const OneRow = memo(PlainRow) as typeof PlainRow; // memo loses the generic type of the row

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
