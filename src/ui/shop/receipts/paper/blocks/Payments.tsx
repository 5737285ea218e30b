// How the bill was paid, the change, and the customer's loyalty points.

import { readLoyaltyConfig } from '../../../../../rules/shop/customers/loyaltySettings.ts';
import { isAwaitingPayment, showsPointsEarned } from '../../../../../rules/shop/customers/orderLoyalty.ts';
import type { ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useSettings } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { MoneyRow, Row } from './Row.tsx';

type Of<Name extends keyof ReceiptOrder> = { readonly receipt: Pick<ReceiptOrder, Name> };

export function PaymentLines({ receipt: { payments } }: Of<'payments'>) {
  const { t } = useLanguage();
  return payments.map(({ label, amount }, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two payments may well be alike, and a printed list never changes
    <MoneyRow key={at} label={label || t('receipt.payment')} amount={amount} />
  ));
}

export function ChangeLine({ receipt: { change } }: Of<'change'>) {
  const { t } = useLanguage();
  return change > 0 && <MoneyRow label={t('receipt.change')} amount={change} look="back" />;
}

export function PaidLine({ receipt: { paid } }: Of<'paid'>) {
  const { t } = useLanguage();
  return <MoneyRow label={t('receipt.paidAmount')} amount={paid} />;
}

export function BalanceLine({ receipt: { balance } }: Of<'balance'>) {
  const { t } = useLanguage();
  return <MoneyRow label={t('receipt.balanceAmount')} amount={balance} look="strong" />;
}

export function ReceiptLoyaltyLines({ receipt: { points, customer, bill } }: Of<'points' | 'customer' | 'bill'>) {
  const { t } = useLanguage();
  const { earnPercent } = readLoyaltyConfig(useSettings().businessSettingsOrEmpty());
  if (!points) return null;
  const hasCustomer = customer !== null || points.used > 0;
  return (
    <>
      {points.used > 0 && <MoneyRow label={t('receipt.loyaltyUsed')} amount={points.used} />}
      {showsPointsEarned(points, { hasCustomer, earnPercent, awaitingPayment: isAwaitingPayment(bill) }) && (
        <Row label={t('receipt.pointsEarned')}>
          <span className="num">{points.earned}</span>
        </Row>
      )}
      {points.balance !== null && (
        <Row label={t('receipt.pointsBalance')}>
          <span className="num">{points.balance}</span>
        </Row>
      )}
    </>
  );
}
