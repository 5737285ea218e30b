import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

const readProducts = rowsBy((row) => ({
  ...textsIn(row, 'productName', 'skuCode', 'categoryName', 'lastSoldDate'),
  ...figuresIn(row, 'currentStock', 'daysSinceLastSale'),
}));

const COLUMNS: ColumnsOf<typeof readProducts> = [
  { key: 'productName', labelKey: 'columns.product' },
  { key: 'skuCode', labelKey: 'reports.skuCode' },
  { key: 'categoryName', labelKey: 'columns.category' },
  { key: 'currentStock', labelKey: 'reports.currentStock', count: true },
  { key: 'lastSoldDate', labelKey: 'reports.lastSoldDate', day: true },
  { key: 'daysSinceLastSale', labelKey: 'reports.daysSinceLastSale', count: true },
];

/** The products that nobody bought in the chosen days. */
export default function ZeroSalesProducts(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('ZeroSalesProducts', readProducts);
  return <ReportPage {...props} title={t('reports.zeroSalesProducts')} report={report} columns={COLUMNS} />;
}
