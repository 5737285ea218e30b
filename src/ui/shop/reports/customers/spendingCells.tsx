import { useMoney } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { DASH } from '../frame/FigureCell.tsx';
import type { Spending } from './spending.ts';

export const SPENDING_CELLS = { returnsTotal: (row: Spending) => <Returns {...row} /> };

function Returns({ returnsTotal, returnsCount }: Spending) {
  const { formatMoney } = useMoney();
  if (returnsTotal === null) return DASH;
  return (
    <>
      <Money amount={formatMoney(returnsTotal)} /> <span className="num">({returnsCount ?? 0})</span>
    </>
  );
}
