import { useMemo } from 'react';
import { isRecord, numberOf } from '../../../../rules/values.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { BarChart } from '../../../kit/charts/BarChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useReport } from '../frame/useReport.tsx';

/** What came in of what was owed, day by day. */
export default function CreditCollection(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { formatDate } = useDates();
  const report = useReport('CreditCollection');
  const { summary } = report.view.responseExtra;
  const columns = useMemo(
    (): readonly ReportColumn[] => [
      {
        key: 'collectionDate',
        labelKey: 'reports.collectionDate',
        write: ({ collectionDate }) => formatDate(collectionDate),
      },
      { key: 'totalCollections', labelKey: 'reports.totalCollections', currency: true },
      { key: 'numberOfPayments', labelKey: 'reports.numberOfPayments', count: true },
      { key: 'averagePaymentAmount', labelKey: 'reports.avgPaymentAmount', currency: true },
    ],
    [formatDate],
  );
  return (
    <ReportPage
      {...props}
      title={t('reports.creditCollection')}
      report={report}
      columns={columns}
      figures={isRecord(summary) && <Summary summary={summary} />}
      charts={(rows) => <CollectionChart rows={rows} />}
    />
  );
}

function Summary({ summary: { totalCollected, totalOutstanding, collectionRatePercent } }: { readonly summary: ReportRow }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return (
    <KeyFigures
      label={t('reports.creditCollection')}
      figures={[
        { label: t('reports.totalCollected'), figure: formatMoney(numberOf(totalCollected)), tone: 'earned' },
        { label: t('reports.totalOutstanding'), figure: formatMoney(numberOf(totalOutstanding)), tone: 'owed' },
        { label: t('reports.collectionRate'), figure: `${numberOf(collectionRatePercent).toFixed(1)}%` },
      ]}
    />
  );
}

function CollectionChart({ rows }: { readonly rows: readonly ReportRow[] }) {
  const { t } = useLanguage();
  const { day, shortDay, shortMoney, wholeMoney } = useChartTexts();
  const title = t('reports.creditCollection');
  return (
    <ChartFrame title={title}>
      <BarChart
        label={title}
        names={rows.map(({ collectionDate }) => day(collectionDate))}
        shortNames={rows.map(({ collectionDate }) => shortDay(collectionDate))}
        series={[{ name: t('reports.totalCollections'), values: rows.map(({ totalCollections }) => numberOf(totalCollections)) }]}
        short={shortMoney}
        whole={wholeMoney}
      />
    </ChartFrame>
  );
}
