import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { cutAxisLabel } from '../frame/chartTexts.ts';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';
import { stockStatusText } from './stockStatusText.ts';

const readProducts = rowsBy((row) => ({
  ...textsIn(row, 'productName', 'category', 'skuCode', 'description'),
  ...figuresIn(row, 'quantity'),
}));

const COLUMNS: ColumnsOf<typeof readProducts> = [
  { key: 'productName', labelKey: 'columns.product' },
  { key: 'category', labelKey: 'columns.category' },
  { key: 'quantity', labelKey: 'reports.quantity', qty: true },
  { key: 'skuCode', labelKey: 'reports.skuCode' },
  { key: 'description', labelKey: 'columns.description', write: ({ description }, t) => stockStatusText(t, description) },
];

/** The products that are out of stock or nearly so. */
export default function StockAlert(props: ReportScreenProps) {
  const { t } = useLanguage();
  return (
    <ReportPage
      {...props}
      title={t('reports.stockAlert')}
      report={useReport('StockAlert', readProducts, { businessFilterKey: 'stockAlert' })}
      columns={COLUMNS}
      charts={(rows) => (
        <RowFigures
          counts
          title={t('reports.chartStockLevels')}
          rows={rows}
          nameOf={({ productName }) => productName}
          shortNameOf={({ productName }) => cutAxisLabel(productName)}
          series={[{ name: 'Stock', of: ({ quantity }) => quantity, look: 1 }]}
        />
      )}
    />
  );
}
