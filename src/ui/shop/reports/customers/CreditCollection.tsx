import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { isRecord, type JsonRecord } from '../../../../rules/values.ts';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useReport } from '../frame/useReport.tsx';

const readDays = rowsBy((row) => ({
  ...textsIn(row, 'collectionDate'),
  ...figuresIn(row, 'totalCollections', 'numberOfPayments', 'averagePaymentAmount'),
}));
const readCreditCollection = (answer: JsonRecord) => ({
  ...readDays(answer),
  summary: isRecord(answer.summary)
    ? figuresIn(answer.summary, 'totalCollected', 'totalOutstanding', 'collectionRatePercent')
    : null,
});

const COLUMNS: ColumnsOf<typeof readDays> = [
  { key: 'collectionDate', labelKey: 'reports.collectionDate', day: true },
  { key: 'totalCollections', labelKey: 'reports.totalCollections', currency: true },
  { key: 'numberOfPayments', labelKey: 'reports.numberOfPayments', count: true },
  { key: 'averagePaymentAmount', labelKey: 'reports.avgPaymentAmount', currency: true },
];

/** What customers paid of what they owed, day by day. */
export default function CreditCollection(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { day, shortDay } = useChartTexts();
  const report = useReport('CreditCollection', readCreditCollection);
  const { summary } = report.view.answer;
  const { formatMoney } = report.money;
  const title = t('reports.creditCollection');
  return (
    <ReportPage
      {...props}
      title={title}
      report={report}
      columns={COLUMNS}
      figures={
        summary && (
          <KeyFigures
            label={title}
            figures={[
              { label: t('reports.totalCollected'), figure: formatMoney(summary.totalCollected), tone: 'earned' },
              { label: t('reports.totalOutstanding'), figure: formatMoney(summary.totalOutstanding), tone: 'owed' },
              { label: t('reports.collectionRate'), figure: `${(summary.collectionRatePercent ?? 0).toFixed(1)}%` },
            ]}
          />
        )
      }
      charts={(rows) => (
        <RowFigures
          title={title}
          rows={rows}
          nameOf={({ collectionDate }) => day(collectionDate)}
          shortNameOf={({ collectionDate }) => shortDay(collectionDate)}
          series={[{ name: t('reports.totalCollections'), of: ({ totalCollections }) => totalCollections }]}
        />
      )}
    />
  );
}
