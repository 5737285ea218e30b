import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { withBusinessName } from '../frame/reportAnswer.ts';
import { SharesChart } from '../frame/SharesChart.tsx';
import { useGoodsReport } from './useGoodsReport.tsx';

export default function SalesByCategory(props: ReportScreenProps) {
  const { t } = useLanguage();
  const goods = useGoodsReport('salesByCategory');
  const ofSeveral = goods.report.view.origin.businesses !== null;
  return (
    <ReportPage
      {...props}
      {...goods}
      title={t('reports.salesByCategory')}
      charts={(rows) => (
        <SharesChart
          ring
          title={t('reports.chartCategoryBreakdown')}
          slices={rows.map((row) => ({
            name: ofSeveral ? withBusinessName(row.categoryName, row) : row.categoryName,
            value: row.netSale,
          }))}
        />
      )}
    />
  );
}
