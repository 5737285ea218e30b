import type { CustomerRecord, LedgerRecord } from '../../../../contracts/records.ts';
import type { LedgerPaymentType } from '../../../../rules/shop/customers/ledgerPaymentTypes.ts';
import { Button } from '../../../kit/keys/Button.tsx';
import { Drawer } from '../../../kit/over/Drawer.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface LedgerPaymentPanelProps {
  readonly show: boolean;
  readonly moneyType: 'in' | 'out';
  readonly customer: CustomerRecord;
  /** The customer's `totalBalance`: below 0 he owes the shop. */
  readonly currentBalance: number;
  /** Null: a new one. Of an entry only the comment can be changed. */
  readonly editingEntry: LedgerRecord | null;
  readonly paymentTypes: readonly LedgerPaymentType[];
  readonly onClose: () => void;
  /** The panel stays open until its owner closes it. */
  readonly onSaved: (message: string, entry: LedgerRecord, mode: 'add' | 'edit') => void;
}

export function LedgerPaymentPanel({ show, moneyType, editingEntry, onClose }: LedgerPaymentPanelProps) {
  const { t } = useLanguage();
  const title = moneyType === 'in' ? 'customers.receivePayment' : 'customers.makePayment';
  return (
    <Drawer
      open={show}
      onClose={onClose}
      title={t(editingEntry ? 'customers.editPayment' : title)}
      footer={
        <Button kind="outline" onClick={onClose}>
          {t('common.cancel')}
        </Button>
      }
    >
      {null}
    </Drawer>
  );
}
