// A new customer, or what is known of one, beside whatever screen asks for it.

import type { CustomerRecord } from '../../../contracts/records.ts';
import { Drawer } from '../../kit/over/Drawer.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

/** `message` says what was saved, and what was not. */
export type CustomerSaved = (message: string, customer: CustomerRecord, mode: 'create' | 'update') => void;

export interface CustomerFormPanelProps {
  readonly show: boolean;
  /** Null: a new one. */
  readonly editing: CustomerRecord | null;
  readonly onClose: () => void;
  /** The panel stays open until its owner closes it. */
  readonly onSaved: CustomerSaved;
  /** Those whom the screen knows, to see when a number is somebody's already. */
  readonly customers?: readonly CustomerRecord[];
}

export function CustomerFormPanel({ show, editing, onClose }: CustomerFormPanelProps) {
  const { t } = useLanguage();
  return (
    <Drawer open={show} onClose={onClose} title={t(editing ? 'customers.editCustomer' : 'customers.addCustomer')}>
      {null}
    </Drawer>
  );
}
