import { useState } from 'react';
import type { BillCharge, BillLine, BillPayment } from '../../../../contracts/records.ts';
import { linesOf, modifiersOf, paymentsOf } from '../../../../rules/shop/billing/billParts.ts';
import { paymentTypeDisplayName } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import { itemCommentOf } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { numberOf, recordsOf } from '../../../../rules/values.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Tabs } from '../../../frame/pages/Tabs.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { StoredSalesOrder } from './billDesk.ts';

const FIXED = 1;

/** What was sold, how it was paid, and what came on top: one table at a time. */
export function BillParts({ bill }: { readonly bill: StoredSalesOrder }) {
  const { t } = useLanguage();
  const [tab, setTab] = useState('items');
  const lines = linesOf(bill);
  const payments = paymentsOf(bill);
  const charges: readonly BillCharge[] = recordsOf(bill.listOrderOtherCharges);
  return (
    <Sheet flush>
      <Tabs
        label={t('orders.orderInformation')}
        current={tab}
        onChange={setTab}
        tabs={[
          { id: 'items', text: t('orders.items'), count: lines.length },
          { id: 'payments', text: t('orders.payments'), count: payments.length },
          { id: 'charges', text: t('orders.extraCharges'), count: charges.length },
        ]}
      />
      {tab === 'items' && <Lines lines={lines} />}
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

/** Its rows have no name of their own that two of them couldn't share. */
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
  return (amount: unknown, className?: string) => <Money amount={formatMoney(amount)} {...(className && { className })} />;
}

function Lines({ lines }: { readonly lines: readonly BillLine[] }) {
  const { t } = useLanguage();
  const { roundHalfUp } = useMoney();
  const amount = useAmount();
  const lineDiscountShown = ({ totalDiscount, billDiscountShare }: BillLine) =>
    numberOf(totalDiscount) + (billDiscountShare == null ? 0 : roundHalfUp(billDiscountShare));
  const columns: readonly Column<BillLine>[] = [
    {
      id: 'item',
      head: t('orders.item'),
      cell: (line) => (
        <>
          <b className="itemName">{String(line.itemName ?? '')}</b>
          {itemCommentOf(line) && <small>{itemCommentOf(line)}</small>}
        </>
      ),
    },
    { id: 'qty', head: t('orders.qty'), end: true, cell: ({ quantity }) => <span className="num">{numberOf(quantity)}</span> },
    { id: 'price', head: t('orders.price'), end: true, cell: ({ price }) => amount(price) },
    {
      id: 'modifiers',
      head: t('orders.modifiers'),
      cell: (line) => (
        <span className="modifiers">
          {modifiersOf(line).map(({ itemName }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same one may be chosen twice
            <span key={at} className="tag">
              {String(itemName ?? '')}
            </span>
          ))}
        </span>
      ),
    },
    { id: 'tax', head: t('orders.tax'), end: true, cell: ({ totaltaxableValue }) => amount(totaltaxableValue, 'muted') },
    {
      id: 'discount',
      head: t('orders.discount'),
      end: true,
      cell: (line) => amount(lineDiscountShown(line), lineDiscountShown(line) > 0 ? 'bad' : 'muted'),
    },
    { id: 'net', head: t('orders.net'), end: true, bold: true, cell: ({ netPrice }) => amount(netPrice) },
  ];
  return <PartTable label={t('orders.items')} rows={lines} columns={columns} none={t('orders.noItems')} />;
}

function Payments({ payments }: { readonly payments: readonly BillPayment[] }) {
  const { t } = useLanguage();
  const amount = useAmount();
  const columns: readonly Column<BillPayment>[] = [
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

function Charges({ charges }: { readonly charges: readonly BillCharge[] }) {
  const { t } = useLanguage();
  const amount = useAmount();
  const isFixed = ({ type }: BillCharge) => Number(type) === FIXED;
  const columns: readonly Column<BillCharge>[] = [
    { id: 'name', head: t('columns.name'), bold: true, cell: ({ name }) => String(name ?? '') },
    {
      id: 'type',
      head: t('columns.type'),
      cell: (charge) => <Badge kind="muted">{t(isFixed(charge) ? 'orders.fixed' : 'columns.percentage')}</Badge>,
    },
    {
      id: 'percentage',
      head: t('columns.percentage'),
      end: true,
      cell: (charge) => !isFixed(charge) && <span className="num">{String(charge.percentage ?? 0)}%</span>,
    },
    { id: 'amount', head: t('orders.amount'), end: true, bold: true, cell: (charge) => amount(charge.amount) },
  ];
  return <PartTable label={t('orders.extraCharges')} rows={charges} columns={columns} none={t('orders.noExtraCharges')} />;
}
