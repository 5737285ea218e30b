import { Bell, Download, Mail, Printer } from 'lucide-react';
import { useState } from 'react';
import { OfficeFrame } from '../../frame/office/OfficeFrame.tsx';
import { RecordFrame } from '../../frame/pages/RecordFrame.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Tabs } from '../../frame/pages/Tabs.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { type Column, DataTable } from '../../kit/data/DataTable.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { MoneyFigure } from '../../kit/data/MoneyFigure.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import type { SampleProps } from './sample.tsx';

interface Line {
  readonly name: string;
  readonly pieces: number;
  readonly net: string;
}

export function RecordSample({ t, office }: SampleProps) {
  const [tab, setTab] = useState('items');
  const columns: readonly Column<Line>[] = [
    { id: 'item', head: t.item, cell: ({ name }) => name, bold: true },
    { id: 'pieces', head: t.quantity, cell: ({ pieces }) => pieces, end: true },
    { id: 'net', head: t.net, cell: ({ net }) => <Money amount={net} />, end: true, bold: true },
  ];
  const lines = [t.rice, t.coffee, t.milk, t.butter].map((name, at) => ({
    name,
    pieces: at + 1,
    net: `₹${1_216 - at * 211}.00`,
  }));
  return (
    <OfficeFrame
      {...office}
      title={`${t.orders} #10492`}
      back={{ text: t.back, onBack: () => office.sidebar.onOpen('list') }}
      actions={
        <>
          {[
            [t.print, <Printer key="print" />],
            [t.email, <Mail key="mail" />],
            [t.pdf, <Download key="pdf" />],
            [t.remind, <Bell key="remind" />],
          ].map(([text, icon]) => (
            <Button key={String(text)} kind="outline" size="form">
              {icon}
              {text}
            </Button>
          ))}
          <Button kind="next" size="form" className="end">
            {t.receive}
          </Button>
          <Button kind="outline" size="form" danger>
            {t.refund}
          </Button>
        </>
      }
    >
      <RecordFrame
        sums={
          <section className="readout bill" aria-label={t.summary}>
            <h2>{t.summary}</h2>
            <div className="row">
              <span>{t.subtotal}</span>
              <Money amount="₹2595.00" />
            </div>
            <div className="row less">
              <span>{t.discount}</span>
              <Money amount="-₹144.30" />
            </div>
            <div className="row">
              <span>{t.tax}</span>
              <Money amount="₹141.00" />
            </div>
            <div className="grand">
              <span>{t.total}</span>
              <MoneyFigure amount="₹1234567.89" />
            </div>
            <div className="owe">
              <span>{t.stillOwed}</span>
              <MoneyFigure amount="₹1450.50" />
            </div>
          </section>
        }
      >
        <Sheet title={t.orderInfo}>
          <dl className="facts-kv">
            {[
              [t.receipt, '#10492'],
              [
                t.date,
                <span key="date" className="num">
                  30-Dec-2026 01:21 PM
                </span>,
              ],
              [t.customer, 'Arjun Deshpande'],
              [
                t.orderStatus,
                <Badge key="state" kind="success">
                  {t.sales}
                </Badge>,
              ],
              [t.createdBy, 'Ravi Shetty'],
              [t.note, t.noteText],
            ].map(([name, value]) => (
              <div key={String(name)}>
                <dt>{name}</dt>
                <dd>{value}</dd>
              </div>
            ))}
          </dl>
        </Sheet>
        <Sheet flush>
          <Tabs
            label={t.orderInfo}
            current={tab}
            onChange={setTab}
            tabs={[
              { id: 'items', text: t.items, count: 4 },
              { id: 'payments', text: t.payments, count: 2 },
              { id: 'charges', text: t.charges, count: 0 },
            ]}
          />
          <DataTable label={t.items} columns={columns} rows={lines} keyOf={({ name }) => name} />
        </Sheet>
      </RecordFrame>
    </OfficeFrame>
  );
}
