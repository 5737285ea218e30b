import { figuresIn, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { rowsBy } from '../frame/reportAnswer.ts';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

const readMovement = (row: JsonRecord) => ({
  ...textsIn(row, 'productName', 'type', 'reason', 'createdBy', 'createdDate'),
  ...figuresIn(row, 'quantity'),
});

const COLUMNS: readonly ReportColumn<ReturnType<typeof readMovement>>[] = [
  { key: 'productName', labelKey: 'columns.product' },
  { key: 'type', labelKey: 'columns.type' },
  { key: 'reason', labelKey: 'reports.reason' },
  { key: 'quantity', labelKey: 'reports.quantity', qty: true },
  { key: 'createdBy', labelKey: 'reports.createdBy' },
  { key: 'createdDate', labelKey: 'reports.createdDate', day: true },
];

/** What was put on the shelves or taken off them by hand. */
export default function StockHistory(props: ReportScreenProps) {
  const { t } = useLanguage();
  return (
    <ReportPage
      {...props}
      title={t('reports.stockHistory')}
      report={useReport('StockHistory', rowsBy(readMovement), { businessFilterKey: 'stockHistory' })}
      columns={COLUMNS}
    />
  );
}
