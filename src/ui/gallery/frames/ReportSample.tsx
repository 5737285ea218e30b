import { Download, Search, Store } from 'lucide-react';
import { useState } from 'react';
import { OfficeFrame } from '../../frame/office/OfficeFrame.tsx';
import { KeyFigures } from '../../frame/pages/KeyFigures.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Legend } from '../../kit/charts/Legend.tsx';
import { LineChart } from '../../kit/charts/LineChart.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { type Column, DataTable } from '../../kit/data/DataTable.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { Toolbar } from '../../kit/data/Toolbar.tsx';
import { ReportFrame } from '../../shop/reports/frame/ReportFrame.tsx';
import { DAYS, GROSS, NET, PROFIT, shortDay, shortMoney, wholeMoney } from '../sales.ts';
import type { SampleProps } from './sample.tsx';

interface Day {
  readonly name: string;
  readonly gross: number;
  readonly net: number;
  readonly profit: number;
}
const ROWS = DAYS.map((name, at): Day => ({ name, gross: GROSS[at] ?? 0, net: NET[at] ?? 0, profit: PROFIT[at] ?? 0 }));
const SHOPS = [
  { name: 'Green Mill Grocery & Café', gross: 1_282_675.65, net: 1_263_650.65, profit: 280_011.76 },
  { name: 'Green Mill Bakery', gross: 487_416.75, net: 480_187.25, profit: 121_004.63 },
];

export function ReportSample({ t, office }: SampleProps) {
  const [shop, setShop] = useState('all');
  const money = (id: 'gross' | 'net' | 'profit', head: string, total?: number): Column<Day> => ({
    id,
    head,
    cell: (row) => <Money amount={wholeMoney(row[id])} />,
    end: true,
    total: total !== undefined && <Money amount={wholeMoney(total)} />,
  });
  const columns = (first: string): readonly Column<Day>[] => [
    { id: 'name', head: first, cell: ({ name }) => <span className="num">{name}</span>, bold: true, total: t.sum },
    money('gross', t.grossSale, 1_770_092.4),
    money('net', t.netSale, 1_743_837.9),
    money('profit', t.profit, 401_016.39),
  ];
  const series = [
    { name: t.netSale, values: NET },
    { name: t.grossSale, values: GROSS },
    { name: t.profit, values: PROFIT },
  ];
  return (
    <OfficeFrame {...office} title={t.dayWise} back={{ text: t.reports, onBack: () => office.sidebar.onOpen('groups') }}>
      <ReportFrame
        how={
          <button type="button" className="how">
            <span className="link">{t.how}</span>
          </button>
        }
        filter={
          <>
            <Select
              label={t.shop}
              icon={<Store />}
              value={shop}
              onChange={setShop}
              options={[{ value: 'all', text: t.allShops }, ...SHOPS.map(({ name }) => ({ value: name, text: name }))]}
            />
            <Button size="form">
              <Search />
              {t.search}
            </Button>
            <Button kind="text" size="form">
              {t.reset}
            </Button>
          </>
        }
        figures={
          <KeyFigures
            label={t.sum}
            figures={[
              { label: t.cash, figure: '₹720205.00' },
              { label: t.qr, figure: '₹657427.00' },
              { label: t.onCredit, figure: '₹90680.00' },
              { label: t.card, figure: '₹275525.90' },
              { label: t.sum, figure: '₹1743837.90', tone: 'earned' },
            ]}
          />
        }
        byBusiness={
          <Sheet title={t.byShop} note={t.twoShops} flush>
            <DataTable label={t.byShop} columns={columns(t.shop)} rows={SHOPS} keyOf={({ name }) => name} />
          </Sheet>
        }
        charts={
          <Sheet title={t.trend} end={<Legend kind="lines" series={series} />}>
            <LineChart
              label={t.trend}
              names={DAYS}
              shortNames={DAYS.map(shortDay)}
              series={series}
              short={shortMoney}
              whole={wholeMoney}
            />
          </Sheet>
        }
        exports={
          <Toolbar>
            <Button kind="outline" size="form">
              <Download />
              {t.export}
            </Button>
          </Toolbar>
        }
        table={
          <Sheet flush>
            <DataTable label={t.dayWise} columns={columns(t.date)} rows={ROWS} keyOf={({ name }) => name} />
          </Sheet>
        }
      />
    </OfficeFrame>
  );
}
