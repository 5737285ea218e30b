import type { ReactNode } from 'react';
import type { Bill } from '../../../../rules/shop/receipts/billRecord.ts';
import { invoiceLabelKey, isInvoicePending } from '../../../../rules/shop/receipts/invoiceNumber.ts';
import { channelLabelKey } from '../../../../rules/shop/receipts/madeIn.ts';
import { billSourceLabel, onlineBillBadge } from '../../../base/bills/billSource.ts';
import { useInvoiceTexts } from '../../../base/receipt/useInvoiceTexts.tsx';
import { useDates, useSettings } from '../../../base/ShopProvider.tsx';
import { useSyncStatus } from '../../../base/useSyncStatus.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { orderTypeBadge, paymentStatusBadge } from './billWords.ts';
import { StateBadge } from './StateBadge.tsx';

type Fact = readonly [name: string, value: ReactNode];

export function BillFacts({ bill }: { readonly bill: Bill }) {
  const { t } = useLanguage();
  const { formatDateTime } = useDates();
  const settings = useSettings();
  const { invoiceDisplayOf, invoiceValueText } = useInvoiceTexts();
  useSyncStatus(); // renders again after an upload, which may bring the invoice number

  const { customerMobile: mobile, customerMobileCountryCode: code, note } = bill;
  const invoice = invoiceDisplayOf(bill);
  const madeIn = channelLabelKey(bill.channelType);
  const source = onlineBillBadge(bill, t) === null ? billSourceLabel(bill, t) : null;
  const all: readonly (Fact | false | null)[] = [
    [t('orders.receiptNo'), <bdi key="no">#{bill.receiptNumber}</bdi>],
    [
      t('orders.dateTime'),
      <span key="at" className="num">
        {bill.orderedDate ? formatDateTime(bill.orderedDate) : ''}
      </span>,
    ],
    [t('columns.customer'), bill.customerName ?? bill.customerId ?? t('orders.walkIn')],
    mobile !== null && [
      t('orders.customerMobile'),
      <span key="mobile" className="num">
        {[code, mobile].filter(Boolean).join(' ')}
      </span>,
    ],
    settings.isDiningOptionEnabled() && [t('orders.diningOption'), bill.diningOption],
    [t('orders.orderStatus'), <StateBadge key="type" state={orderTypeBadge(bill)} />],
    [t('orders.paymentStatus'), <StateBadge key="payment" state={paymentStatusBadge(bill)} />],
    [t('orders.createdBy'), bill.createdBy],
    invoice && [
      t(invoiceLabelKey(invoice)),
      <span key="invoice" className={isInvoicePending(invoice) ? 'muted' : undefined}>
        {invoiceValueText(invoice)}
      </span>,
    ],
    madeIn && [t('orders.madeIn'), t(madeIn)],
    source !== null && [t('orders.source'), source],
    note !== null && [
      t('orders.note'),
      <i key="note" className="muted">
        {note}
      </i>,
    ],
  ];
  const facts = all.filter((fact) => fact !== null && fact !== false);

  return (
    <Sheet title={t('orders.orderInformation')}>
      <dl className="facts-kv" data-uncovered="whole">
        {facts.map(([name, value]) => (
          <div key={name}>
            <dt>{name}</dt>
            <dd>{value ?? '—'}</dd>
          </div>
        ))}
      </dl>
    </Sheet>
  );
}
