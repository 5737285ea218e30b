import { ArrowRight, Check, Store } from 'lucide-react';
import { type FormEvent, useEffect, useState } from 'react';
import type { Business } from '../../../rules/session/businesses.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { RadioCards } from '../../kit/choices/RadioCards.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import { EntryPage } from '../entry/EntryPage.tsx';
import { useDeadWhile } from '../entry/useDeadWhile.tsx';
import { HandoverPanel } from '../handover/HandoverPanel.tsx';
import { createShopSwitch } from './shopSwitch.ts';
import './shops.css';

export interface BusinessSelectionProps {
  readonly businesses: readonly Business[];
  /** Called when the chosen shop is open. */
  readonly onSelectionComplete: () => void;
}

export function BusinessSelection({ businesses, onSelectionComplete }: BusinessSelectionProps) {
  const { t } = useLanguage();
  const { log } = useShop();
  const { handleSelectBusiness } = useAuth();
  const [chosen, setChosen] = useState('');
  const [desk, { busy, refusal, handover }] = useDesk(() => createShopSwitch(handleSelectBusiness, log));
  const open = async (id: string) => {
    const business = businesses.find(({ businessId }) => String(businessId) === id);
    if (business && (await desk.switchTo(business))) onSelectionComplete();
  };
  const form = useDeadWhile(busy);
  useEffect(() => form.current?.querySelector('input')?.focus(), [form]); // focuses the first shop

  const submit = (event: FormEvent) => {
    event.preventDefault();
    void open(chosen);
  };

  const [first, ...others] = businesses;
  const only = first && others.length === 0 ? String(first.businessId) : null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a single shop is opened once, not at each render
  useEffect(() => {
    if (only === null) return;
    setChosen(only);
    void open(only);
  }, [only]);

  const options = businesses.map(({ businessId, businessName }) => ({
    value: String(businessId),
    text: (
      <>
        <Store />
        <b>{businessName}</b>
        {String(businessId) === chosen && <Check />}
      </>
    ),
  }));
  const choose = (id: string) => {
    desk.forget();
    setChosen(id);
  };

  return (
    <EntryPage wide>
      <h2>{t('auth.welcome')}</h2>
      <p>{t('auth.selectSubtitle')}</p>
      <form className="stores" onSubmit={submit} ref={form}>
        <h3>{t('auth.selectStoreHeading')}</h3>
        <RadioCards label={t('auth.selectStoreHeading')} options={options} value={chosen} onChange={choose} />
        {refusal !== null && <ErrorAlert>{t('auth.switchFailed')}</ErrorAlert>}
        <Button kind="next" size="big" type="submit" disabled={chosen === ''} busy={busy} busyText={t('auth.connecting')}>
          {t('auth.continue')}
          <ArrowRight />
        </Button>
      </form>
      {handover && (
        <HandoverPanel state={handover} unsent={handover.counts.total} onDone={() => open(chosen)} onClose={desk.forget} />
      )}
    </EntryPage>
  );
}
