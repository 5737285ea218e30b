import { Banknote, CreditCard, Star, Undo2 } from 'lucide-react';
import type { Ref } from 'react';
import { PAYMENT_TYPE_ID_CASH } from '../../../rules/shop/billing/billBody.ts';
import { isLoyaltyPaymentType } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import type { PaymentOnBill } from '../../../rules/shop/receipts/billRecord.ts';
import { useMoney } from '../../base/ShopProvider.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { classNames } from '../../kit/base/classNames.ts';
import { Button } from '../../kit/buttons/Button.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { MoneyFigure } from '../../kit/data/MoneyFigure.tsx';
import { MoneyText } from '../../kit/data/MoneyText.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { paymentNameOf } from './paymentName.ts';
import { isFullRefund, isOpen, type RefundLines } from './refundLines.ts';
import type { RefundPreview } from './refundPreview.ts';

export interface RefundSumsProps {
  readonly preview: RefundPreview;
  readonly lines: RefundLines;
  readonly canSubmit: boolean;
  readonly isProcessing: boolean;
  readonly submitRef: Ref<HTMLButtonElement>;
  readonly onSubmit: () => void;
  readonly onCancel: () => void;
}

const UNNAMED = { paymentTypeId: null, name: '' };
const LEAST_ADJUSTMENT = 0.005; // smaller ones are only what rounding the lines has left

/** The amounts of the refund, how they are paid back, and the button that books it. */
export function RefundSums({ preview, lines, canSubmit, isProcessing, submitRef, onSubmit, onCancel }: RefundSumsProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const total = formatMoney(preview.total);
  return (
    <>
      <Summary preview={preview} lines={lines} />
      <RefundTo payments={preview.payments} />
      <div className="refundButtons">
        <Button kind="outline" onClick={onCancel}>
          {t('common.cancel')}
        </Button>
        <Button
          ref={submitRef}
          danger
          className="mid"
          disabled={!canSubmit}
          busy={isProcessing}
          busyText={t('orders.processing')}
          onClick={onSubmit}
        >
          <Undo2 />
          <span>
            <MoneyText text={t('orders.refundAmount', { amount: total })} amount={total} />
          </span>
        </Button>
      </div>
    </>
  );
}

function Summary({ preview, lines }: Pick<RefundSumsProps, 'preview' | 'lines'>) {
  const { t } = useLanguage();
  const { formatMoney, signedAmount, hasAmount } = useMoney();
  const { selectedCount, totalQty, discount, orderDiscountShare, billDiscountShown, inclTaxAdjust, roundOff } = preview;
  const isFull = isFullRefund(lines);
  const rows = [
    { label: t('orders.subtotal'), amount: formatMoney(preview.subtotal) },
    { label: t('orders.itemDiscount'), amount: formatMoney(-discount), less: true, hidden: !(discount > 0) },
    { label: t('orders.taxRefund'), amount: formatMoney(preview.tax) },
    ...[orderDiscountShare, billDiscountShown].map((off) => ({
      label: t('orders.orderDiscount'),
      amount: formatMoney(-off),
      less: true,
      hidden: !(off > 0),
    })),
    { label: t('billing.inclTaxAdjust'), amount: formatMoney(inclTaxAdjust), hidden: Math.abs(inclTaxAdjust) < LEAST_ADJUSTMENT },
    { label: t('billing.roundOff'), amount: signedAmount(roundOff), hidden: !hasAmount(roundOff) },
  ];
  return (
    <section className="readout bill" data-uncovered="whole" aria-label={t('orders.refundSummary')}>
      <h2>
        {t('orders.refundSummary')}
        {selectedCount > 0 && (
          <span className="tag red">{t(isFull ? 'orders.fullRefundBadge' : 'orders.partialRefundBadge')}</span>
        )}
      </h2>
      <div className="row">
        <span>{t('orders.itemsSelected')}</span>
        <b>{t('orders.ofCount', { selected: selectedCount, total: lines.filter(isOpen).length })}</b>
      </div>
      <div className="row">
        <span>{t('orders.qtyRefunding')}</span>
        <b>{t('orders.units', { count: totalQty })}</b>
      </div>
      <hr />
      {rows
        .filter(({ hidden = false }) => !hidden)
        .map(({ label, amount, less = false }) => (
          <div key={label} className={classNames('row', less && 'less')}>
            <span>{label}</span>
            <Money amount={amount} />
          </div>
        ))}
      <div className="grand out">
        <span>{t('orders.totalRefund')}</span>
        <MoneyFigure amount={formatMoney(preview.total)} />
      </div>
    </section>
  );
}

function PaymentIcon({ paymentTypeId }: Pick<PaymentOnBill, 'paymentTypeId'>) {
  if (isLoyaltyPaymentType(paymentTypeId)) return <Star />;
  return paymentTypeId === null || paymentTypeId === PAYMENT_TYPE_ID_CASH ? <Banknote /> : <CreditCard />;
}

function RefundTo({ payments }: Pick<RefundPreview, 'payments'>) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const isSplit = payments.length > 1;
  const shown = payments.length > 0 ? payments : [{ payment: UNNAMED, amount: 0 }];
  return (
    <Sheet
      flush
      title={t('orders.refundTo')}
      note={t(isSplit ? 'orders.refundToOriginalPayments' : 'orders.originalPaymentMethod')}
    >
      <ul className="rows">
        {shown.map(({ payment, amount }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two of them may be alike
          <li key={at}>
            <PaymentIcon {...payment} />
            <div>
              <b>
                <bdi>{paymentNameOf(t, payment)}</bdi>
              </b>
            </div>
            {isSplit && <Money className="amt" amount={formatMoney(amount)} />}
          </li>
        ))}
      </ul>
    </Sheet>
  );
}
