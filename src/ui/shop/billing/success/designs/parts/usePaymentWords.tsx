import { paymentTypeDisplayName } from '../../../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { ReceiptPayment } from '../../../../../../rules/shop/receipts/receiptOrder.ts';
import { createBidiIsolate } from '../../../../../base/numbers/bidi.ts';
import { useMoney } from '../../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../../locales/LanguageProvider.tsx';
import type { SoldBill } from '../../soldBill.ts';

/** The name of a payment type: the shop's own, or else the usual one in the language of the screen. */
export function usePaymentLabel(): (payment: ReceiptPayment) => string {
  const { t } = useLanguage();
  return ({ typeId, label }) => paymentTypeDisplayName(t, typeId, label) || t('payment.payment');
}

/** "Paid ₹1,000.00 · Bill ₹598.00" */
export function usePaidBill(): (sale: SoldBill) => string {
  const { t, dir } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const isolate = createBidiIsolate(() => dir === 'rtl');
  const amount = (value: number) => isolate(formatMoneyGrouped(value)); // after an Arabic word the currency would change sides
  return ({ paid, totals }) => t('payment.paidBill', { paid: amount(paid), bill: amount(totals.grandTotal) });
}
