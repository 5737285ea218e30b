import { isLoyaltyPaymentType, paymentTypeDisplayName } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import type { PaymentOnBill } from '../../../rules/shop/receipts/billRecord.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

/** As the cashier knows the way that it was paid; a sale that names none was paid in cash. */
export function usePaymentName(): (payment: Pick<PaymentOnBill, 'paymentTypeId' | 'name'>) => string {
  const { t } = useLanguage();
  return ({ paymentTypeId, name }) =>
    isLoyaltyPaymentType(paymentTypeId)
      ? t('payment.loyalty')
      : paymentTypeDisplayName(t, paymentTypeId, name) || t('orders.cash');
}
