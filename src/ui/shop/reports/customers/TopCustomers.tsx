import { numberOf } from '../../../../rules/values.ts';
import { RowChart } from '../../../kit/charts/RowChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';
import { cutAxisLabel } from '../frame/reportTexts.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useReport } from '../frame/useReport.tsx';
import { EarlierReturns } from './EarlierReturns.tsx';
import { spendingColumns, useSpendingCells } from './useSpendingCells.tsx';

const COLUMNS: readonly ReportColumn[] = [
  { key: 'rank', labelKey: 'reports.rank' },
  { key: 'customerName', labelKey: 'columns.customer', typed: true },
  { key: 'totalVisits', labelKey: 'reports.saleBills', count: true },
  { key: 'totalItemsPurchased', labelKey: 'reports.itemsPurchased', qty: true },
  ...spendingColumns('netSpend'),
  { key: 'avgOrderValue', labelKey: 'reports.avgOrderValue', currency: true },
];

export default function TopCustomers(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('TopCustomers');
  const cells = useSpendingCells('netSpend', 'avgOrderValue');
  return (
    <ReportPage
      {...props}
      title={t('reports.topCustomers')}
      report={report}
      columns={COLUMNS}
      table={{ cells }}
      charts={(rows) => <SpendingChart rows={rows} />}
      notes={<EarlierReturns view={report.view} />}
    />
  );
}

function SpendingChart({ rows }: { readonly rows: readonly ReportRow[] }) {
  const { t } = useLanguage();
  const { shortMoney, wholeMoney } = useChartTexts();
  const names = rows.map(({ customerName }) => String(customerName ?? ''));
  const title = t('reports.chartTopCustomersBySpending');
  return (
    <ChartFrame title={title}>
      <RowChart
        label={title}
        names={names}
        shortNames={names.map(cutAxisLabel)}
        series={{ name: t('reports.netSpent'), values: rows.map(({ netSpend }) => numberOf(netSpend)), look: 1 }}
        short={shortMoney}
        whole={wholeMoney}
      />
    </ChartFrame>
  );
}
