import { useMemo } from 'react';
import { loyaltyFiguresOf, readLoyaltyTotals } from '../../../../rules/shop/reports/profitView.ts';
import { salesSplitOf } from '../../../../rules/shop/reports/salesSplit.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { KeyValueList } from '../../../kit/data/KeyValueList.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportInfoPopover } from '../frame/ReportInfoPopover.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { partOf, type ReportView } from '../frame/reportDesk.ts';
import { infoKeysOf } from '../frame/reportInfo.ts';
import { useReport } from '../frame/useReport.tsx';
import { DailySummaryCard } from './DailySummaryCard.tsx';
import { dayColumns, dayTotals } from './dayColumns.ts';
import { SalesTrendChart } from './SalesTrendChart.tsx';

/** A row a day: the report that an owner opens first. */
export default function DayWiseSales(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { formatDate } = useDates();
  const report = useReport('DayWiseSales', { businessFilterKey: 'dayWiseSales' });
  const { view, money } = report;
  const { allData, responseExtra, currentPage, pageSize, answered, isLoading } = view;
  const hasLoyalty =
    loyaltyFiguresOf(readLoyaltyTotals(partOf(responseExtra, 'loyalty')), money.getMoneyDecimals())?.shown === true;
  const firstRow = (currentPage - 1) * pageSize;
  const columns = useMemo(
    () => dayColumns(allData.slice(firstRow, firstRow + 1), hasLoyalty, formatDate),
    [allData, firstRow, hasLoyalty, formatDate],
  );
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
          {answered && <DailySummaryCard scope={answered} />}
          {!isLoading && <SourceSplit view={view} />}
        </>
      }
      breakdown={totals}
      charts={(rows) => <SalesTrendChart rows={rows} />}
    />
  );
}

/** Over the counter and from the online store, where the server knows. */
function SourceSplit({ view: { allData, responseExtra } }: { readonly view: ReportView }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const split = salesSplitOf(allData, responseExtra);
  return (
    split && (
      <Sheet title={t('reports.sourceSplitTitle')}>
        <KeyValueList
          facts={[
            { label: t('reports.onlineSales'), value: <Money amount={formatMoney(split.online)} /> },
            { label: t('reports.counterSales'), value: <Money amount={formatMoney(split.counter)} /> },
          ]}
        />
      </Sheet>
    )
  );
}
