import type { ReceiptCustomer, ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { TemplateSettings } from '../receiptTemplate.ts';
import { Words } from './Words.tsx';

/** The customer's details that the shop wants on its receipts; null when there are none. */
export function shownCustomerOf(
  { customer }: Pick<ReceiptOrder, 'customer'>,
  settings: TemplateSettings,
): ReceiptCustomer | null {
  const name = (settings.showCustomerName && customer?.name) || '';
  const phone = (settings.showCustomerPhone && customer?.phone) || '';
  const address = (settings.showCustomerAddress && customer?.address) || '';
  return name || phone || address ? { name, phone, address } : null;
}

/** Phone and address, as every template writes them. */
export function CustomerReach({ phone, address }: Omit<ReceiptCustomer, 'name'>) {
  const { t } = useLanguage();
  return (
    <>
      {phone && (
        <div>
          {t('receipt.phone')}: <span className="num">{phone}</span>
        </div>
      )}
      {address && (
        <div>
          {t('receipt.address')}: <Words>{address}</Words>
        </div>
      )}
    </>
  );
}

export function CustomerLines({ customer }: { readonly customer: ReceiptCustomer }) {
  const { t } = useLanguage();
  return (
    <div className="receipt-customer">
      {customer.name && (
        <div>
          {t('columns.customer')}: <Words>{customer.name}</Words>
        </div>
      )}
      <CustomerReach {...customer} />
    </div>
  );
}
