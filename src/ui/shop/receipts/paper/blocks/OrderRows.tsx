// The rows that identify a bill, for a customer who comes back or calls about it.

import { STATUS_REFUND } from '../../../../../rules/shop/billing/billBody.ts';
import { invoiceLabelKey, numberedInvoiceDisplayOf } from '../../../../../rules/shop/receipts/invoiceNumber.ts';
import type { ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useInvoiceTexts } from '../../../../base/receipt/useInvoiceTexts.tsx';
import { useDates, useSettings } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ReceiptTemplateProps } from '../receiptTemplate.ts';
import { Row } from './Row.tsx';
import { Words } from './Words.tsx';

/** Writes date and time; empty when the order has none. */
export function useMoment() {
  const { formatDateTime } = useDates();
  return (value: unknown) => (value ? formatDateTime(value) : '');
}

/** Where the customer eats; empty in shops that don't ask. */
export function useDining({ diningOption }: Pick<ReceiptOrder, 'diningOption'>): string {
  return useSettings().isDiningOptionEnabled() ? diningOption : '';
}

/** Marks a refund whose sale has no known invoice number, as without the internet: nothing else on the receipt tells it from a sale. */
function UnnumberedRefund({ bill }: Pick<ReceiptOrder, 'bill'>) {
  const { t } = useLanguage();
  return bill.status === STATUS_REFUND && <div className="mark">{t('orders.refund')}</div>;
}

/** The invoice number on a line of its own, never broken in two. On a refund or a cancelled sale it is framed, so that nobody misses it. */
export function NumberedInvoice({ bill }: Pick<ReceiptOrder, 'bill'>) {
  const { numberedInvoiceLine } = useInvoiceTexts();
  const invoice = numberedInvoiceDisplayOf(bill);
  if (!invoice) return <UnnumberedRefund bill={bill} />;
  const [before, after] = (numberedInvoiceLine(bill) ?? '').split(invoice.number);
  return (
    <div className={invoice.kind === 'invoice' ? 'strong' : 'mark'}>
      {before}
      <bdi>{invoice.number}</bdi>
      {after}
    </div>
  );
}

export type OrderRowsProps = Pick<ReceiptTemplateProps, 'orderData' | 'settings' | 'cashierName'>;

export function OrderRows({ orderData: receipt, settings, cashierName }: OrderRowsProps) {
  const { t } = useLanguage();
  const dining = useDining(receipt);
  const momentOf = useMoment();
  const invoice = numberedInvoiceDisplayOf(receipt.bill);
  return (
    <>
      <Row label={t('receipt.orderHash')}>
        <b className="num">{receipt.number || '—'}</b>
      </Row>
      {invoice ? (
        <Row label={t(invoiceLabelKey(invoice))} look={invoice.kind !== 'invoice' && 'mark'}>
          <b>
            <bdi>{invoice.number}</bdi>
            {invoice.kind === 'cancelled' && ` ·\u00a0${t('receipt.invoiceCancelled')}`}
          </b>
        </Row>
      ) : (
        <UnnumberedRefund bill={receipt.bill} />
      )}
      <Row label={t('columns.date')}>
        <span className="num">{momentOf(receipt.paidAt)}</span>
      </Row>
      {dining && (
        <Row label={t('receipt.dining')}>
          <span>
            <Words>{dining}</Words>
          </span>
        </Row>
      )}
      {settings.showCashierName && cashierName && (
        <Row label={t('receipt.cashier')}>
          <span>
            <Words>{cashierName}</Words>
          </span>
        </Row>
      )}
    </>
  );
}
