import { CalendarDays } from 'lucide-react';
import { useState } from 'react';
import { useDates } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { CloseButton } from '../../../kit/buttons/CloseButton.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ALL_DAYS, type DayRange } from './entryDays.ts';

export interface AccountDaysProps {
  readonly range: DayRange;
  readonly onChange: (range: DayRange) => void;
  readonly shown: number;
  readonly total: number;
}

/** Chooses the days of the account that are shown. */
export function AccountDays({ range, onChange, shown, total }: AccountDaysProps) {
  const { t } = useLanguage();
  const { formatShortDate, todayKey } = useDates();
  const [isOpen, setOpen] = useState(false);
  const { from, to } = range;
  const isSet = from !== '' || to !== '';
  const end = (day: string) => (day === '' ? '…' : formatShortDate(day));
  return (
    <div className="accountDays">
      <div className="toolbar">
        <Button kind="outline" size="row" on={isSet} aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          <CalendarDays />
          {isSet ? `${end(from)} – ${end(to)}` : t('customers.dates')}
        </Button>
        {isSet && <CloseButton label={t('customers.clear')} onClick={() => onChange(ALL_DAYS)} />}
        <span className="muted" role="status">
          {t('customers.ofEntries', { shown, total })}
        </span>
      </div>
      {isOpen && (
        <div className="toolbar">
          <DatePicker
            label={t('customers.fromDate')}
            placeholder={t('customers.fromDate')}
            clearLabel={t('customers.clear')}
            max={to || todayKey()}
            value={from}
            onChange={(day) => onChange({ from: day, to })}
          />
          <span>{t('customers.to')}</span>
          <DatePicker
            label={t('customers.toDate')}
            placeholder={t('customers.toDate')}
            clearLabel={t('customers.clear')}
            min={from || undefined}
            max={todayKey()}
            value={to}
            onChange={(day) => onChange({ from, to: day })}
          />
        </div>
      )}
    </div>
  );
}
