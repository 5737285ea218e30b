import { Calendar as CalendarIcon } from 'lucide-react';
import { useRef, useState } from 'react';
import { collectionDueState } from '../../../../../rules/shop/customers/collectionsDue.ts';
import type { Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useSaid } from '../../../../base/useSaid.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { CloseButton } from '../../../../kit/buttons/CloseButton.tsx';
import { Calendar } from '../../../../kit/choices/calendar/Calendar.tsx';
import { Popover } from '../../../../kit/over/Popover.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { CollectionDueBadge } from '../../collect/CollectionDueBadge.tsx';
import { createCollectionDesk } from './collectionDesk.ts';

export interface NextCollectionProps {
  readonly customer: Customer;
  readonly totalBalance: number;
  /** Called with the changed customer, and with the message to show. */
  readonly onSaved: (customer: Customer, message: string) => void;
  readonly onError: (message: string) => void;
}

/** Renders nothing when there is nothing to collect and no day is set. */
export function NextCollection({ customer, totalBalance, onSaved, onError }: NextCollectionProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { calls, dates, log } = useShop();
  const [open, setOpen] = useState(false);
  const [desk, { isSaving }] = useDesk(() =>
    createCollectionDesk({
      calls: calls.customers,
      todayKey: dates.todayKey,
      log,
      onSaved: (saved, message) => onSaved(saved, t(message)),
      onProblem: (problem) => onError(say(problem)),
    }),
  );
  const opens = useRef<HTMLButtonElement>(null);
  const today = dates.todayKey();
  const day = customer.nextCollectionDate;
  const set = (chosen: string | null) => {
    setOpen(false);
    void desk.set(customer, chosen);
  };
  const clear = () => {
    opens.current?.focus(); // before the × button disappears and takes the focus with it
    set(null);
  };
  const label =
    day === null ? t('customers.collectionSetDate') : t('customers.collectionNextLabel', { date: dates.formatShortDate(day) });
  const hint = t(day === null ? 'customers.nextCollectionSet' : 'customers.nextCollectionChange');

  return (
    <div className="nextc">
      <CalendarIcon aria-hidden="true" />
      <Popover
        quiet
        title={t('customers.nextCollection')}
        className="dates"
        open={open}
        onOpenChange={setOpen}
        trigger={
          <Button ref={opens} kind="link" title={hint} busy={isSaving}>
            {label}
          </Button>
        }
      >
        <Calendar from={day} min={today} onPick={set} />
      </Popover>
      <CollectionDueBadge status={collectionDueState({ ...customer, totalBalance }, today)} />
      {day !== null && <CloseButton label={t('customers.nextCollectionClear')} disabled={isSaving} onClick={clear} />}
    </div>
  );
}
