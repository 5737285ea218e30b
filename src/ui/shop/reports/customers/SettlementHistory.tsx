import { Fragment, useMemo } from 'react';
import { rowsBy } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { cutAxisLabel } from '../frame/chartTexts.ts';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import { RowFigures } from '../frame/RowFigures.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { rowsOnPage } from '../frame/reportDesk.ts';
import { useReport } from '../frame/useReport.tsx';
import { readSettlement, type Settlement } from './creditRows.ts';
import { useCustomerFilter } from './useCustomerFilter.tsx';

const DATES_OPTIONAL = { datesOptional: true };
const INVOICES: ReportColumn<Settlement> = { key: 'invoiceNumbers', labelKey: 'orders.invoiceNo' };
const CELLS = { invoiceNumbers: Invoices };

/** What customers paid, and for which bills. */
export default function SettlementHistory(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('SettlementHistory', rowsBy(readSettlement), DATES_OPTIONAL);
  const namesInvoices = rowsOnPage(report.view).some(({ invoiceNumbers }) => invoiceNumbers.length > 0);
  const columns = useMemo(
    (): readonly ReportColumn<Settlement>[] => [
      { key: 'customerName', labelKey: 'columns.customer', typed: true },
      { key: 'paymentDate', labelKey: 'reports.paymentDate', day: true },
      { key: 'paymentComment', labelKey: 'reports.paymentComment', typed: true },
      ...(namesInvoices ? [INVOICES] : []),
      { key: 'totalPaymentAmount', labelKey: 'reports.totalPaymentAmount', currency: true },
    ],
    [namesInvoices],
  );
  return (
    <ReportPage
      {...props}
      title={t('reports.settlementHistory')}
      report={report}
      columns={columns}
      keepsRows
      filters={useCustomerFilter(report)}
      table={{ cells: CELLS, promptKey: 'reports.selectFiltersPrompt' }}
      charts={(rows) => (
        <RowFigures
          title={t('reports.settlementHistory')}
          rows={rows}
          nameOf={({ customerName }) => customerName}
          shortNameOf={({ customerName }) => cutAxisLabel(customerName)}
          series={[{ name: t('reports.totalPaymentAmount'), of: ({ totalPaymentAmount }) => totalPaymentAmount }]}
        />
      )}
    />
  );
}

/** One payment may settle many bills; each invoice number stays in one piece. */
function Invoices({ invoiceNumbers: numbers }: Settlement) {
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
