import { useState } from 'react';
import { paymentTypeDisplayName } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { Bill, BillItem, ChargeOnBill, PaymentOnBill } from '../../../../rules/shop/receipts/billRecord.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Tabs } from '../../../frame/pages/Tabs.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/** The bill's items, its payments and its other charges, one table at a time. */
export function BillParts({ bill: { items, payments, charges } }: { readonly bill: Bill }) {
  const { t } = useLanguage();
  const [tab, setTab] = useState('items');
  return (
    <Sheet flush>
      <Tabs
        label={t('orders.orderInformation')}
        current={tab}
        onChange={setTab}
        tabs={[
          { id: 'items', text: t('orders.items'), count: items.length },
          { id: 'payments', text: t('orders.payments'), count: payments.length },
          { id: 'charges', text: t('orders.extraCharges'), count: charges.length },
        ]}
      />
      {tab === 'items' && <Items items={items} />}
      {tab === 'payments' && <Payments payments={payments} />}
      {tab === 'charges' && <Charges charges={charges} />}
    </Sheet>
  );
}

interface PartTableProps<Part> {
  readonly label: string;
  readonly rows: readonly Part[];
  readonly columns: readonly Column<Part>[];
  readonly none: string;
}

/** Rows are keyed by their place, because two parts of a bill may be alike. */
function PartTable<Part>({ label, rows, columns, none }: PartTableProps<Part>) {
  const placed = rows.map((part, at) => ({ part, at }));
  const ofPlaced = columns.map(({ cell, ...column }) => ({
    ...column,
    cell: ({ part, at }: (typeof placed)[number]) => cell(part, at),
  }));
  return (
    <DataTable
      label={label}
      rows={placed}
      columns={ofPlaced}
      keyOf={({ at }) => String(at)}
      empty={<p className="muted">{none}</p>}
    />
  );
}

function useAmount() {
  const { formatMoney } = useMoney();
  return (amount: number, className?: string) => <Money amount={formatMoney(amount)} {...(className && { className })} />;
}

function Items({ items }: { readonly items: readonly BillItem[] }) {
  const { t } = useLanguage();
  const { roundHalfUp } = useMoney();
  const amount = useAmount();
  const lineDiscountShown = ({ totalDiscount, billDiscountShare }: BillItem) =>
    totalDiscount + (billDiscountShare === null ? 0 : roundHalfUp(billDiscountShare));
  const columns: readonly Column<BillItem>[] = [
    {
      id: 'item',
      head: t('orders.item'),
      cell: ({ itemName, comment }) => (
        <>
          <b className="itemName">{itemName}</b>
          {comment && <small>{comment}</small>}
        </>
      ),
    },
    { id: 'qty', head: t('orders.qty'), end: true, cell: ({ quantity }) => <span className="num">{quantity}</span> },
    { id: 'price', head: t('orders.price'), end: true, cell: ({ price }) => amount(price) },
    {
      id: 'modifiers',
      head: t('orders.modifiers'),
      cell: ({ modifiers }) => (
        <span className="modifiers">
          {modifiers.map(({ name }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same one may be chosen twice
            <span key={at} className="tag">
              {name}
            </span>
          ))}
        </span>
      ),
    },
    { id: 'tax', head: t('orders.tax'), end: true, cell: ({ tax }) => amount(tax, 'muted') },
    {
      id: 'discount',
      head: t('orders.discount'),
      end: true,
      cell: (line) => amount(lineDiscountShown(line), lineDiscountShown(line) > 0 ? 'bad' : 'muted'),
    },
    { id: 'net', head: t('orders.net'), end: true, bold: true, cell: ({ netPrice }) => amount(netPrice) },
  ];
  return <PartTable label={t('orders.items')} rows={items} columns={columns} none={t('orders.noItems')} />;
}

function Payments({ payments }: { readonly payments: readonly PaymentOnBill[] }) {
  const { t } = useLanguage();
  const amount = useAmount();
  const columns: readonly Column<PaymentOnBill>[] = [
    {
      id: 'method',
      head: t('orders.method'),
      bold: true,
      cell: ({ paymentTypeId, name }) => paymentTypeDisplayName(t, paymentTypeId, name),
    },
    { id: 'tendered', head: t('orders.tendered'), end: true, cell: ({ paymentAmountTendered }) => amount(paymentAmountTendered) },
    { id: 'total', head: t('orders.total'), end: true, bold: true, cell: ({ paymentTotal }) => amount(paymentTotal) },
    { id: 'change', head: t('orders.change'), end: true, cell: ({ paymentChange }) => amount(paymentChange, 'good') },
  ];
  return <PartTable label={t('orders.payments')} rows={payments} columns={columns} none={t('orders.noPayments')} />;
}

function Charges({ charges }: { readonly charges: readonly ChargeOnBill[] }) {
  const { t } = useLanguage();
  const amount = useAmount();
  const columns: readonly Column<ChargeOnBill>[] = [
    { id: 'name', head: t('columns.name'), bold: true, cell: ({ name }) => name },
    {
      id: 'type',
      head: t('columns.type'),
      cell: ({ isFixed }) => <Badge kind="muted">{t(isFixed ? 'orders.fixed' : 'columns.percentage')}</Badge>,
    },
    {
      id: 'percentage',
      head: t('columns.percentage'),
      end: true,
      cell: ({ isFixed, percentage }) => !isFixed && <span className="num">{percentage}%</span>,
    },
    { id: 'amount', head: t('orders.amount'), end: true, bold: true, cell: (charge) => amount(charge.amount) },
  ];
  return <PartTable label={t('orders.extraCharges')} rows={charges} columns={columns} none={t('orders.noExtraCharges')} />;
}
