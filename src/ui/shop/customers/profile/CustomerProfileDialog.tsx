// All about one customer, over the list that he was found in: what he paid and owes, what he bought, who he is.

import type { ReactNode } from 'react';
import type { CustomerRecord } from '../../../../contracts/records.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { Drawer } from '../../../kit/over/Drawer.tsx';
import type { ToastRecord } from '../../../kit/over/Toast.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { customerNameOf } from '../customerName.ts';

export interface CustomerProfileDialogProps {
  readonly show: boolean;
  /** As the list has him; another record of the same customer is taken over where he is shown. */
  readonly customer: CustomerRecord | null;
  readonly onClose: () => void;
  readonly onEdit: (customer: CustomerRecord) => void;
  readonly onDelete: (customer: CustomerRecord) => void;
  readonly onNavigate: (screen: string, data?: Readonly<JsonRecord>) => void;
  readonly onToast: (toast: ToastRecord) => void;
  /** He was read anew after money went to or fro, or after his collection day was set. */
  readonly onCustomerUpdated: (customer: CustomerRecord) => void;
  /** What opens over it: the form, a question. */
  readonly children?: ReactNode;
}

export function CustomerProfileDialog({ show, customer, onClose, children }: CustomerProfileDialogProps) {
  const { t } = useLanguage();
  if (!show || customer === null) return children;
  return (
    <Drawer open className="profile" back={t('common.back')} onClose={onClose} title={customerNameOf(customer)}>
      {children}
    </Drawer>
  );
}
