import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

const readHours = rowsBy((row) => ({
  ...textsIn(row, 'hourLabel'),
  ...figuresIn(row, 'transactionCount', 'itemsSold', 'grossSale', 'discount', 'tax', 'netSale'),
}));

const COLUMNS: ColumnsOf<typeof readHours> = [
  { key: 'hourLabel', labelKey: 'reports.hour' },
  { key: 'transactionCount', labelKey: 'reports.transactions', count: true },
  { key: 'itemsSold', labelKey: 'reports.itemsSold', qty: true },
  { key: 'grossSale', labelKey: 'reports.grossSale', currency: true },
  { key: 'discount', labelKey: 'reports.discount', currency: true },
  { key: 'tax', labelKey: 'reports.tax', currency: true },
  { key: 'netSale', labelKey: 'reports.netSale', currency: true },
];

export default function HourlySales(props: ReportScreenProps) {
  const { t } = useLanguage();
  const [title, sales, bills] = [t('reports.hourlySales'), t('reports.netSale'), t('reports.transactions')];
  return (
    <ReportPage
      {...props}
      title={title}
      report={useReport('HourlySales', readHours)}
      columns={COLUMNS}
      // Two charts, because amounts and numbers of bills can't share an axis.
      charts={(rows) => (
        <>
          <RowFigures
            title={`${title} · ${sales}`}
            label={sales}
            rows={rows}
            nameOf={({ hourLabel }) => hourLabel}
            series={[{ name: sales, of: ({ netSale }) => netSale }]}
          />
          <RowFigures
            title={`${title} · ${bills}`}
            label={bills}
            rows={rows}
            nameOf={({ hourLabel }) => hourLabel}
            series={[{ name: bills, of: ({ transactionCount }) => transactionCount, look: 1 }]}
            counts
            height={200}
          />
        </>
      )}
    />
  );
}
