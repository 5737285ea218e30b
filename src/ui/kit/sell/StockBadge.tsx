import { classNames } from '../base/classNames.ts';

export interface StockBadgeProps {
  readonly left: number;
  /** "Stock: 4". */
  readonly text: string;
}

const FEW = 5;

export function StockBadge({ left, text }: StockBadgeProps) {
  return <span className={classNames('stk', left <= 0 ? 'bad' : left <= FEW && 'low')}>{text}</span>;
}
