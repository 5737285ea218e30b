import { useEffect, useMemo } from 'react';
import { loyaltyFiguresOf } from '../../../../rules/shop/reports/profitView.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportInfoPopover } from '../frame/ReportInfoPopover.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { BUSINESS_COLUMN } from '../frame/reportColumn.ts';
import { infoKeysOf } from '../frame/reportInfo.ts';
import { useReport } from '../frame/useReport.tsx';
import { createLoyaltyCostDesk } from './loyaltyCostDesk.ts';
import { ProfitAndLossChart } from './ProfitAndLossChart.tsx';
import { ProfitOverview } from './ProfitOverview.tsx';
import { GOODS_COLUMNS, PL_VIEWS, ProfitBy, readProfitAndLoss, shopColumns } from './profitColumns.ts';
import { profitFigures } from './profitFigures.ts';

const GOODS_OF_SEVERAL = GOODS_COLUMNS.toSpliced(1, 0, BUSINESS_COLUMN);
const OPTIONS = { businessFilterKey: 'profitAndLoss', extraParams: { groupBy: ProfitBy.OVERVIEW } } as const;

/** The profit or loss of the chosen days, as one calculation or for each product or category. */
export default function ProfitAndLoss(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { calls, log } = useShop();
  const report = useReport('ProfitAndLoss', readProfitAndLoss, OPTIONS);
  const { desk, view, money } = report;
  const decimals = money.getMoneyDecimals();
  const { extraParams, answer, origin, answered, isLoading } = view;
  const ofSeveral = origin.businesses !== null;
  const isOverview = extraParams.groupBy === ProfitBy.OVERVIEW;
  const overview = isOverview ? answer.overview : null;

  const [costDesk, { cost }] = useDesk(() => createLoyaltyCostDesk({ reports: calls.reports, log }));
  useEffect(() => void costDesk.follow(overview, answered), [costDesk, overview, answered]);
  const figures = overview && profitFigures(overview, decimals, cost);

  const { total } = answer;
  const ofShops = loyaltyFiguresOf(total, decimals)?.shown === true;
  const breakdown = useMemo(() => shopColumns(total, ofShops), [total, ofShops]);
  return (
    <ReportPage
      {...props}
      title={t('reports.profitAndLoss')}
      report={report}
      columns={ofSeveral ? GOODS_OF_SEVERAL : GOODS_COLUMNS}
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
      charts={(rows) => <ProfitAndLossChart rows={rows} withBusiness={extraParams.groupBy === ProfitBy.CATEGORY && ofSeveral} />}
      withoutTable={isOverview && (overview !== null || isLoading)}
      exportsAnyway={overview !== null}
    />
  );
}
