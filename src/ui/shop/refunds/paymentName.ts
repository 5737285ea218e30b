import { isLoyaltyPaymentType, paymentTypeDisplayName } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import type { PaymentOnBill } from '../../../rules/shop/receipts/billRecord.ts';
import type { TextKey } from '../../locales/english/dictionary.ts';

/**
 * As the cashier knows the way that it was paid. A sale that names none was paid in cash; a type that the shop has deleted since has no name
 * any more, and nothing of it comes out of the drawer.
 */
export function paymentNameOf(t: (key: TextKey) => string, payment: Pick<PaymentOnBill, 'paymentTypeId' | 'name'>): string {
  const { paymentTypeId, name } = payment;
  if (isLoyaltyPaymentType(paymentTypeId)) return t('payment.loyalty');
  return paymentTypeDisplayName(t, paymentTypeId, name) || t(paymentTypeId === null ? 'orders.cash' : 'shift.otherType');
}
