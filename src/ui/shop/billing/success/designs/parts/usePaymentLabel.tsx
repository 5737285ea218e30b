import { paymentTypeDisplayName } from '../../../../../../rules/shop/billing/payment/paymentTypes.ts';
import { useLanguage } from '../../../../../locales/LanguageProvider.tsx';
import type { SoldPayment } from '../../soldBill.ts';

/** A way to pay, in the language of the screen where the shop has not named it itself. */
export function usePaymentLabel(): (payment: SoldPayment) => string {
  const { t } = useLanguage();
  return ({ typeId, name }) => paymentTypeDisplayName(t, typeId, name) || t('payment.payment');
}
