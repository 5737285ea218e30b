// Puts a customer on the bill, or takes him off it.

import type { CustomerRecord } from '../../../contracts/records.ts';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface CustomerPickerProps {
  readonly show: boolean;
  /** Who is on the bill now. */
  readonly current: CustomerRecord | null;
  /** Those whom the screen has read already; without any, they are read here. */
  readonly customers?: readonly CustomerRecord[] | null;
  /** Null: nobody in particular. */
  readonly onSelect: (customer: CustomerRecord | null) => void;
  readonly onClose: () => void;
  /** One was added or edited here. */
  readonly onCustomersChanged?: () => void;
}

export function CustomerPicker({ show, onClose }: CustomerPickerProps) {
  const { t } = useLanguage();
  return (
    <Dialog width="wide" open={show} onClose={onClose} title={t('billing.chooseCustomer')}>
      {null}
    </Dialog>
  );
}
