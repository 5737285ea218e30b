import { Clock, Phone } from 'lucide-react';
import { useState } from 'react';
import { OfficeFrame } from '../../frame/office/OfficeFrame.tsx';
import { Tabs } from '../../frame/pages/Tabs.tsx';
import { TwoPanes } from '../../frame/pages/TwoPanes.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Money } from '../../kit/data/Money.tsx';
import type { SampleProps } from './sample.tsx';

const ORDERS = [
  { no: 1042, customer: 'Sana Fernandes', amount: '₹486.00', since: '4:12' },
  { no: 1041, customer: 'Rohan Shetty', amount: '₹130.00', since: '1:05' },
  { no: 1040, customer: 'Divya Rao', amount: '₹245.00', since: '0:31' },
];

export function PanesSample({ t, office }: SampleProps) {
  const [tab, setTab] = useState('waiting');
  const [picked, setPicked] = useState<number | null>(1042);
  const order = ORDERS.find(({ no }) => no === picked);
  return (
    <OfficeFrame {...office} title={t.online}>
      <Tabs
        onPlate
        label={t.online}
        current={tab}
        onChange={setTab}
        tabs={[
          { id: 'waiting', text: t.waiting, count: 3, urgent: true },
          { id: 'accepted', text: t.accepted, count: 1 },
          { id: 'ready', text: t.ready },
        ]}
      />
      <TwoPanes
        back={{ text: t.back, onBack: () => setPicked(null) }}
        nothingPicked={t.pick}
        list={
          <ul className="inbox">
            {ORDERS.map(({ no, customer, amount, since }) => (
              <li key={no} className={no === picked ? 'on' : undefined}>
                <button type="button" className="hd" aria-current={no === picked || undefined} onClick={() => setPicked(no)}>
                  <b>#{no}</b>
                  <span className="cut">{customer}</span>
                  <span className="state amber">
                    <Clock />
                    {t.waiting} <b className="num">{since}</b>
                  </span>
                </button>
                <p>
                  {t.delivery} · <Money amount={amount} />
                </p>
                <div className="do">
                  <Button size="form">{t.accept}</Button>
                  <Button kind="outline" size="form">
                    {t.reject}
                  </Button>
                </div>
              </li>
            ))}
          </ul>
        }
        record={
          order ? (
            <article className="order">
              <header>
                <div className="grow">
                  <h2>
                    #{order.no} · {order.customer}
                  </h2>
                  <p>{t.delivery}</p>
                </div>
                <span className="tag">{t.waiting}</span>
              </header>
              <div className="in">
                <h3>{t.deliverTo}</h3>
                <p dir="auto">7 Lake View, 3rd Cross, Indiranagar</p>
                <h3>{t.items}</h3>
                <ul className="bill-lines">
                  {[t.coffee, t.milk, t.butter].map((name, at) => (
                    <li key={name}>
                      <b className="num">{at + 1}</b>
                      <div>{name}</div>
                      <Money amount={`₹${90 + at * 36}.00`} />
                    </li>
                  ))}
                </ul>
                <div className="sumline">
                  <span>{t.payOnArrival}</span>
                  <Money amount={order.amount} />
                </div>
              </div>
              <footer className="bar-end">
                <Button kind="outline">
                  <Phone />
                  {t.call}
                </Button>
                <Button kind="next">{t.startBill}</Button>
              </footer>
            </article>
          ) : null
        }
      />
    </OfficeFrame>
  );
}
