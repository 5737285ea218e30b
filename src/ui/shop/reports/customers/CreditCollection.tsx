import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { isRecord, type JsonRecord } from '../../../../rules/values.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useReport } from '../frame/useReport.tsx';

const readDay = (row: JsonRecord) => ({
  ...textsIn(row, 'collectionDate'),
  ...figuresIn(row, 'totalCollections', 'numberOfPayments', 'averagePaymentAmount'),
});
const readSummary = (summary: JsonRecord) => figuresIn(summary, 'totalCollected', 'totalOutstanding', 'collectionRatePercent');
const readCreditCollection = (answer: JsonRecord) => ({
  ...rowsBy(readDay)(answer),
  summary: isRecord(answer.summary) ? readSummary(answer.summary) : null,
});

const COLUMNS: readonly ReportColumn<ReturnType<typeof readDay>>[] = [
  { key: 'collectionDate', labelKey: 'reports.collectionDate', day: true },
  { key: 'totalCollections', labelKey: 'reports.totalCollections', currency: true },
  { key: 'numberOfPayments', labelKey: 'reports.numberOfPayments', count: true },
  { key: 'averagePaymentAmount', labelKey: 'reports.avgPaymentAmount', currency: true },
];

/** What came in of what was owed, day by day. */
export default function CreditCollection(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { day, shortDay } = useChartTexts();
  const report = useReport('CreditCollection', readCreditCollection);
  const { summary } = report.view.answer;
  const title = t('reports.creditCollection');
  return (
    <ReportPage
      {...props}
      title={title}
      report={report}
      columns={COLUMNS}
      figures={summary && <Summary summary={summary} />}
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

function Summary({ summary }: { readonly summary: ReturnType<typeof readSummary> }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { totalCollected, totalOutstanding, collectionRatePercent } = summary;
  return (
    <KeyFigures
      label={t('reports.creditCollection')}
      figures={[
        { label: t('reports.totalCollected'), figure: formatMoney(totalCollected), tone: 'earned' },
        { label: t('reports.totalOutstanding'), figure: formatMoney(totalOutstanding), tone: 'owed' },
        { label: t('reports.collectionRate'), figure: `${(collectionRatePercent ?? 0).toFixed(1)}%` },
      ]}
    />
  );
}
