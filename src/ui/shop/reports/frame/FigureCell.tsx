import type { ReactNode } from 'react';
import type { ShopMoney } from '../../../base/money.ts';
import { formatQuantity } from '../../../base/numbers/digits.ts';
import { Money } from '../../../kit/data/Money.tsx';
import { marginText, profitCellClass, profitCellValue } from './profitCells.ts';
import type { ReportRow } from './reportAnswer.ts';
import { isGap, type SumColumn } from './reportColumn.ts';

export const DASH = '—';

export interface FigureCellProps {
  readonly column: SumColumn;
  readonly row: ReportRow;
  readonly money: Pick<ShopMoney, 'formatMoney'>;
}

export function FigureCell(props: FigureCellProps) {
  return <span className={profitCellClass(props.column, props.row, 'num')}>{figureText(props)}</span>;
}

function figureText({ column, row, money }: FigureCellProps): ReactNode {
  const value = profitCellValue(column, row);
  if (isGap(column, value)) return DASH;
  if (column.currency) return <Money amount={money.formatMoney(value)} />;
  if (column.percent) return marginText(Number(value));
  return column.qty ? formatQuantity(value) : String(value);
}
