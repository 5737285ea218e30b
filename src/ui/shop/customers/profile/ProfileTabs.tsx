import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { Count } from '../../../kit/says/Count.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ProfileDesk, ProfileView } from './profileDesk.ts';

export interface ProfileTabsProps {
  readonly view: ProfileView;
  readonly desk: ProfileDesk;
  readonly entries: number;
}

export function ProfileTabs({ view: { customer, tab, orders }, desk, entries }: ProfileTabsProps) {
  const { t } = useLanguage();
  const counted = (text: string, count: number) => (
    <>
      {text} <Count count={count} />
    </>
  );
  return (
    <SegmentedChoice
      tall
      label={customer.displayName}
      value={tab}
      onChange={desk.openProfileTab}
      options={[
        { value: 'ledger', text: counted(t('customers.payments'), entries) },
        { value: 'orders', text: counted(t('columns.orders'), orders.length) },
        { value: 'details', text: t('customers.profile') },
      ]}
    />
  );
}
