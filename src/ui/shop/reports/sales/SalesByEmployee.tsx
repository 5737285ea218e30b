import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

const readEmployees = rowsBy((row) => ({
  ...textsIn(row, 'employeeName'),
  ...figuresIn(row, 'transactionCount', 'itemsSold', 'grossSale', 'discountGiven', 'netSale', 'avgTicketValue'),
}));

const COLUMNS: ColumnsOf<typeof readEmployees> = [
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
      report={useReport('SalesByEmployee', readEmployees)}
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
