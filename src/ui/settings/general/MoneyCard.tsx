import { useMemo } from 'react';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { SearchableSelect } from '../../kit/choices/SearchableSelect.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { currencyOptions } from './currencyOptions.ts';
import type { GeneralDesk, GeneralSettingsView } from './generalDesk.ts';
import { timeZoneOptions } from './timeZoneOptions.ts';

export interface MoneyCardProps {
  readonly desk: Pick<GeneralDesk, 'set'>;
  readonly view: Pick<GeneralSettingsView, 'settings' | 'countries'>;
  readonly mayEdit: boolean;
}

const DECIMAL_OPTIONS = ['0', '1', '2', '3'];
const DATE_FORMAT_OPTIONS = ['DD/MM/YYYY', 'MM/DD/YYYY', 'YYYY-MM-DD'];

const asWritten = (values: readonly string[]) => values.map((value) => ({ value, text: value }));

/** How every till of the business writes amounts and days. */
export function MoneyCard({ desk, view: { settings, countries }, mayEdit }: MoneyCardProps) {
  const { t } = useLanguage();
  const { currencySymbol, decimalPlaces, dateFormat, timeZoneId } = settings;
  const currencies = useMemo(
    () =>
      currencyOptions(countries, currencySymbol, (symbol, currency) => t('settings.currencySavedSymbol', { symbol, currency })),
    [countries, currencySymbol, t],
  );
  const zones = timeZoneOptions(timeZoneId, t('settings.timeZoneOther', { id: timeZoneId }));

  const choose = (field: 'currencySymbol' | 'timeZoneId') => (value: string) => {
    if (value !== settings[field]) void desk.set({ [field]: value });
  };

  return (
    <Sheet title={t('settingsScreens.cardMoneyDates')} flush>
      <SettingsRow label={t('settings.currencySymbol')} helpText={t('settings.currencySymbolHelp')}>
        <SearchableSelect
          options={currencies}
          value={currencySymbol}
          onChange={choose('currencySymbol')}
          placeholder={t('settings.searchCurrency')}
          searchPlaceholder={t('settings.searchCurrency')}
          clearLabel={null}
          disabled={!mayEdit}
        />
      </SettingsRow>
      <SettingsRow label={t('settings.decimalPlaces')}>
        <Select
          value={String(decimalPlaces)}
          onChange={(decimals) => void desk.set({ decimalPlaces: Number(decimals) })}
          options={asWritten(DECIMAL_OPTIONS)}
          disabled={!mayEdit}
        />
      </SettingsRow>
      <SettingsRow label={t('settings.dateFormat')}>
        <Select
          value={dateFormat}
          onChange={(format) => void desk.set({ dateFormat: format })}
          options={asWritten(DATE_FORMAT_OPTIONS)}
          disabled={!mayEdit}
        />
      </SettingsRow>
      <SettingsRow label={t('settings.timeZone')} helpText={t('settings.timeZoneHelp')}>
        <SearchableSelect
          options={zones}
          value={timeZoneId}
          onChange={choose('timeZoneId')}
          placeholder={t('settings.timeZoneNotSet')}
          searchPlaceholder={t('settings.timeZoneSearch')}
          clearLabel={null}
          disabled={!mayEdit}
        />
      </SettingsRow>
    </Sheet>
  );
}
