import { numberOf, text } from '../../../../rules/values.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { isMultiBusinessReply } from '../frame/businessChoice.ts';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportRow } from '../frame/reportDesk.ts';
import { SharesChart } from '../frame/SharesChart.tsx';
import { useGoodsReport } from './useGoodsReport.tsx';

export default function SalesByCategory(props: ReportScreenProps) {
  const { t } = useLanguage();
  const goods = useGoodsReport('salesByCategory');
  const ofSeveral = isMultiBusinessReply(goods.report.view.responseExtra);
  return (
    <ReportPage
      {...props}
      {...goods}
      title={t('reports.salesByCategory')}
      charts={(rows) => (
        <SharesChart
          ring
          title={t('reports.chartCategoryBreakdown')}
          slices={rows.map((row) => ({ name: nameOf(row, ofSeveral), value: numberOf(row.netSale) }))}
        />
      )}
    />
  );
}

/** Two shops may have a category of one name. */
function nameOf({ categoryName, businessName }: ReportRow, ofSeveral: boolean): string {
  const business = ofSeveral ? text(businessName) : null;
  return `${categoryName ?? ''}${business === null ? '' : ` (${business})`}`;
}
