import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { cutAxisLabel } from '../frame/chartTexts.ts';
import { RowFigures } from '../frame/RowFigures.tsx';
import { withBusinessName } from '../frame/reportAnswer.ts';
import type { EarnedRow } from './profitColumns.ts';

export interface ProfitAndLossChartProps {
  readonly rows: readonly EarnedRow[];
  readonly withBusiness: boolean;
}

export function ProfitAndLossChart({ rows, withBusiness }: ProfitAndLossChartProps) {
  const { t } = useLanguage();
  return (
    <RowFigures
      title={t('reports.profitAndLoss')}
      rows={rows}
      nameOf={(row) => (withBusiness ? withBusinessName(row.name, row) : row.name)}
      shortNameOf={({ name }) => cutAxisLabel(name)}
      series={[
        { name: t('reports.netSalesExGst'), of: ({ netSalesExGst }) => netSalesExGst, look: 1 },
        { name: t('reports.costOfItemsSold'), of: ({ netCost }) => netCost, look: 2 },
        { name: t('reports.profit'), of: ({ netProfit }) => netProfit, look: 4 },
      ]}
    />
  );
}
