import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { SharesChart } from '../frame/SharesChart.tsx';
import { useReport } from '../frame/useReport.tsx';
import { EarlierReturns } from './EarlierReturns.tsx';
import { SPENDING_COLUMNS } from './spending.ts';
import { SPENDING_CELLS } from './spendingCells.tsx';
import { bandLabel, groupByBand, readVisitFrequency, VISIT_BANDS, type Visitor } from './visitBands.ts';

const DATES_OPTIONAL = { datesOptional: true };
const COLUMNS: readonly ReportColumn<Visitor>[] = [
  { key: 'customerName', labelKey: 'columns.customer', typed: true },
  { key: 'totalVisits', labelKey: 'reports.totalVisits', count: true },
  { key: 'frequencyBand', labelKey: 'reports.frequencyBand', write: bandLabel },
  ...SPENDING_COLUMNS,
  { key: 'averageBill', labelKey: 'reports.avgPerBill', currency: true, gapsShow: true },
  { key: 'lastVisitDate', labelKey: 'reports.lastVisitDate', day: true },
];

/** Who comes how often, and who has stopped coming. */
export default function CustomerVisitFrequency(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('CustomerVisitFrequency', readVisitFrequency, DATES_OPTIONAL);
  const { desk, view } = report;
  const { bandCounts } = view.answer;
  return (
    <ReportPage
      {...props}
      title={t('reports.customerVisitFrequency')}
      report={report}
      columns={COLUMNS}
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
        bandCounts && (
          <KeyFigures
            label={t('reports.frequencyBand')}
            figures={bandCounts.map(({ labelKey, count }) => ({ label: t(labelKey), figure: String(count) }))}
          />
        )
      }
      table={{ cells: SPENDING_CELLS }}
      charts={(rows) => <SharesChart counts title={t('reports.chartVisitFrequencyDistribution')} slices={groupByBand(rows, t)} />}
      notes={<EarlierReturns view={view} />}
    />
  );
}
