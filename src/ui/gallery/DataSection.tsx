import { useState } from 'react';
import { Button } from '../kit/buttons/Button.tsx';
import { Select } from '../kit/choices/Select.tsx';
import { SettingsRow } from '../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../kit/choices/ToggleSwitch.tsx';
import { Barcode } from '../kit/codes/Barcode.tsx';
import { QrCode } from '../kit/codes/QrCode.tsx';
import type { QrStyle } from '../kit/codes/qrSvg.ts';
import { Avatar } from '../kit/data/Avatar.tsx';
import { type Column, DataTable } from '../kit/data/DataTable.tsx';
import { KeyValueList } from '../kit/data/KeyValueList.tsx';
import { Money } from '../kit/data/Money.tsx';
import { MoneyFigure } from '../kit/data/MoneyFigure.tsx';
import { Pager } from '../kit/data/Pager.tsx';
import { ReadOnly } from '../kit/data/ReadOnly.tsx';
import { StatCard } from '../kit/data/StatCard.tsx';
import { Toolbar } from '../kit/data/Toolbar.tsx';
import { EmptyState } from '../kit/empty/EmptyState.tsx';
import { SearchInput } from '../kit/fields/SearchInput.tsx';
import { Badge } from '../kit/says/Badge.tsx';
import { ErrorAlert } from '../kit/says/ErrorAlert.tsx';
import { Example } from './Example.tsx';
import type { SectionProps } from './samples.ts';
import { dataTexts } from './texts/dataTexts.ts';

interface Order {
  readonly receipt: string;
  readonly customer: string;
  readonly amount: string;
  readonly state: 'paid' | 'partial' | 'refund' | 'pending';
}

const MANY = Array.from({ length: 1000 }, (_, at) => ({
  receipt: String(9000 + at),
  customer: 'Meera Nair',
  amount: '₹598.00',
  state: 'paid' as const,
}));
const KINDS = { paid: 'success', partial: 'info', refund: 'danger', pending: 'warning' } as const;
const SHOP_LOOK: QrStyle = { fg: '#075e54', bg: '#ffffff', dots: 'rounded', corners: 'rounded', logo: true };
const PLAIN_LOOK: QrStyle = { fg: '#1d2321', bg: '#ffffff', dots: 'square', corners: 'square', logo: false };
const ROUND_LOOK: QrStyle = { fg: '#5b21b6', bg: '#fffdf6', dots: 'dots', corners: 'circle', logo: false };
const STORE = 'https://shop.example/green-mill?src=qr';

export function DataSection({ texts }: SectionProps) {
  const t = texts(dataTexts);
  const [rowsShown, setRowsShown] = useState('10');
  const [sought, setSought] = useState('');
  const [descending, setDescending] = useState(true);
  const [chosen, setChosen] = useState('10493');
  const [page, setPage] = useState(1);
  const [loading, setLoading] = useState(false);

  const orders: readonly Order[] = [
    { receipt: '10494', customer: 'Meera Nair', amount: '₹598.00', state: 'paid' },
    { receipt: '10493', customer: 'Arjun Deshpande', amount: '₹1928.00', state: 'partial' },
    { receipt: '10492', customer: t.walkIn, amount: '-₹95.00', state: 'refund' },
    { receipt: '10491', customer: 'Ravi Shetty', amount: '₹1234567.89', state: 'pending' },
  ];
  const columns: readonly Column<Order>[] = [
    { id: 'receipt', head: t.receipt, cell: ({ receipt }) => receipt, bold: true, sortable: true, total: t.total },
    { id: 'customer', head: t.customer, cell: ({ customer }) => customer },
    {
      id: 'amount',
      head: t.amount,
      cell: ({ amount }) => <Money amount={amount} />,
      end: true,
      bold: true,
      sortable: true,
      total: <Money amount="₹1236998.89" />,
    },
    { id: 'state', head: t.payment, cell: ({ state }) => <Badge kind={KINDS[state]}>{t[state]}</Badge> },
  ];
  const table = { label: t.orders, columns, keyOf: ({ receipt }: Order) => receipt };
  const pager = <Pager page={page} pages={12} onPage={setPage} text={t.showing} previous={t.previous} next={t.next} />;
  const load = () => {
    setLoading(true);
    setTimeout(() => setLoading(false), 2_000);
  };

  return (
    <>
      <Example name="DataTable" kind="Toolbar · Pager" width={680}>
        <div className="stack">
          <Toolbar
            end={
              <SearchInput
                size="row"
                label={t.search}
                placeholder={t.search}
                clearLabel={t.clear}
                value={sought}
                onChange={setSought}
              />
            }
          >
            <span>{t.show}</span>
            <Select
              size="row"
              label={t.show}
              value={rowsShown}
              onChange={setRowsShown}
              options={['10', '25', '50'].map((text) => ({ value: text, text }))}
            />
            <span>{t.entries}</span>
            <Button kind="outline" size="row" onClick={load}>
              {t.loadAgain}
            </Button>
          </Toolbar>
          <DataTable
            {...table}
            rows={orders}
            loading={loading}
            sort={{ by: 'receipt', descending }}
            onSort={() => setDescending(!descending)}
            chosen={chosen}
            open={{ head: t.action, text: t.view, onOpen: ({ receipt }) => setChosen(receipt) }}
            pager={pager}
          />
        </div>
      </Example>
      <Example name="DataTable" kind="1,000 rows" width={480}>
        <div className="low-room">
          <DataTable {...table} label={t.showing} rows={MANY} />
        </div>
      </Example>
      <Example name="DataTable" kind="first load" width={480}>
        <DataTable {...table} label={t.loadAgain} rows={null} pager={pager} />
      </Example>
      <Example name="DataTable" kind="empty" width={340}>
        <DataTable {...table} rows={[]} empty={<EmptyState compact title={t.noMatch} />} />
      </Example>
      <Example name="DataTable" kind="failed" width={340}>
        <DataTable {...table} rows={[]} empty={<ErrorAlert>{t.failed}</ErrorAlert>} />
      </Example>
      <Example name="MoneyFigure" width={220}>
        <div className="plain-card figures">
          {['₹0.00', '₹98765.25', '₹1234567.89', '-₹999999999.99'].map((amount) => (
            <MoneyFigure key={amount} amount={amount} />
          ))}
        </div>
      </Example>
      <Example name="Money">
        <div className="plain-card stack">
          <Money amount="₹1234567.89" />
          <Money amount="-₹12.40" />
          <Money amount="+₹0.40" />
        </div>
      </Example>
      <Example name="StatCard" width={200}>
        <div className="stack">
          <StatCard label={t.netSales} figure="₹48215.50" change={{ text: '▲ 12%', good: true }} note={t.vsYesterday} />
          <StatCard label={t.todayRefund} figure="₹999999999.99" change={{ text: '▲ 8%', good: false }} note={t.vsYesterday} />
        </div>
      </Example>
      <Example name="StatCard" kind="count · share" width={200}>
        <div className="stack">
          <StatCard label={t.todayOrders} figure="1284" />
          <StatCard label={t.margin} figure="24.1%" note={t.vsYesterday} />
        </div>
      </Example>
      <Example name="KeyValueList" width={300}>
        <div className="plain-card">
          <KeyValueList
            facts={[
              { label: t.receipt, value: '10494' },
              { label: t.date, value: <span className="num">30-Dec-2026 01:42 PM</span> },
              { label: t.amount, value: <Money amount="₹1234567.89" /> },
              { label: t.createdBy, value: 'Asha Pillai' },
            ]}
          />
        </div>
      </Example>
      <Example name="Avatar">
        <Avatar letters="MN" colour="#2f5d7c" />
        <Avatar letters="AD" colour="#7a4a2b" ticked />
        <Avatar letters="WI" />
        <Avatar letters="RS" colour="#0f6b5c" big />
      </Example>
      <Example name="ReadOnly" width={480}>
        <div className="stack">
          <ReadOnly on note={t.viewOnly}>
            <div className="plain-card">
              <SettingsRow label={t.showPrice} helpText={t.showPriceHelp}>
                <ToggleSwitch checked onChange={() => {}} />
              </SettingsRow>
              <SettingsRow label={t.show}>
                <Select value="10" onChange={() => {}} options={[{ value: '10', text: '10' }]} />
              </SettingsRow>
            </div>
          </ReadOnly>
        </div>
      </Example>
      <Example name="QrCode">
        <QrCode text={STORE} look={PLAIN_LOOK} label={t.store} size={132} />
        <QrCode text={STORE} look={ROUND_LOOK} label={t.store} size={132} />
        <QrCode text={STORE} look={SHOP_LOOK} initials="GM" label={t.store} size={132} />
      </Example>
      <Example name="Barcode">
        <div className="label">
          <Barcode value="GM-10494" format="CODE128" height={40} fontSize={14} />
        </div>
        <div className="label">
          <Barcode value="8901234500118" format="EAN13" height={40} fontSize={14} />
        </div>
      </Example>
    </>
  );
}
