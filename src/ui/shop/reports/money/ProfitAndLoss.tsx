import { useEffect, useMemo } from 'react';
import { loyaltyFiguresOf, readLoyaltyTotals } from '../../../../rules/shop/reports/profitView.ts';
import { isRecord } from '../../../../rules/values.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { isMultiBusinessReply } from '../frame/businessChoice.ts';
import { ReportInfoPopover } from '../frame/ReportInfoPopover.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { partOf } from '../frame/reportDesk.ts';
import { infoKeysOf } from '../frame/reportInfo.ts';
import { useReport } from '../frame/useReport.tsx';
import { createLoyaltyCostDesk } from './loyaltyCostDesk.ts';
import { ProfitAndLossChart } from './ProfitAndLossChart.tsx';
import { ProfitOverview } from './ProfitOverview.tsx';
import { GOODS_COLUMNS, PL_VIEWS, ProfitBy, shopColumns } from './profitColumns.ts';
import { profitFigures } from './profitFigures.ts';

const OPTIONS = { businessFilterKey: 'profitAndLoss', extraParams: { groupBy: ProfitBy.OVERVIEW } } as const;

/** What the days have earned: as one sum, or by what was sold. */
export default function ProfitAndLoss(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { calls, log } = useShop();
  const report = useReport('ProfitAndLoss', OPTIONS);
  const { desk, view, money } = report;
  const decimals = money.getMoneyDecimals();
  const { extraParams, responseExtra, answered, isLoading } = view;
  const isOverview = extraParams.groupBy === ProfitBy.OVERVIEW;
  const overview = isOverview && isRecord(responseExtra.overview) ? responseExtra.overview : null;

  const [costDesk, { cost }] = useDesk(() => createLoyaltyCostDesk({ reports: calls.reports, log }));
  useEffect(() => void costDesk.follow(overview, answered), [costDesk, overview, answered]);
  const figures = overview && profitFigures(overview, decimals, cost);

  const total = partOf(responseExtra, isRecord(responseExtra.total) ? 'total' : 'overview');
  const ofShops = loyaltyFiguresOf(readLoyaltyTotals(total), decimals)?.shown === true;
  const breakdown = useMemo(() => shopColumns(total, ofShops), [total, ofShops]);
  return (
    <ReportPage
      {...props}
      title={t('reports.profitAndLoss')}
      report={report}
      columns={GOODS_COLUMNS}
      how={
        <ReportInfoPopover
          screen="profitAndLoss"
          fields={figures?.fields ?? infoKeysOf(GOODS_COLUMNS)}
          showLoyalty={figures?.hasLoyalty === true}
        />
      }
      filters={{
        after: (
          <Select
            label={t('reports.plView')}
            value={String(extraParams.groupBy)}
            options={PL_VIEWS.map(([value, key]) => ({ value: String(value), text: t(key) }))}
            onChange={(value) => {
              desk.setExtraParams({ groupBy: Number(value) });
              void desk.search();
            }}
          />
        ),
      }}
      figures={isOverview && (figures || isLoading) && <ProfitOverview figures={figures} isLoading={isLoading} />}
      breakdown={breakdown}
      charts={(rows) => (
        <ProfitAndLossChart
          rows={rows}
          withBusiness={extraParams.groupBy === ProfitBy.CATEGORY && isMultiBusinessReply(responseExtra)}
        />
      )}
      withoutTable={isOverview && (overview !== null || isLoading)}
      exportsAnyway={overview !== null}
      table={{ withBusiness: true }}
    />
  );
}
