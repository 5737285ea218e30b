import { useMemo } from 'react';
import { useDates } from '../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { useReport } from '../frame/useReport.tsx';
import { CustomerBars } from './CustomerBars.tsx';
import { CustomerFilter } from './CustomerFilter.tsx';
import { hasReturnedFigures, outstandingScopeKey } from './creditRows.ts';
import { askedCustomer } from './customerOptions.ts';
import { useCustomerOptions } from './useCustomerOptions.tsx';

const DATES_OPTIONAL = { datesOptional: true };
const [GREEN, RED, GREY] = [0, 3, 7];

/** Who owes the shop, and how it came to that. */
export default function OutstandingCredit(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { formatDate } = useDates();
  const report = useReport('OutstandingCreditSummary', DATES_OPTIONAL);
  const customers = useCustomerOptions();
  const { desk, view } = report;
  const tellsReturned = hasReturnedFigures(view.allData);
  const paidKey = tellsReturned ? 'reports.creditPaid' : 'reports.creditPaidOrReturned';
  const columns = useMemo(
    (): readonly ReportColumn[] => [
      { key: 'customerName', labelKey: 'columns.customer', typed: true },
      { key: 'totalCredit', labelKey: 'reports.givenOnCredit', currency: true },
      { key: 'totalPaid', labelKey: paidKey, currency: true },
      ...(tellsReturned ? [{ key: 'totalReturned', labelKey: 'reports.creditReturned', currency: true } as const] : []),
      { key: 'outstandingBalance', labelKey: 'reports.stillOwed', currency: true },
      {
        key: 'lastPaymentDate',
        labelKey: 'reports.lastPaymentDate',
        write: ({ lastPaymentDate }) => formatDate(lastPaymentDate),
      },
    ],
    [tellsReturned, paidKey, formatDate],
  );
  return (
    <ReportPage
      {...props}
      title={t('reports.outstandingCredit')}
      report={report}
      columns={columns}
      filters={{
        before: (
          <CustomerFilter
            options={customers}
            asked={view.extraParams}
            onChange={(customerId) => desk.setExtraParams(askedCustomer(customerId))}
          />
        ),
        onReset: () => desk.setExtraParams({}),
      }}
      figures={<p className="note">{t(outstandingScopeKey(view))}</p>}
      charts={(rows) => (
        <CustomerBars
          title={t('reports.chartCreditOverview')}
          rows={rows}
          series={[
            { field: 'totalPaid', name: t(paidKey), look: GREEN },
            ...(tellsReturned ? [{ field: 'totalReturned', name: t('reports.creditReturned'), look: GREY }] : []),
            { field: 'outstandingBalance', name: t('reports.stillOwed'), look: RED },
          ]}
        />
      )}
    />
  );
}
