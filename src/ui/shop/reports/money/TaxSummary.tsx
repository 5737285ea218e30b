import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ColumnsOf } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';

const readTaxes = rowsBy((row) => ({
  ...textsIn(row, 'taxName', 'taxRate'), // text, because a rate may be "2.5 + 2.5"
  ...figuresIn(row, 'taxableAmount', 'taxCollected', 'refundTax', 'netTax'),
}));

const COLUMNS: ColumnsOf<typeof readTaxes> = [
  { key: 'taxName', labelKey: 'reports.taxName' },
  { key: 'taxRate', labelKey: 'reports.taxRate', count: true },
  { key: 'taxableAmount', labelKey: 'reports.taxableAmount', currency: true },
  { key: 'taxCollected', labelKey: 'reports.taxCollected', currency: true },
  { key: 'refundTax', labelKey: 'reports.refundTax', currency: true },
  { key: 'netTax', labelKey: 'reports.netTax', currency: true },
];

/** A row for each tax that the shop has set up. */
export default function TaxSummary(props: ReportScreenProps) {
  const { t } = useLanguage();
  const title = t('reports.taxSummary');
  return (
    <ReportPage
      {...props}
      title={title}
      report={useReport('TaxSummary', readTaxes)}
      columns={COLUMNS}
      charts={(rows) => (
        <RowFigures
          title={title}
          rows={rows}
          nameOf={({ taxName }) => taxName}
          series={[
            { name: t('reports.taxableAmount'), of: ({ taxableAmount }) => taxableAmount, look: 1 },
            { name: t('reports.netTax'), of: ({ netTax }) => netTax, look: 3 },
          ]}
        />
      )}
    />
  );
}
