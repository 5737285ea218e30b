import type { ReactNode } from 'react';
import { Sheet } from '../frame/pages/Sheet.tsx';
import { BarChart } from '../kit/charts/BarChart.tsx';
import { Legend } from '../kit/charts/Legend.tsx';
import { LineChart } from '../kit/charts/LineChart.tsx';
import { PieChart } from '../kit/charts/PieChart.tsx';
import { RowChart } from '../kit/charts/RowChart.tsx';
import { Example, type ExampleProps } from './Example.tsx';
import { DAYS, GROSS, NET, PROFIT, shortDay, shortMoney, wholeMoney } from './sales.ts';
import type { SectionProps } from './samples.ts';
import { chartsTexts } from './texts/chartsTexts.ts';

const HALF = 520;
const MONEY = { short: shortMoney, whole: wholeMoney };
const HOURS = Array.from({ length: 24 }, (_, hour) => `${hour % 12 || 12} ${hour < 12 ? 'am' : 'pm'}`);
const LOSS = HOURS.map((_, at) => (at - 6) * 130);
const PEOPLE = ['Arjun Deshpande', 'Café Oorja', 'Sana Fernandes', 'Meera Nair'];
const MANY = Array.from({ length: 400 }, (_, at) => Math.round(9_000 + 6_000 * Math.sin(at / 9) + (at % 7) * 900));
const TURNOVER = Array.from({ length: 10_000 }, (_, at) => 12_000_000 / (at + 400) + ((at * 7_919) % 900));
const GOODS = TURNOVER.map((_, at) => `#${at + 1}`);

interface ChartProps {
  readonly title: string;
  readonly legend?: ReactNode;
  readonly children: ReactNode;
}

const Chart = ({ title, legend, children, ...example }: ExampleProps & ChartProps) => (
  <Example width={HALF} {...example}>
    <div style={{ flex: '1 1 100%', minInlineSize: 0 }}>
      <Sheet title={title} end={legend}>
        {children}
      </Sheet>
    </div>
  </Example>
);

export function ChartsSection({ texts }: SectionProps) {
  const t = texts(chartsTexts);
  const sales = [
    { name: t.net, values: NET },
    { name: t.gross, values: GROSS },
    { name: t.profit, values: PROFIT },
  ];
  const taxes = [
    { name: t.taxable, values: [541_200, 318_400, 207_300, 42_150.5], look: 1 },
    { name: t.tax, values: [27_060, 38_208, 37_314, 11_802.14], look: 3 },
  ];
  const credit = [
    { name: t.paid, values: [1_200, 4_300, 0, 900], look: 0 },
    { name: t.returned, values: [0, 250, 100, 0], look: 7 },
    { name: t.owed, values: [2_350, 1_500, 640.5, 0], look: 3 },
  ];
  const categories = [t.staples, t.cafe, t.dairy, t.bakery, t.fruit, t.drinks, t.home, t.snacks, t.other].map((name, at) => ({
    name,
    value: [435_959, 383_644, 296_452, 174_384, 139_507, 122_068, 96_630, 80_191, 15_002.9][at] ?? 0,
  }));
  const goods = [t.rice, t.coffee, t.milk, t.flour, t.croissant];
  return (
    <>
      <Chart name="LineChart" kind="Legend" title={t.trend} legend={<Legend kind="lines" series={sales} />}>
        <LineChart {...MONEY} label={t.trend} names={DAYS} shortNames={DAYS.map(shortDay)} series={sales} />
      </Chart>
      <Chart name="PieChart" kind="ring" title={t.categories}>
        <PieChart label={t.categories} valueLabel={t.value} whole={wholeMoney} slices={categories} inner={40} />
        <Legend kind="areas" series={categories} />
      </Chart>
      <Chart name="BarChart" kind="side by side" title={t.taxes} legend={<Legend kind="areas" series={taxes} />}>
        <BarChart {...MONEY} label={t.taxes} names={['GST 5%', 'GST 12%', 'GST 18%', 'GST 28%']} series={taxes} />
      </Chart>
      <Chart name="RowChart" title={t.items}>
        <RowChart
          {...MONEY}
          label={t.items}
          names={goods}
          shortNames={goods.map((name) => (name.length > 15 ? `${name.slice(0, 15)}...` : name))}
          series={{ name: t.net, values: [134_400, 98_200, 87_900, 62_000, 48_600], look: 1 }}
        />
      </Chart>
      <Chart name="BarChart" kind="stacked" title={t.credit} legend={<Legend kind="areas" series={credit} />}>
        <BarChart {...MONEY} stacked label={t.credit} names={PEOPLE} series={credit} />
      </Chart>
      <Chart name="PieChart" title={t.payments}>
        <PieChart label={t.payments} valueLabel={t.value} whole={wholeMoney} outer={70} slices={categories.slice(0, 4)} />
      </Chart>
      <Chart name="BarChart" kind="one series, a loss in it" title={t.hours}>
        <BarChart {...MONEY} label={t.hours} names={HOURS} series={[{ name: t.profit, values: LOSS }]} />
      </Chart>
      <Chart name="LineChart" kind="400 days" title={t.trend}>
        <LineChart {...MONEY} label={t.trend} names={MANY.map((_, at) => `${at + 1}`)} series={[{ name: t.net, values: MANY }]} />
      </Chart>
      <Chart name="BarChart" kind="10,000 bars" title={t.items}>
        <BarChart {...MONEY} label={t.items} names={GOODS} series={[{ name: t.net, values: TURNOVER }]} />
      </Chart>
      <Chart name="BarChart" kind="narrow, dinars" width={300} title={t.taxes}>
        <BarChart
          short={(value) => `KWD ${shortMoney(value).slice(1)}`}
          whole={(value) => `KWD ${value.toLocaleString('en-US', { minimumFractionDigits: 3 })}`}
          label={t.taxes}
          names={['VAT 5%', 'VAT 15%']}
          series={[{ name: t.taxable, values: [1_234_567.146, 86_400] }]}
        />
      </Chart>
    </>
  );
}
