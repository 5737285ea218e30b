import { useDates } from '../../../base/ShopProvider.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { InboxDesk, InboxView } from './inboxDesk.ts';

export interface InboxDaysProps extends Pick<InboxView, 'from' | 'to'> {
  readonly onChange: InboxDesk['setDays'];
}

/** The range of days for orders that are finished. */
export function InboxDays({ from, to, onChange }: InboxDaysProps) {
  const { t } = useLanguage();
  const today = useDates().todayKey();
  const [fromWord, toWord] = [onlineOrdersText(t, 'dateFrom'), onlineOrdersText(t, 'dateTo')];
  return (
    <div className="days">
      <span>{fromWord}</span>
      <DatePicker label={fromWord} placeholder={fromWord} max={today} value={from} onChange={(day) => onChange({ from: day })} />
      <span>{toWord}</span>
      <DatePicker
        label={toWord}
        placeholder={toWord}
        min={from}
        max={today}
        value={to}
        onChange={(day) => onChange({ to: day })}
      />
    </div>
  );
}
