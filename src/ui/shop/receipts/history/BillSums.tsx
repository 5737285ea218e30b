import { CircleAlert, CircleCheck } from 'lucide-react';
import { Fragment } from 'react';
import { PaymentStatus, STATUS_REFUND } from '../../../../rules/shop/billing/billBody.ts';
import { paymentTypeDisplayName } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import { readLoyaltyConfig } from '../../../../rules/shop/customers/loyaltySettings.ts';
import { loyaltyReversalChips, orderLoyaltySummary } from '../../../../rules/shop/customers/orderLoyalty.ts';
import type { Bill } from '../../../../rules/shop/receipts/billRecord.ts';
import { useMoney, useSettings } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { paymentStatusBadge } from './billWords.ts';
import { sumRowsOf } from './sumRows.ts';

const POINTS = { returned: 'customers.ptsReturned', removed: 'customers.ptsRemoved' } as const;

/** The bill's amounts, from the goods to what is still owed. */
export function BillSums({ bill, outstanding }: { readonly bill: Bill; readonly outstanding: number }) {
  const { t } = useLanguage();
  const { formatMoney, signedAmount, hasAmount, getMoneyDecimals } = useMoney();
  const { earnPercent } = readLoyaltyConfig(useSettings().businessSettingsOrEmpty());
  const loyalty = orderLoyaltySummary(bill, earnPercent);
  const rows = sumRowsOf(bill, getMoneyDecimals()).filter(({ amount, isCorrection }) => !isCorrection || hasAmount(amount));
  const points = (name: string, count: number | null | undefined) =>
    count != null && (
      <div className="row">
        <span>{name}</span>
        <b className="num">{count}</b>
      </div>
    );
  return (
    <section className="readout bill billSums" data-uncovered="whole" aria-label={t('orders.orderSummary')}>
      <h2>{t('orders.orderSummary')}</h2>
      {rows.map(({ key, amount, isCorrection }) => (
        <Fragment key={key}>
          {key === 'orders.taxExcluded' && <hr />}
          <div className={amount < 0 && !isCorrection ? 'row less' : 'row'}>
            <span>{t(key)}</span>
            <Money amount={isCorrection ? signedAmount(amount) : formatMoney(amount)} />
          </div>
        </Fragment>
      ))}
      <div className="grand">
        <span>{t('orders.grandTotal')}</span>
        <MoneyFigure amount={formatMoney(bill.netPrice)} />
      </div>
      {loyalty?.used != null && (
        <div className="row">
          <span>{t('receipt.loyaltyUsed')}</span>
          <Money amount={formatMoney(loyalty.used)} />
        </div>
      )}
      {points(t('receipt.pointsEarned'), loyalty?.earned)}
      {points(t('receipt.pointsBalance'), loyalty?.balance)}
      {outstanding > 0 && (
        <div className="owe">
          <span>{t('orders.outstanding')}</span>
          <MoneyFigure amount={formatMoney(outstanding)} />
        </div>
      )}
      {earnPercent > 0 && <PointsBack bill={bill} />}
      <PaidBy bill={bill} />
    </section>
  );
}

/** The loyalty points that a refund gave back and took away. */
function PointsBack({ bill }: { readonly bill: Bill }) {
  const { t } = useLanguage();
  const moved = loyaltyReversalChips(bill.loyaltyPointEarned, bill.loyaltyPointUsed);
  if (moved.length === 0) return null;
  return (
    <p className="pointsBack">
      {moved.map(({ key, points, added }) => (
        <span key={key} className={added ? 'given' : 'taken'}>
          {(key === 'returned' || key === 'removed') && t(POINTS[key], { points })}
        </span>
      ))}
    </p>
  );
}

function PaidBy({ bill }: { readonly bill: Bill }) {
  const { t } = useLanguage();
  const methods = bill.payments
    .map(({ paymentTypeId, name }) => paymentTypeDisplayName(t, paymentTypeId, name))
    .filter((name) => name !== '')
    .join(' + ');
  const isRefund = bill.status === STATUS_REFUND;
  const said = isRefund ? methods : t('orders.paidVia', { methods });
  return (
    <p className="paid">
      {bill.paymentStatus === PaymentStatus.Paid ? <CircleCheck /> : <CircleAlert />}
      <span>
        <b>{t(paymentStatusBadge(bill).key)}</b>
        {methods === '' ? t('orders.noPaymentRecorded') : said}
      </span>
    </p>
  );
}
