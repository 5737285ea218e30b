import { useMemo } from 'react';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { FigureCell } from './FigureCell.tsx';
import { type BusinessSums, moneyOf, type ReportOrigin } from './reportAnswer.ts';
import type { SumColumn } from './reportColumn.ts';

export interface BusinessBreakdownProps {
  readonly businesses: NonNullable<ReportOrigin['businesses']>;
  /** Only those that the totals in the answer contain are shown. */
  readonly columns: readonly SumColumn[];
}

/** The figures of the report for each business, one row each. */
export function BusinessBreakdown({ businesses, columns }: BusinessBreakdownProps) {
  const { t } = useLanguage();
  const { each, skipped, hasSeveralCurrencies } = businesses;
  const shown = useColumns(businesses, columns);
  return (
    <Sheet flush title={t('reports.bizByBusiness')} note={t('reports.bizCountBusinesses', { count: each.length })}>
      {hasSeveralCurrencies && <p className="left-out">{t('reports.bizCurrencies')}</p>}
      {skipped > 0 && <p className="left-out">{t('reports.bizSkipped', { count: skipped })}</p>}
      <DataTable label={t('reports.bizByBusiness')} columns={shown} rows={each} keyOf={({ id }) => id} wide={shown.length > 10} />
    </Sheet>
  );
}

function useColumns(
  { each, total }: BusinessBreakdownProps['businesses'],
  columns: readonly SumColumn[],
): readonly Column<BusinessSums>[] {
  const { t } = useLanguage();
  const money = useMoney();
  return useMemo(() => {
    const model = total ?? each[0]?.sums ?? {};
    const figures = columns
      .filter(({ key }) => Object.hasOwn(model, key))
      .map((column) => ({ ...column, gapsShow: true }))
      .map(
        (column): Column<BusinessSums> => ({
          id: column.key,
          head: t(column.labelKey),
          end: true,
          cell: ({ sums, currency }) => <FigureCell column={column} row={sums} money={moneyOf(money, currency)} />,
          ...(total && { total: <FigureCell column={column} row={total} money={money} /> }),
        }),
      );
    const name: Column<BusinessSums> = {
      id: 'business',
      head: t('reports.bizLabel'),
      bold: true,
      pinnedAt: 0,
      cell: (business) => <span dir="auto">{business.name}</span>,
      ...(total && { total: t('reports.bizTotal') }),
    };
    return [name, ...figures];
  }, [each, total, columns, t, money]);
}
