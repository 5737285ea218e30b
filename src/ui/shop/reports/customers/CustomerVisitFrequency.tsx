import { useMemo } from 'react';
import { useDates } from '../../../base/ShopProvider.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { SharesChart } from '../frame/SharesChart.tsx';
import { useReport } from '../frame/useReport.tsx';
import { EarlierReturns } from './EarlierReturns.tsx';
import { spendingColumns, useSpendingCells } from './useSpendingCells.tsx';
import { bandCounts, bandLabel, groupByBand, VISIT_BANDS } from './visitBands.ts';

const DATES_OPTIONAL = { datesOptional: true };

/** Who comes how often, and who has stopped coming. */
export default function CustomerVisitFrequency(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('CustomerVisitFrequency', DATES_OPTIONAL);
  const cells = useSpendingCells('totalSpend', 'avgSpendPerVisit');
  const { desk, view } = report;
  const counts = bandCounts(view.responseExtra);
  return (
    <ReportPage
      {...props}
      title={t('reports.customerVisitFrequency')}
      report={report}
      columns={useColumns()}
      filters={{
        before: (
          <Select
            label={t('reports.frequencyBand')}
            value={String(view.extraParams.frequencyBand ?? '')}
            options={[{ value: '', labelKey: 'reports.all' } as const, ...VISIT_BANDS].map(({ value, labelKey }) => ({
              value: String(value),
              text: t(labelKey),
            }))}
            onChange={(frequencyBand) => desk.setExtraParams(frequencyBand === '' ? {} : { frequencyBand })}
          />
        ),
        onReset: () => desk.setExtraParams({}),
      }}
      figures={
        counts && (
          <KeyFigures
            label={t('reports.frequencyBand')}
            figures={counts.map(({ labelKey, count }) => ({ label: t(labelKey), figure: String(count) }))}
          />
        )
      }
      table={{ cells }}
      charts={(rows) => <SharesChart counts title={t('reports.chartVisitFrequencyDistribution')} slices={groupByBand(rows, t)} />}
      notes={<EarlierReturns view={view} />}
    />
  );
}

function useColumns(): readonly ReportColumn[] {
  const { t } = useLanguage();
  const { formatDate } = useDates();
  return useMemo(
    () => [
      { key: 'customerName', labelKey: 'columns.customer', typed: true },
      { key: 'totalVisits', labelKey: 'reports.totalVisits', count: true },
      { key: 'frequencyBand', labelKey: 'reports.frequencyBand', write: (row) => bandLabel(row, t) },
      ...spendingColumns('totalSpend'),
      { key: 'avgSpendPerVisit', labelKey: 'reports.avgPerBill', currency: true },
      {
        key: 'lastVisitDate',
        labelKey: 'reports.lastVisitDate',
        write: ({ lastVisitDate }) => formatDate(lastVisitDate),
      },
    ],
    [t, formatDate],
  );
}
