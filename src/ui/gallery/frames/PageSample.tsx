import { ClipboardList, ReceiptText, Undo2, Wallet } from 'lucide-react';
import { OfficeFrame } from '../../frame/office/OfficeFrame.tsx';
import { KeyFigures } from '../../frame/pages/KeyFigures.tsx';
import { Page } from '../../frame/pages/Page.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { BarChart } from '../../kit/charts/BarChart.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { NET, shortMoney, wholeMoney } from '../sales.ts';
import type { SampleProps } from './sample.tsx';

const MONTHS = ['Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

export function PageSample({ t, office }: SampleProps) {
  return (
    <OfficeFrame {...office} title={t.dashboard}>
      <Page>
        <KeyFigures
          label={t.today}
          figures={[
            { label: t.today, icon: <Wallet />, figure: '₹48215.50', tone: 'earned', note: `▲ 12% ${t.yesterday}` },
            { label: t.bills, icon: <ReceiptText />, figure: '128', note: `▲ 4% ${t.yesterday}` },
            { label: t.owed, icon: <ClipboardList />, figure: '₹38420.00', tone: 'waits' },
            { label: t.refunds, icon: <Undo2 />, figure: '₹95.00', tone: 'owed' },
          ]}
        />
        <div className="two">
          <Sheet title={t.best} flush>
            <ol className="rows">
              {[t.rice, t.coffee, t.milk, t.butter].map((name, at) => (
                <li key={name}>
                  <span className="rank">{at + 1}</span>
                  <div>
                    <b>{name}</b>
                    <small>
                      {t.quantity} {86 - at * 13}
                    </small>
                  </div>
                  <Money className="amt" amount={`₹${12_640 - at * 2_315}.00`} />
                </li>
              ))}
            </ol>
          </Sheet>
          <Sheet title={t.recent} flush>
            <ol className="rows">
              {['Meera Nair', 'Arjun Deshpande', 'Café Oorja', 'Ravi Shetty'].map((name, at) => (
                <li key={name}>
                  <div>
                    <b>#{10_494 - at}</b>
                    <small>{name}</small>
                  </div>
                  <span className="amt">
                    <Money amount={`₹${598 + at * 431}.00`} />
                    <Badge kind={at === 1 ? 'info' : 'success'}>{at === 1 ? t.partial : t.paid}</Badge>
                  </span>
                </li>
              ))}
            </ol>
          </Sheet>
        </div>
        <Sheet title={t.trend}>
          <BarChart
            label={t.trend}
            names={MONTHS}
            series={[{ name: t.netSale, values: NET.slice(0, 6).map((amount) => amount * 26) }]}
            short={shortMoney}
            whole={wholeMoney}
          />
        </Sheet>
      </Page>
    </OfficeFrame>
  );
}
