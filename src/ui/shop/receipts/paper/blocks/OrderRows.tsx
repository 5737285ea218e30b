// Which bill it is: what somebody reads out when he comes back with it.

import { STATUS_REFUND } from '../../../../../rules/shop/billing/billBody.ts';
import { invoiceLabelKey, numberedInvoiceDisplayOf } from '../../../../../rules/shop/receipts/invoiceNumber.ts';
import type { Receipt } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useInvoiceTexts } from '../../../../base/receipt/useInvoiceTexts.tsx';
import { useDates, useSettings } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ReceiptTemplateProps } from '../receiptTemplate.ts';
import { Row } from './Row.tsx';
import { Words } from './Words.tsx';

/** Date and time; nothing when the order has none. */
export function useMoment() {
  const { formatDateTime } = useDates();
  return (value: unknown) => (value ? formatDateTime(value) : '');
}

/** Where the customer eats, in shops that ask. */
export function useDining({ diningOption }: Pick<Receipt, 'diningOption'>): string {
  return useSettings().isDiningOptionEnabled() ? diningOption : '';
}

/** While its sale has no invoice that could be named, as without the internet, nothing else tells a refund from a sale. */
function UnnumberedRefund({ orderData }: Pick<ReceiptTemplateProps, 'orderData'>) {
  const { t } = useLanguage();
  return Number(orderData.status) === STATUS_REFUND && <div className="mark">{t('orders.refund')}</div>;
}

/** On a line of its own, the number in one piece. What is no sale of today nobody may miss. */
export function NumberedInvoice({ orderData }: Pick<ReceiptTemplateProps, 'orderData'>) {
  const { numberedInvoiceLine } = useInvoiceTexts();
  const invoice = numberedInvoiceDisplayOf(orderData);
  if (!invoice) return <UnnumberedRefund orderData={orderData} />;
  const [before, after] = (numberedInvoiceLine(orderData) ?? '').split(invoice.number);
  return (
    <div className={invoice.kind === 'invoice' ? 'strong' : 'mark'}>
      {before}
      <bdi>{invoice.number}</bdi>
      {after}
    </div>
  );
}

export interface OrderRowsProps extends Pick<ReceiptTemplateProps, 'orderData' | 'settings' | 'cashierName'> {
  readonly receipt: Receipt;
}

export function OrderRows({ receipt, orderData, settings, cashierName }: OrderRowsProps) {
  const { t } = useLanguage();
  const dining = useDining(receipt);
  const momentOf = useMoment();
  const invoice = numberedInvoiceDisplayOf(orderData);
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
        <UnnumberedRefund orderData={orderData} />
      )}
      <Row label={t('columns.date')}>
        <span className="num">{momentOf(orderData.paidAt)}</span>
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
