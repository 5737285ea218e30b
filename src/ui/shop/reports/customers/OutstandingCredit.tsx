import { useMemo } from 'react';
import { rowsBy } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { cutAxisLabel } from '../frame/chartTexts.ts';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';
import { type Debtor, hasReturnedFigures, outstandingScopeKey, readDebtor } from './creditRows.ts';
import { useCustomerFilter } from './useCustomerFilter.tsx';

const DATES_OPTIONAL = { datesOptional: true };
const [GREEN, RED, GREY] = [0, 3, 7];

/** The customers who owe the shop money, and how each balance came about. */
export default function OutstandingCredit(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('OutstandingCreditSummary', rowsBy(readDebtor), DATES_OPTIONAL);
  const tellsReturned = hasReturnedFigures(report.view.answer.rows);
  const paidKey = tellsReturned ? 'reports.creditPaid' : 'reports.creditPaidOrReturned';
  const columns = useMemo(
    (): readonly ReportColumn<Debtor>[] => [
      { key: 'customerName', labelKey: 'columns.customer', typed: true },
      { key: 'totalCredit', labelKey: 'reports.givenOnCredit', currency: true },
      { key: 'totalPaid', labelKey: paidKey, currency: true },
      ...(tellsReturned ? [{ key: 'totalReturned', labelKey: 'reports.creditReturned', currency: true } as const] : []),
      { key: 'outstandingBalance', labelKey: 'reports.stillOwed', currency: true },
      { key: 'lastPaymentDate', labelKey: 'reports.lastPaymentDate', day: true },
    ],
    [tellsReturned, paidKey],
  );
  return (
    <ReportPage
      {...props}
      title={t('reports.outstandingCredit')}
      report={report}
      columns={columns}
      filters={useCustomerFilter(report)}
      figures={<p className="note">{t(outstandingScopeKey(report.view))}</p>}
      charts={(rows) => (
        <RowFigures
          stacked
          title={t('reports.chartCreditOverview')}
          rows={rows}
          nameOf={({ customerName }) => customerName}
          shortNameOf={({ customerName }) => cutAxisLabel(customerName)}
          series={[
            { name: t(paidKey), of: ({ totalPaid }) => totalPaid, look: GREEN },
            ...(tellsReturned
              ? [{ name: t('reports.creditReturned'), of: ({ totalReturned }: Debtor) => totalReturned, look: GREY }]
              : []),
            { name: t('reports.stillOwed'), of: ({ outstandingBalance }) => outstandingBalance, look: RED },
          ]}
        />
      )}
    />
  );
}
