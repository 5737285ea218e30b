import { useMemo } from 'react';
import { loyaltyFiguresOf } from '../../../../rules/shop/reports/profitView.ts';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { KeyValueList } from '../../../kit/data/KeyValueList.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportInfoPopover } from '../frame/ReportInfoPopover.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { rowsOnPage } from '../frame/reportDesk.ts';
import { infoKeysOf } from '../frame/reportInfo.ts';
import { useReport } from '../frame/useReport.tsx';
import { DailySummaryCard } from './DailySummaryCard.tsx';
import { dayColumns, dayTotals, readDayWiseSales } from './dayWiseReport.ts';
import { SalesTrendChart } from './SalesTrendChart.tsx';

/** The sales of each day: the report that an owner opens first. */
export default function DayWiseSales(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('DayWiseSales', readDayWiseSales, { businessFilterKey: 'dayWiseSales' });
  const { view, money } = report;
  const { answer, answered, isLoading } = view;
  const { split } = answer;
  const hasLoyalty = loyaltyFiguresOf(answer.loyalty, money.getMoneyDecimals())?.shown === true;
  const [first] = rowsOnPage(view);
  const columns = useMemo(() => dayColumns(first, hasLoyalty), [first, hasLoyalty]);
  const totals = useMemo(() => dayTotals(hasLoyalty), [hasLoyalty]);
  return (
    <ReportPage
      {...props}
      title={t('reports.dayWiseSales')}
      report={report}
      columns={columns}
      how={<ReportInfoPopover screen="dayWiseSales" fields={infoKeysOf(columns)} showLoyalty={hasLoyalty} />}
      figures={
        <>
          <DailySummaryCard answered={answered} businessIds={report.businessFilter.businessIds} />
          {!isLoading && split && (
            <Sheet title={t('reports.sourceSplitTitle')}>
              <KeyValueList
                facts={[
                  { label: t('reports.onlineSales'), value: <Money amount={money.formatMoney(split.online)} /> },
                  { label: t('reports.counterSales'), value: <Money amount={money.formatMoney(split.counter)} /> },
                ]}
              />
            </Sheet>
          )}
        </>
      }
      breakdown={totals}
      charts={(rows) => <SalesTrendChart rows={rows} />}
    />
  );
}
