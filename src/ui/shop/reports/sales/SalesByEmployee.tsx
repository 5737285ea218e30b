import { figuresIn, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import { rowsBy } from '../frame/reportAnswer.ts';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

const readEmployee = (row: JsonRecord) => ({
  ...textsIn(row, 'employeeName'),
  ...figuresIn(row, 'transactionCount', 'itemsSold', 'grossSale', 'discountGiven', 'netSale', 'avgTicketValue'),
});

const COLUMNS: readonly ReportColumn<ReturnType<typeof readEmployee>>[] = [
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
  const title = t('reports.salesByEmployee');
  return (
    <ReportPage
      {...props}
      title={title}
      report={useReport('SalesByEmployee', rowsBy(readEmployee))}
      columns={COLUMNS}
      charts={(rows) => (
        <RowFigures
          title={title}
          rows={rows}
          nameOf={({ employeeName }) => employeeName}
          series={[{ name: t('reports.netSale'), of: ({ netSale }) => netSale }]}
        />
      )}
    />
  );
}
