import { Placeholder, times, Words } from './Placeholder.tsx';
import { SkeletonBlock } from './SkeletonBlock.tsx';

export interface ListSkeletonProps {
  readonly rows?: number;
  /** The first column is for a checkbox or a number, the last one for buttons. */
  readonly cols?: number;
  readonly showToolbar?: boolean;
}

const PAGER = [60, 28, 28, 28, 50];

export function ListSkeleton({ rows = 5, cols = 4, showToolbar = true }: ListSkeletonProps) {
  const between = Math.max(0, cols - 2);
  const widths = [40, ...times(between, (at) => (at === 0 ? '40%' : `${Math.floor(50 / between)}%`)), 120] as (number | string)[];
  const last = widths.length - 1;
  return (
    <Placeholder className="list-skeleton">
      {showToolbar && (
        <div className="tools">
          <SkeletonBlock width={50} height={12} />
          <SkeletonBlock width={60} height={32} />
          <SkeletonBlock width={50} height={12} />
          <SkeletonBlock className="at-end" width={180} height={32} />
        </div>
      )}
      <table>
        <colgroup>
          {widths.map((inlineSize, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a column is defined by its position alone
            <col key={at} style={{ inlineSize }} />
          ))}
        </colgroup>
        <thead>
          <tr>
            {times(widths.length, (at) => (
              <th key={at}>
                <SkeletonBlock width={at === 0 ? 24 : at === last ? 50 : '70%'} height={12} />
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {times(rows, (row) => (
            <tr key={row}>
              {times(widths.length, (at) => (
                <td key={at}>
                  {at === 0 && <SkeletonBlock width={20} height={20} />}
                  {at > 0 && at < last && <Words from={60} to={90} />}
                  {at === last && (
                    <div>
                      <SkeletonBlock width={50} height={28} />
                      <SkeletonBlock width={50} height={28} />
                    </div>
                  )}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
      <div className="foot">
        <SkeletonBlock width={180} height={12} />
        <div>
          {PAGER.map((width, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a button of the pager is defined by its position alone
            <SkeletonBlock key={at} width={width} height={28} />
          ))}
        </div>
      </div>
    </Placeholder>
  );
}
