import { figuresIn, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { rowsBy } from '../frame/reportAnswer.ts';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

const readProduct = (row: JsonRecord) => ({
  ...textsIn(row, 'productName', 'skuCode', 'categoryName', 'lastSoldDate'),
  ...figuresIn(row, 'currentStock', 'daysSinceLastSale'),
});

const COLUMNS: readonly ReportColumn<ReturnType<typeof readProduct>>[] = [
  { key: 'productName', labelKey: 'columns.product' },
  { key: 'skuCode', labelKey: 'reports.skuCode' },
  { key: 'categoryName', labelKey: 'columns.category' },
  { key: 'currentStock', labelKey: 'reports.currentStock', count: true },
  { key: 'lastSoldDate', labelKey: 'reports.lastSoldDate', day: true },
  { key: 'daysSinceLastSale', labelKey: 'reports.daysSinceLastSale', count: true },
];

/** What nobody bought in these days. */
export default function ZeroSalesProducts(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('ZeroSalesProducts', rowsBy(readProduct));
  return <ReportPage {...props} title={t('reports.zeroSalesProducts')} report={report} columns={COLUMNS} />;
}
