import { Pencil, ReceiptText, Trash2 } from 'lucide-react';
import type { CustomerRecord } from '../../../../contracts/records.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { Button } from '../../../kit/keys/Button.tsx';
import { IconButton } from '../../../kit/keys/IconButton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { customerNameOf } from '../customerName.ts';
import type { CustomerProfileDialogProps } from './CustomerProfileDialog.tsx';

export interface ProfileKeysProps extends Pick<CustomerProfileDialogProps, 'onEdit' | 'onDelete' | 'onNavigate'> {
  readonly customer: CustomerRecord;
}

/** What can be done with the customer himself. */
export function ProfileKeys({ customer, onEdit, onDelete, onNavigate }: ProfileKeysProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const toOrders = () =>
    onNavigate(ScreenId.ORDER_HISTORY, {
      customerId: customer.serverId,
      customerName: customerNameOf(customer),
      customerMobile: customer.mobileNumber || '',
    });
  return (
    <>
      {hasPermission('ACCESS_BILL_VIEW') && customer.serverId != null && (
        <Button kind="text" onClick={toOrders}>
          <ReceiptText />
          {t('customers.customerOrders')}
        </Button>
      )}
      {hasPermission('ACCESS_CUSTOMER_EDIT') && (
        <IconButton label={t('customers.editCustomer')} onClick={() => onEdit(customer)}>
          <Pencil />
        </IconButton>
      )}
      {hasPermission('ACCESS_CUSTOMER_DELETE') && (
        <IconButton danger label={t('customers.deleteCustomer')} onClick={() => onDelete(customer)}>
          <Trash2 />
        </IconButton>
      )}
    </>
  );
}
