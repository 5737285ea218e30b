import { Search } from 'lucide-react';
import { useDates } from '../../base/ShopProvider.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { DatePicker } from '../../kit/choices/DatePicker.tsx';
import { SearchableSelect } from '../../kit/choices/SearchableSelect.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { AuditDesk, AuditView } from './auditDesk.ts';
import { AUDIT_ACTION_FILTERS } from './auditWords.ts';

export function AuditFields({ desk, view }: { readonly desk: AuditDesk; readonly view: AuditView }) {
  const { t } = useLanguage();
  const today = useDates().todayKey();
  const { module, action, from, to } = view.filters;
  return (
    <>
      <SearchableSelect
        label={t('columns.module')}
        placeholder={t('settings.allModules')}
        clearLabel={t('settings.allModules')}
        options={view.modules.map(({ code, name }) => ({ value: String(code), label: name }))}
        value={module}
        onChange={(chosen) => desk.filter({ module: chosen })}
      />
      <Select
        label={t('columns.action')}
        options={AUDIT_ACTION_FILTERS.map(({ value, key }) => ({ value, text: t(key) }))}
        value={action}
        onChange={(chosen) => desk.filter({ action: chosen })}
      />
      <DatePicker
        label={t('settings.fromDatePlaceholder')}
        placeholder={t('settings.fromDatePlaceholder')}
        clearLabel={t('customers.clear')}
        max={today}
        value={from}
        onChange={desk.pickFrom}
      />
      <DatePicker
        label={t('settings.toDatePlaceholder')}
        placeholder={t('settings.toDatePlaceholder')}
        clearLabel={t('customers.clear')}
        min={from || undefined}
        max={today}
        value={to}
        onChange={(day) => desk.filter({ to: day })}
        open={view.isToOpen}
        onOpen={desk.openTo}
      />
      <div className="audit-buttons">
        <Button size="form" onClick={() => void desk.search()}>
          <Search />
          {t('common.search')}
        </Button>
        <Button kind="outline" size="form" onClick={() => void desk.reset()}>
          {t('settings.reset')}
        </Button>
      </div>
    </>
  );
}
