import type { Bill } from '../../../rules/shop/receipts/billRecord.ts';
import { useDates, useMoney } from '../../base/ShopProvider.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { paymentNameOf } from './paymentName.ts';

/** Which sale is being refunded, and whether a part of it was refunded before. */
export function RefundFacts({ sale }: { readonly sale: Bill }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDate } = useDates();
  const facts = [
    [t('orders.orderNumberCol'), sale.receiptNumber || '—'],
    [
      t('columns.date'),
      <span key="date" className="num">
        {sale.orderedDate ? formatDate(sale.orderedDate) : ''}
      </span>,
    ],
    [t('columns.customer'), <bdi key="customer">{sale.customerName ?? t('orders.walkIn')}</bdi>],
    [t('orders.payment'), sale.payments.map((payment) => paymentNameOf(t, payment)).join(' + ') || t('orders.cash')],
    [t('orders.orderTotal'), <Money key="total" amount={formatMoney(sale.netPrice)} />],
  ] as const;
  return (
    <>
      {sale.items.some(({ refundedQuantity }) => refundedQuantity > 0) && (
        <ErrorAlert kind="warning">
          <b>{t('orders.previousRefundExists')}</b> {t('orders.someItemsRefunded')}
        </ErrorAlert>
      )}
      <Sheet>
        <dl className="facts-kv refundFacts" data-uncovered="whole">
          {facts.map(([name, value]) => (
            <div key={name}>
              <dt>{name}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      </Sheet>
    </>
  );
}
