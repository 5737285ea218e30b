import { figuresIn, rowsBy } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';
import { EarlierReturns } from './EarlierReturns.tsx';
import { readSpending, SPENDING_COLUMNS } from './spending.ts';
import { SPENDING_CELLS } from './spendingCells.tsx';

const readCustomers = rowsBy((row) => ({
  ...readSpending(row, 'netSpend', 'avgOrderValue'),
  ...figuresIn(row, 'rank', 'totalItemsPurchased'),
}));

const COLUMNS: ColumnsOf<typeof readCustomers> = [
  { key: 'rank', labelKey: 'reports.rank' },
  { key: 'customerName', labelKey: 'columns.customer', typed: true },
  { key: 'totalVisits', labelKey: 'reports.saleBills', count: true },
  { key: 'totalItemsPurchased', labelKey: 'reports.itemsPurchased', qty: true },
  ...SPENDING_COLUMNS,
  { key: 'averageBill', labelKey: 'reports.avgOrderValue', currency: true, gapsShow: true },
];

export default function TopCustomers(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('TopCustomers', readCustomers);
  return (
    <ReportPage
      {...props}
      title={t('reports.topCustomers')}
      report={report}
      columns={COLUMNS}
      table={{ cells: SPENDING_CELLS }}
      charts={(rows) => (
        <RowFigures
          listed
          title={t('reports.chartTopCustomersBySpending')}
          rows={rows}
          nameOf={({ customerName }) => customerName}
          series={[{ name: t('reports.netSpent'), of: ({ netSpend }) => netSpend, look: 1 }]}
        />
      )}
      notes={<EarlierReturns view={report.view} />}
    />
  );
}
