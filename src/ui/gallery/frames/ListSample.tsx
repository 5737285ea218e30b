import { Download, SlidersHorizontal } from 'lucide-react';
import { useState } from 'react';
import { OfficeFrame } from '../../frame/office/OfficeFrame.tsx';
import { KeyFigures } from '../../frame/pages/KeyFigures.tsx';
import { ListFrame } from '../../frame/pages/ListFrame.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../kit/buttons/SegmentedChoice.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { type Column, DataTable } from '../../kit/data/DataTable.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { Pager } from '../../kit/data/Pager.tsx';
import { Toolbar } from '../../kit/data/Toolbar.tsx';
import { SearchInput } from '../../kit/fields/SearchInput.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { Count } from '../../kit/says/Count.tsx';
import type { SampleProps } from './sample.tsx';

interface Bill {
  readonly no: number;
  readonly customer: string;
  readonly amount: string;
  readonly state: 'paid' | 'partial' | 'refundWord';
}
const PEOPLE = ['Meera Nair', 'Arjun Deshpande', 'Café Oorja', 'Ravi Shetty'];
const KINDS = { paid: 'success', partial: 'info', refundWord: 'danger' } as const;
const BILLS = Array.from({ length: 25 }, (_, at): Bill => {
  const state = at % 5 === 2 ? 'partial' : at % 9 === 4 ? 'refundWord' : 'paid';
  return { no: 10_494 - at, customer: PEOPLE[at % 4] ?? '', amount: `₹${(at * 7_919) % 13_000}.50`, state };
});

export function ListSample({ t, office }: SampleProps) {
  const [filtering, setFiltering] = useState(false);
  const [kind, setKind] = useState('all');
  const [sought, setSought] = useState('');
  const [page, setPage] = useState(1);
  const columns: readonly Column<Bill>[] = [
    { id: 'no', head: t.receipt, cell: ({ no }) => no, bold: true },
    { id: 'customer', head: t.customer, cell: ({ customer }) => customer },
    { id: 'amount', head: t.amount, cell: ({ amount }) => <Money amount={amount} />, end: true },
    { id: 'payment', head: t.payment, cell: ({ state }) => <Badge kind={KINDS[state]}>{t[state]}</Badge> },
    { id: 'date', head: t.date, cell: () => <span className="num">30-Dec-2026 01:42 PM</span> },
  ];
  return (
    <OfficeFrame {...office} title={t.orders}>
      <ListFrame
        figures={
          <KeyFigures
            label={t.sum}
            figures={[
              { label: t.totalOrders, figure: '1284' },
              { label: t.totalSales, figure: '₹486215.50', tone: 'earned' },
              { label: t.pending, figure: '7', tone: 'waits' },
              { label: t.refunds, figure: '12', tone: 'owed' },
            ]}
          />
        }
        tools={
          <Toolbar
            end={
              <SegmentedChoice
                label={t.orders}
                value={kind}
                onChange={setKind}
                options={[
                  { value: 'all', text: t.all },
                  { value: 'sales', text: t.sales },
                  { value: 'refunds', text: t.refundWord },
                ]}
              />
            }
          >
            <Button kind="outline" size="form" aria-expanded={filtering} onClick={() => setFiltering(!filtering)}>
              <SlidersHorizontal />
              {t.filters}
              <Count count={filtering ? 1 : 0} />
            </Button>
            <Button kind="outline" size="form">
              <Download />
              {t.export}
            </Button>
          </Toolbar>
        }
        filters={
          filtering && (
            <>
              <Select
                label={t.payment}
                value={kind}
                onChange={setKind}
                options={['all', 'sales', 'refunds'].map((value) => ({ value, text: value === 'all' ? t.all : t.sales }))}
              />
              <SearchInput label={t.search} placeholder={t.search} clearLabel={t.reset} value={sought} onChange={setSought} />
            </>
          )
        }
      >
        <DataTable
          label={t.orders}
          columns={columns}
          rows={BILLS}
          keyOf={({ no }) => String(no)}
          open={{ head: t.action, text: t.view, onOpen: () => office.sidebar.onOpen('record') }}
          pager={<Pager page={page} pages={5} onPage={setPage} text={t.showing} previous={t.previous} next={t.next} />}
        />
      </ListFrame>
    </OfficeFrame>
  );
}
