import { Fragment, useMemo } from 'react';
import { useDates } from '../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { type ReportRow, rowsOnPage } from '../frame/reportDesk.ts';
import { useReport } from '../frame/useReport.tsx';
import { CustomerBars } from './CustomerBars.tsx';
import { CustomerFilter } from './CustomerFilter.tsx';
import { settlementInvoiceNumbers } from './creditRows.ts';
import { askedCustomer } from './customerOptions.ts';
import { useCustomerOptions } from './useCustomerOptions.tsx';

const DATES_OPTIONAL = { datesOptional: true };
const INVOICES: ReportColumn = { key: 'invoiceNo', labelKey: 'orders.invoiceNo' };
const CELLS = { invoiceNo: Invoices };

/** What customers paid, and for which bills. */
export default function SettlementHistory(props: ReportScreenProps) {
  const { t } = useLanguage();
  const { formatDate } = useDates();
  const report = useReport('SettlementHistory', DATES_OPTIONAL);
  const customers = useCustomerOptions();
  const { desk, view } = report;
  const namesInvoices = rowsOnPage(view.allData, view).some((row) => settlementInvoiceNumbers(row).length > 0);
  const columns = useMemo(
    (): readonly ReportColumn[] => [
      { key: 'customerName', labelKey: 'columns.customer', typed: true },
      { key: 'paymentDate', labelKey: 'reports.paymentDate', write: ({ paymentDate }) => formatDate(paymentDate) },
      { key: 'paymentComment', labelKey: 'reports.paymentComment', typed: true },
      ...(namesInvoices ? [INVOICES] : []),
      { key: 'totalPaymentAmount', labelKey: 'reports.totalPaymentAmount', currency: true },
    ],
    [namesInvoices, formatDate],
  );
  return (
    <ReportPage
      {...props}
      title={t('reports.settlementHistory')}
      report={report}
      columns={columns}
      keepsRows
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
      table={{ cells: CELLS, promptKey: 'reports.selectFiltersPrompt' }}
      charts={(rows) => (
        <CustomerBars
          title={t('reports.settlementHistory')}
          rows={rows}
          series={[{ field: 'totalPaymentAmount', name: t('reports.totalPaymentAmount') }]}
        />
      )}
    />
  );
}

/** One payment may settle many bills; no number is broken. */
function Invoices(row: ReportRow) {
  const numbers = settlementInvoiceNumbers(row);
  if (numbers.length === 0) return '—';
  return (
    <span className="typed">
      {numbers.map((number, at) => (
        <Fragment key={number}>
          {at > 0 && ', '}
          <span className="num">{number}</span>
        </Fragment>
      ))}
    </span>
  );
}
