import { numberOf } from '../../../rules/values.ts';
import { useDates, useMoney } from '../../base/ShopProvider.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { RefundableBill } from './refundableBill.ts';
import { usePaymentName } from './usePaymentName.tsx';

/** Which sale it is, and whether some of it has come back before. */
export function RefundFacts({ bill }: { readonly bill: RefundableBill }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDate } = useDates();
  const paymentName = usePaymentName();
  const { sale, number, lines, payments } = bill;
  const facts = [
    [t('orders.orderNumberCol'), number ?? '—'],
    [
      t('columns.date'),
      <span key="date" className="num">
        {sale.orderedDate ? formatDate(sale.orderedDate) : ''}
      </span>,
    ],
    [t('columns.customer'), <bdi key="customer">{String(sale.customerName || t('orders.walkIn'))}</bdi>],
    [t('orders.payment'), payments.map(paymentName).join(' + ') || t('orders.cash')],
    [t('orders.orderTotal'), <Money key="total" amount={formatMoney(sale.netPrice)} />],
  ] as const;
  return (
    <>
      {lines.some(({ refundedQuantity }) => numberOf(refundedQuantity) > 0) && (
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
