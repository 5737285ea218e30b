import { paymentTypeDisplayName } from '../../../../../rules/shop/billing/payment/paymentTypes.ts';
import { createBidiIsolate } from '../../../../base/numbers/bidi.ts';
import { useMoney, useShop } from '../../../../base/ShopProvider.tsx';
import { classNames } from '../../../../kit/base/classNames.ts';
import { CloseButton } from '../../../../kit/buttons/CloseButton.tsx';
import { MoneyFigure } from '../../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CounterPay } from './useCounterPay.tsx';
import './pay.css';

/** The change of the last bill: across the screen, or in the corner that the shop has chosen. */
export function ChangeDueBanner({ pay }: { readonly pay: CounterPay }) {
  const { t, dir } = useLanguage();
  const { display } = useShop();
  const { formatMoney, formatMoneyGrouped } = useMoney();
  const { notice } = pay.inside.view;
  if (!notice || notice.change <= 0) return null;
  const place = display.getChangeDueDisplay();
  const isInCorner = place !== 'banner';
  const method = notice.payments.map((line) => paymentTypeDisplayName(t, line.paymentTypeId, line.method)).join(' + ');
  const isolate = createBidiIsolate(() => dir === 'rtl'); // after an Arabic word the currency would change sides
  const amounts = {
    tendered: isolate(formatMoneyGrouped(notice.tendered)),
    total: isolate(formatMoneyGrouped(notice.total)),
  };
  return (
    <div
      className={classNames('changeDue', isInCorner ? `corner ${place}` : 'readout')}
      role="status"
      data-uncovered={isInCorner ? undefined : 'whole'}
    >
      <b>{t('counter.returnChange')}</b>
      <MoneyFigure amount={formatMoney(notice.change)} />
      <span className="of">
        <span>{t('counter.changeBillLine', { method, ...amounts })}</span>
        {!isInCorner && <i>|</i>}
        <b className="num">#{notice.receiptNumber}</b>
      </span>
      <CloseButton label="✕" onClick={pay.hideChange} />
    </div>
  );
}
