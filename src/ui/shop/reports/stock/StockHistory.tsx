import { useMemo } from 'react';
import { useDates } from '../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

/** What was put on the shelves or taken off them by hand. */
export default function StockHistory(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { formatDate } = useDates();
  const columns = useMemo(
    (): readonly ReportColumn[] => [
      { key: 'productName', labelKey: 'columns.product' },
      { key: 'type', labelKey: 'columns.type' },
      { key: 'reason', labelKey: 'reports.reason' },
      { key: 'quantity', labelKey: 'reports.quantity', qty: true },
      { key: 'createdBy', labelKey: 'reports.createdBy' },
      { key: 'createdDate', labelKey: 'reports.createdDate', write: ({ createdDate }) => formatDate(createdDate) },
    ],
    [formatDate],
  );
  return (
    <ReportPage
      {...props}
      title={t('reports.stockHistory')}
      report={useReport('StockHistory', { businessFilterKey: 'stockHistory' })}
      columns={columns}
    />
  );
}
