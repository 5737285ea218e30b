import { type ReactNode, useMemo } from 'react';
import { numberOf } from '../../../../rules/values.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';

const DASH = '—';

/** Bought, brought back and kept: three columns that two reports share. */
export const spendingColumns = (netField: string): readonly ReportColumn[] => [
  { key: 'salesTotal', labelKey: 'reports.salesTotal', currency: true },
  { key: 'returnsTotal', labelKey: 'reports.returnsTotal', currency: true },
  { key: netField, labelKey: 'reports.netSpent', currency: true },
];

/** Cells that know an amount that is not told from one of nothing. Older servers tell the net amount alone. */
export function useSpendingCells(
  netField: string,
  averageField: string,
): Readonly<Record<string, (row: ReportRow) => ReactNode>> {
  const { formatMoney } = useMoney();
  return useMemo(() => {
    const money = (amount: unknown) => <Money amount={formatMoney(numberOf(amount))} />;
    return {
      salesTotal: (row) => money(row.salesTotal ?? row[netField]),
      returnsTotal: ({ returnsTotal, returnsCount }) =>
        returnsTotal == null ? (
          DASH
        ) : (
          <>
            {money(returnsTotal)} <span className="num">({numberOf(returnsCount)})</span>
          </>
        ),
      [averageField]: (row) => (row[averageField] == null ? DASH : money(row[averageField])),
    };
  }, [netField, averageField, formatMoney]);
}
