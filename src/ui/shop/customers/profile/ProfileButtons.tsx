import { Pencil, ReceiptText, Send, Trash2 } from 'lucide-react';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { offersText } from '../../../locales/features/offers.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';

export interface ProfileButtonsProps {
  readonly customer: Customer;
  readonly onEdit: (customer: Customer) => void;
  readonly onDelete: (customer: Customer) => void;
  readonly onNavigate: OnNavigate;
}

/** The buttons for the customer himself, not for his account. */
export function ProfileButtons({ customer, onEdit, onDelete, onNavigate }: ProfileButtonsProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const toOrders = () =>
    onNavigate(ScreenId.ORDER_HISTORY, {
      customerId: customer.serverId,
      customerName: customer.displayName,
      customerMobile: customer.mobileNumber,
    });
  const toOffers = () =>
    onNavigate(ScreenId.WHATSAPP_OFFERS, { customerId: customer.serverId, customerName: customer.displayName });
  return (
    <>
      {hasPermission('ACCESS_BILL_VIEW') && customer.serverId !== null && (
        <Button kind="text" onClick={toOrders}>
          <ReceiptText />
          {t('customers.customerOrders')}
        </Button>
      )}
      {hasPermission('ACCESS_CUSTOMER_VIEW') && customer.serverId !== null && !customer.whatsappOptOut && (
        <IconButton label={offersText(t, 'sendOfferButton')} onClick={toOffers}>
          <Send />
        </IconButton>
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
