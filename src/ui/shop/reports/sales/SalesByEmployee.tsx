import { numberOf } from '../../../../rules/values.ts';
import { BarChart } from '../../../kit/charts/BarChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useReport } from '../frame/useReport.tsx';

const COLUMNS: readonly ReportColumn[] = [
  { key: 'employeeName', labelKey: 'reports.employee' },
  { key: 'transactionCount', labelKey: 'reports.transactions', count: true },
  { key: 'itemsSold', labelKey: 'reports.itemsSold', qty: true },
  { key: 'grossSale', labelKey: 'reports.grossSale', currency: true },
  { key: 'discountGiven', labelKey: 'reports.discountGiven', currency: true },
  { key: 'netSale', labelKey: 'reports.netSale', currency: true },
  { key: 'avgTicketValue', labelKey: 'reports.avgTicketValue', currency: true },
];

export default function SalesByEmployee(props: ReportScreenProps) {
  const { t } = useLanguage();
  return (
    <ReportPage
      {...props}
      title={t('reports.salesByEmployee')}
      report={useReport('SalesByEmployee')}
      columns={COLUMNS}
      charts={(rows) => <EmployeeSalesChart rows={rows} />}
    />
  );
}

function EmployeeSalesChart({ rows }: { readonly rows: readonly ReportRow[] }) {
  const { t } = useLanguage();
  const { shortMoney, wholeMoney } = useChartTexts();
  const title = t('reports.salesByEmployee');
  return (
    <ChartFrame title={title}>
      <BarChart
        label={title}
        names={rows.map(({ employeeName }) => String(employeeName ?? ''))}
        series={[{ name: t('reports.netSale'), values: rows.map(({ netSale }) => numberOf(netSale)) }]}
        short={shortMoney}
        whole={wholeMoney}
      />
    </ChartFrame>
  );
}
