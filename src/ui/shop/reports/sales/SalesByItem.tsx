import { numberOf } from '../../../../rules/values.ts';
import { RowChart } from '../../../kit/charts/RowChart.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ChartFrame } from '../frame/ChartFrame.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportRow } from '../frame/reportDesk.ts';
import { cutAxisLabel } from '../frame/reportTexts.ts';
import { useChartTexts } from '../frame/useChartTexts.tsx';
import { useGoodsReport } from './useGoodsReport.tsx';

export default function SalesByItem(props: ReportScreenProps) {
  const { t } = useLanguage();
  return (
    <ReportPage
      {...props}
      {...useGoodsReport('salesByItem')}
      title={t('reports.salesByItem')}
      charts={(rows) => <ItemSalesChart rows={rows} />}
    />
  );
}

function ItemSalesChart({ rows }: { readonly rows: readonly ReportRow[] }) {
  const { t } = useLanguage();
  const { shortMoney, wholeMoney } = useChartTexts();
  const names = rows.map(({ productName }) => String(productName ?? ''));
  const title = t('reports.salesByItem');
  return (
    <ChartFrame title={title}>
      <RowChart
        label={title}
        names={names}
        shortNames={names.map(cutAxisLabel)}
        series={{ name: t('reports.netSale'), values: rows.map(({ netSale }) => numberOf(netSale)), look: 1 }}
        short={shortMoney}
        whole={wholeMoney}
      />
    </ChartFrame>
  );
}
