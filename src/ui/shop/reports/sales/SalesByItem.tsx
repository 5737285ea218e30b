import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import { useGoodsReport } from './useGoodsReport.tsx';

export default function SalesByItem(props: ReportScreenProps) {
  const { t } = useLanguage();
  const title = t('reports.salesByItem');
  return (
    <ReportPage
      {...props}
      {...useGoodsReport('salesByItem')}
      title={title}
      charts={(rows) => (
        <RowFigures
          listed
          title={title}
          rows={rows}
          nameOf={({ productName }) => productName}
          series={[{ name: t('reports.netSale'), of: ({ netSale }) => netSale, look: 1 }]}
        />
      )}
    />
  );
}
