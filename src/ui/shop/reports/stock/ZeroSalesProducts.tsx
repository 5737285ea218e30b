import { useMemo } from 'react';
import { useDates } from '../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

/** What nobody bought in these days. */
export default function ZeroSalesProducts(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { formatDate } = useDates();
  const columns = useMemo(
    (): readonly ReportColumn[] => [
      { key: 'productName', labelKey: 'columns.product' },
      { key: 'skuCode', labelKey: 'reports.skuCode' },
      { key: 'categoryName', labelKey: 'columns.category' },
      { key: 'currentStock', labelKey: 'reports.currentStock', count: true },
      { key: 'lastSoldDate', labelKey: 'reports.lastSoldDate', write: ({ lastSoldDate }) => formatDate(lastSoldDate) },
      { key: 'daysSinceLastSale', labelKey: 'reports.daysSinceLastSale', count: true },
    ],
    [formatDate],
  );
  return (
    <ReportPage {...props} title={t('reports.zeroSalesProducts')} report={useReport('ZeroSalesProducts')} columns={columns} />
  );
}
