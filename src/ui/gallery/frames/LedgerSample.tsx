import { ArrowDownLeft, ArrowLeft, ArrowUpRight, Bell, FileText, Phone, ReceiptText } from 'lucide-react';
import { OfficeFrame } from '../../frame/office/OfficeFrame.tsx';
import { LedgerFrame } from '../../frame/pages/LedgerFrame.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { IconButton } from '../../kit/buttons/IconButton.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { MoneyFigure } from '../../kit/data/MoneyFigure.tsx';
import type { SampleProps } from './sample.tsx';

export function LedgerSample({ t, office }: SampleProps) {
  const entries = [
    { day: '12 Dec 2026', into: true, title: t.received, amount: '+₹2000.00' },
    { day: '24 Dec 2026', into: false, title: t.creditBill, amount: '₹1200.00' },
    { day: '30 Dec 2026', into: false, title: t.creditBill, amount: '₹1234567.89' },
  ];
  return (
    <OfficeFrame {...office} title={t.ledger}>
      <LedgerFrame
        entries={entries.length}
        side={
          <>
            <header>
              <IconButton label={t.back}>
                <ArrowLeft />
              </IconButton>
              <div className="grow">
                <b>Arjun Deshpande</b>
                <small className="num">98220 41187</small>
              </div>
            </header>
            <section className="readout owed">
              <span>{t.balance}</span>
              <MoneyFigure amount="₹2350.00" />
            </section>
            <div className="pills">
              <span className="tag amber">{t.limit}</span>
              <span className="tag">{t.points}</span>
            </div>
            <nav className="quickacts" aria-label={t.customer}>
              {[
                { text: t.remindShort, icon: <Bell /> },
                { text: t.statement, icon: <FileText /> },
                { text: t.call, icon: <Phone /> },
              ].map(({ text, icon }) => (
                <button key={text} type="button">
                  {icon}
                  {text}
                </button>
              ))}
            </nav>
          </>
        }
        buttons={
          <>
            <Button>
              <ArrowUpRight />
              {t.toPay}
            </Button>
            <Button kind="next">
              <ArrowDownLeft />
              {t.owed}
            </Button>
          </>
        }
      >
        {entries.map(({ day, into, title, amount }) => (
          <section key={day}>
            <h2 className="day">
              <span className="num">{day}</span>
            </h2>
            <ul className="slips">
              <li className={into ? 'slip in' : 'slip'}>
                <span className="k">{into ? <ArrowDownLeft /> : <ReceiptText />}</span>
                <div className="hd">
                  <b>{title}</b>
                </div>
                <Money className="amt" amount={amount} />
                <p>
                  <span className="num">{day}</span>
                </p>
                <footer>
                  <span className="cut">Asha Pillai</span>
                  <button type="button">{t.view}</button>
                </footer>
              </li>
            </ul>
          </section>
        ))}
      </LedgerFrame>
    </OfficeFrame>
  );
}
