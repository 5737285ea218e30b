import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

const readMovements = rowsBy((row) => ({
  ...textsIn(row, 'productName', 'type', 'reason', 'createdBy', 'createdDate'),
  ...figuresIn(row, 'quantity'),
}));

const COLUMNS: ColumnsOf<typeof readMovements> = [
  { key: 'productName', labelKey: 'columns.product' },
  { key: 'type', labelKey: 'columns.type' },
  { key: 'reason', labelKey: 'reports.reason' },
  { key: 'quantity', labelKey: 'reports.quantity', qty: true },
  { key: 'createdBy', labelKey: 'reports.createdBy' },
  { key: 'createdDate', labelKey: 'reports.createdDate', day: true },
];

/** The changes of stock that were made by hand. */
export default function StockHistory(props: ReportScreenProps) {
  const { t } = useLanguage();
  return (
    <ReportPage
      {...props}
      title={t('reports.stockHistory')}
      report={useReport('StockHistory', readMovements, { businessFilterKey: 'stockHistory' })}
      columns={COLUMNS}
    />
  );
}
