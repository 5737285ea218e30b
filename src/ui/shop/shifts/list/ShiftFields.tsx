import { billRightsOf } from '../../../../rules/session/billRights.ts';
import { useDates } from '../../../base/ShopProvider.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { SearchableSelect } from '../../../kit/choices/SearchableSelect.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import type { ShiftListDesk, ShiftListView } from './shiftListDesk.ts';

export function ShiftFields({ desk, view }: { readonly desk: ShiftListDesk; readonly view: ShiftListView }) {
  const { t } = useLanguage();
  const today = useDates().todayKey();
  const { canViewAllBills } = billRightsOf(useAuth().hasPermission);
  const { employee, status, from, to } = view.filters;
  return (
    <>
      {canViewAllBills && (
        <SearchableSelect
          label={t('shift.employee')}
          placeholder={`${t('shift.employee')}: ${t('shift.all')}`}
          clearLabel={t('shift.all')}
          nothingFound={t('orders.noEmployees')}
          options={view.employees.map((name) => ({ value: name, label: name }))}
          value={employee}
          onChange={(name) => desk.filter({ employee: name })}
        />
      )}
      <Select
        label={t('columns.status')}
        options={[
          { value: '', text: `${t('columns.status')}: ${t('shift.all')}` },
          { value: 'closed', text: t('shift.closed') },
          { value: 'open', text: t('shift.open') },
        ]}
        value={status}
        onChange={(chosen) => desk.filter({ status: chosen })}
      />
      <DatePicker
        label={t('shift.fromDate')}
        placeholder={t('shift.fromDate')}
        clearLabel={t('customers.clear')}
        max={to || today}
        value={from}
        onChange={(day) => desk.filter({ from: day })}
      />
      <DatePicker
        label={t('shift.toDate')}
        placeholder={t('shift.toDate')}
        clearLabel={t('customers.clear')}
        min={from || undefined}
        max={today}
        value={to}
        onChange={(day) => desk.filter({ to: day })}
      />
    </>
  );
}
