import { memo, type ReactNode } from 'react';
import { classNames } from '../../../../kit/base/classNames.ts';
import type { LineColumn } from './lineColumns.tsx';
import { isSameLine, type ShownLine } from './shownLine.ts';

export interface LineRowProps {
  readonly line: ShownLine;
  /** From 0. */
  readonly at: number;
  readonly isSelected: boolean;
  readonly isFlashing: boolean;
  /** Must be the same array as long as the columns stay the same. */
  readonly columns: readonly LineColumn[];
  /** Replaces the cell that is being edited. */
  readonly editor: { readonly of: LineColumn['edits']; readonly field: ReactNode } | null;
}

/** Drawn again only when its own values change: every scan works out the prices of all lines, and most stay the same. */
export const LineRow = memo(
  function LineRow({ line, at, isSelected, isFlashing, columns, editor }: LineRowProps) {
    return (
      <tr
        data-line={line.id}
        data-uncovered="line"
        className={classNames(isSelected && 'sel', isFlashing && 'flash')}
        aria-current={isSelected || undefined}
      >
        {columns.map(({ id, edits, cell }) => (
          <td key={id} className={id} data-part={edits}>
            {edits && editor?.of === edits ? (
              editor.field
            ) : isSelected && edits ? (
              <span className="cell">{cell(line, at)}</span>
            ) : (
              cell(line, at)
            )}
          </td>
        ))}
      </tr>
    );
  },
  (before, next) =>
    before.at === next.at &&
    before.isSelected === next.isSelected &&
    before.isFlashing === next.isFlashing &&
    before.columns === next.columns &&
    before.editor === next.editor &&
    isSameLine(before.line, next.line),
);
