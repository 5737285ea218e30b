import { useMemo, useState } from 'react';
import { type ReportAnswer, rowsBy } from '../../../../rules/shop/reports/reportFields.ts';
import { BILL_SOURCE_FILTER_OPTIONS } from '../../../base/bills/billSource.ts';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import type { Option } from '../../../kit/choices/lists/searchList.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { SourceBadge } from '../../customers/collect/SourceBadge.tsx';
import type { BusinessChoice } from '../frame/businessChoice.ts';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { type ReportView, rowsOnPage } from '../frame/reportDesk.ts';
import { useReport } from '../frame/useReport.tsx';
import { CustomerFilter } from './CustomerFilter.tsx';
import { createLedgerFilters, isFromSource, type LedgerRow, readLedgerRow } from './ledgerFilters.ts';
import { useCustomerOptions } from './useCustomerFilter.tsx';

const OPTIONS = { datesOptional: true, autoSearch: false, businessFilterKey: 'customerLedgerHistory' } as const;
const ALL = 'all'; // a toggle with an empty value never looks selected
const CELLS = { orderSource: (row: LedgerRow) => <SourceBadge row={row} /> };

/** The ledger entries of one customer, or of all. */
export default function CustomerLedgerHistory(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('CustomerLedgerHistory', rowsBy(readLedgerRow), OPTIONS);
  const { desk, view, businessFilter } = report;
  const [filters] = useState(() => createLedgerFilters(desk));
  const customers = useCustomerOptions();
  const columns = useColumns(view, customers);

  const chooseBusiness = (choice: BusinessChoice) => {
    if (choice !== businessFilter.currentId) filters.chooseCustomer(''); // the chosen customer belongs to the current business
    businessFilter.setChoice(choice);
  };
  return (
    <ReportPage
      {...props}
      title={t('reports.customerLedgerHistory')}
      report={{ ...report, businessFilter: { ...businessFilter, setChoice: chooseBusiness } }}
      columns={columns}
      keepsRows
      filters={{
        onSearch: filters.noteSearch,
        onReset: filters.clear,
        before: (
          <>
            <CustomerFilter
              options={customers}
              asked={view.extraParams}
              onChange={filters.chooseCustomer}
              ofOtherShop={businessFilter.isNonCurrent}
            />
            <SegmentedChoice
              label={t('orders.source')}
              options={BILL_SOURCE_FILTER_OPTIONS.map(({ value, labelKey }) => ({ value: value || ALL, text: t(labelKey) }))}
              value={String(view.extraParams.orderSource ?? ALL)}
              onChange={filters.chooseSource}
            />
          </>
        ),
      }}
      table={{
        cells: CELLS,
        shows: (row) => isFromSource(row, view.extraParams),
        emptyKey: view.answer.rows.length === 0 ? 'reports.noRowsForPeriod' : 'orders.noOrdersMatch',
        promptKey: 'reports.selectCustomerDatePrompt',
      }}
    />
  );
}

function useColumns(view: ReportView<ReportAnswer<LedgerRow>>, customers: readonly Option[]): readonly ReportColumn<LedgerRow>[] {
  const ofAll = view.extraParams.customerId === undefined;
  const namesInvoices = rowsOnPage(view).some(({ invoiceNo }) => invoiceNo !== '');
  return useMemo(() => {
    const nameOf = ({ customerName, customerId }: LedgerRow) =>
      customerName || (customers.find(({ value }) => value === customerId)?.label ?? '');
    return [
      { key: 'date', labelKey: 'columns.date', day: true },
      ...(ofAll ? [{ key: 'customerName', labelKey: 'columns.customer', typed: true, write: nameOf } as const] : []),
      { key: 'reason', labelKey: 'reports.reason', typed: true },
      ...(namesInvoices ? [{ key: 'invoiceNo', labelKey: 'orders.invoiceNo' } as const] : []),
      { key: 'orderSource', labelKey: 'orders.source', aboutKey: 'reports.info.source' },
      { key: 'credit', labelKey: 'payment.toReceive', currency: true },
      { key: 'debit', labelKey: 'payment.toPay', currency: true },
      { key: 'runningBalance', labelKey: 'reports.runningBalance', currency: true },
    ];
  }, [ofAll, namesInvoices, customers]);
}
