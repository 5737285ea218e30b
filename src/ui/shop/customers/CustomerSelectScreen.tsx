// The customers of the shop on a whole page, for a bill that waits for one.

import type { CustomerRecord } from '../../../contracts/records.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface CustomerSelectScreenProps {
  readonly onSelectCustomer: (customer: CustomerRecord) => void;
  readonly onClose: () => void;
}

export default function CustomerSelectScreen(_props: CustomerSelectScreenProps) {
  const { t } = useLanguage();
  return <h1>{t('customers.chooseCustomer')}</h1>;
}
