// How the bill was paid, what came back, and what the customer's points did.

import type { Receipt } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { MoneyRow, Row } from './Row.tsx';

type Of<Name extends keyof Receipt> = { readonly receipt: Pick<Receipt, Name> };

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

export function ReceiptLoyaltyLines({ receipt: { points } }: Of<'points'>) {
  const { t } = useLanguage();
  if (!points) return null;
  return (
    <>
      {points.used > 0 && <MoneyRow label={t('receipt.loyaltyUsed')} amount={points.used} />}
      {points.showsEarned && (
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
