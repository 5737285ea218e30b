import type { BillPayment } from '../../../contracts/records.ts';
import { isLoyaltyPaymentType, paymentTypeDisplayName } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

/** As the cashier knows the way that it was paid; a sale that names none was paid in cash. */
export function usePaymentName(): (payment?: BillPayment) => string {
  const { t } = useLanguage();
  return ({ paymentTypeId, name, paymentTypeName } = {}) =>
    isLoyaltyPaymentType(paymentTypeId)
      ? t('payment.loyalty')
      : paymentTypeDisplayName(t, paymentTypeId, name || paymentTypeName) || t('orders.cash');
}
