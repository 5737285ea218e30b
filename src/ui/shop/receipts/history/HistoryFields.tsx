import { billRightsOf } from '../../../../rules/session/billRights.ts';
import { BILL_SOURCE_FILTER_OPTIONS } from '../../../base/bills/billSource.ts';
import { useDates } from '../../../base/ShopProvider.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { SearchableSelect } from '../../../kit/choices/SearchableSelect.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { SearchInput } from '../../../kit/fields/SearchInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import type { HistoryDesk, HistoryView } from './historyDesk.ts';

export function HistoryFields({ view, desk }: { readonly view: HistoryView; readonly desk: HistoryDesk }) {
  const { t } = useLanguage();
  const today = useDates().todayKey();
  const { canViewAllBills } = billRightsOf(useAuth().hasPermission);
  const { filters, typed, customers, employees } = view;
  const { fromDate, toDate } = filters;
  return (
    <>
      <SearchableSelect
        label={t('columns.customer')}
        placeholder={t('orders.customerPlaceholder')}
        clearLabel={t('orders.customerPlaceholder')}
        nothingFound={t('orders.noCustomers')}
        options={customers}
        value={filters.customerId}
        onChange={(customerId) => desk.filter({ customerId })}
      />
      <Select
        label={t('orders.source')}
        options={BILL_SOURCE_FILTER_OPTIONS.map(({ value, labelKey }) => ({ value, text: t(labelKey) }))}
        value={filters.source}
        onChange={(source) => desk.filter({ source })}
      />
      {canViewAllBills && (
        <SearchableSelect
          label={t('orders.createdBy')}
          placeholder={t('orders.employeePlaceholder')}
          clearLabel={t('orders.employeePlaceholder')}
          nothingFound={t('orders.noEmployees')}
          options={employees}
          value={filters.employeeId}
          onChange={(employeeId) => desk.filter({ employeeId })}
        />
      )}
      <DatePicker
        label={t('orders.fromDate')}
        placeholder={t('orders.fromDate')}
        clearLabel={t('customers.clear')}
        max={toDate || today}
        value={fromDate}
        onChange={(day) => desk.filter({ fromDate: day })}
      />
      <DatePicker
        label={t('orders.toDate')}
        placeholder={t('orders.toDate')}
        clearLabel={t('customers.clear')}
        min={fromDate || undefined}
        max={today}
        value={toDate}
        onChange={(day) => desk.filter({ toDate: day })}
      />
      <SearchInput
        size="form"
        autoFocus
        label={t('orders.searchReceiptOrInvoiceNo')}
        placeholder={t('orders.searchReceiptOrInvoiceNo')}
        clearLabel={t('customers.clear')}
        value={typed}
        onChange={desk.type}
      />
    </>
  );
}
