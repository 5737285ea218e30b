import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

const readProducts = rowsBy((row) => ({
  ...textsIn(row, 'productName', 'categoryName'),
  ...figuresIn(row, 'rank', 'qtySold', 'totalRevenue', 'avgPrice'),
}));

const COLUMNS: ColumnsOf<typeof readProducts> = [
  { key: 'rank', labelKey: 'reports.rank' },
  { key: 'productName', labelKey: 'columns.product' },
  { key: 'categoryName', labelKey: 'columns.category' },
  { key: 'qtySold', labelKey: 'reports.qtySold', qty: true },
  { key: 'totalRevenue', labelKey: 'reports.totalRevenue', currency: true },
  { key: 'avgPrice', labelKey: 'reports.avgPrice', currency: true },
];

export default function FastSellingProducts(props: ReportScreenProps) {
  const { t } = useLanguage();
  return (
    <ReportPage
      {...props}
      title={t('reports.fastSellingProducts')}
      report={useReport('FastSellingProducts', readProducts)}
      columns={COLUMNS}
      charts={(rows) => (
        <RowFigures
          listed
          counts
          title={t('reports.chartTopSellingProducts')}
          rows={rows}
          nameOf={({ productName }) => productName}
          series={[{ name: t('reports.qtySold'), of: ({ qtySold }) => qtySold, look: 2 }]}
        />
      )}
    />
  );
}
