import { isLoyaltyPaymentType, paymentTypeDisplayName } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import type { PaymentOnBill } from '../../../rules/shop/receipts/billRecord.ts';
import type { TextKey } from '../../locales/english/dictionary.ts';

/**
 * The name of a payment type as the cashier knows it. A sale that names none was paid in cash. A type that the shop has deleted since is
 * shown as "Other", not as cash: refunding it takes nothing out of the drawer.
 */
export function paymentNameOf(t: (key: TextKey) => string, payment: Pick<PaymentOnBill, 'paymentTypeId' | 'name'>): string {
  const { paymentTypeId, name } = payment;
  if (isLoyaltyPaymentType(paymentTypeId)) return t('payment.loyalty');
  return paymentTypeDisplayName(t, paymentTypeId, name) || t(paymentTypeId === null ? 'orders.cash' : 'shift.otherType');
}
